/*
 * Opens a page of the phone's settings by its Android name. Where that fails, location and
 * Bluetooth fall back on OpenSettings, and that on the app's own page.
 */
#include "app/shell/AndroidFunctions.h"

#include <string_view>

#include "app/shell/AppStartHook.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App::AndroidFunctions {

namespace {

constexpr std::string_view AppPage = "android.settings.APPLICATION_DETAILS_SETTINGS";

bool Open(std::string_view page) {
    return Services::Current().Phone.OpenSettingsPage(page);
}

}  // namespace

void OpenAppSettings() {
    // The last resort, so its result is dropped.
    Open(AppPage);
}

void OpenSettings() {
    if (!Open(AppStartHook::Current().IsMXKidsApp() ? "android.settings.SETTINGS" : AppPage)) OpenAppSettings();
}

void OpenLocationSettings() {
    if (!Open("android.settings.LOCATION_SOURCE_SETTINGS")) OpenSettings();
}

void OpenBluetoothSettings() {
    if (!Open("android.settings.BLUETOOTH_SETTINGS")) OpenSettings();
}

}  // namespace App::AndroidFunctions
