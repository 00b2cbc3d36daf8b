#include "app/session/FullPhone.h"

#include "app/shell/GlobalUIController.h"
#include "app/shell/Services.h"
#include "engine/storage/Settings.h"

namespace App {

// The settings keep what they can't write, so they also know until then that it was said.
void TellIfPhoneIsFull() {
    constexpr std::string_view toldKey = "FullPhoneTold";
    Settings& settings = Services::Current().Settings;
    if (settings.Save()) return settings.Delete(toldKey);
    if (settings.Has(toldKey)) return;
    settings.Set(toldKey, 1);
    GlobalUIController::ShowTextAlert(Key("_MainMenu_GameDownload_NoSpace"));
}

}  // namespace App
