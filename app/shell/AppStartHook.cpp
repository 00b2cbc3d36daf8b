/*
 * Answers what the running app is and where it runs, and takes it back to its beginning. The
 * product name gives the edition, on which lettering, languages and the way the screen is turned
 * depend. Reset and LogoutAndReset both go through Restart, which undoes what a game has changed
 * and hands over to AppScenes. After a Restart, Initialise has to be called before LogoutAndReset
 * does anything again. An instance has to exist before Current is called.
 */
#include "app/shell/AppStartHook.h"

#include <algorithm>
#include <array>
#include <utility>

#include "app/shell/AppScenes.h"
#include "app/shell/Editions.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/StoreManager.h"
#include "engine/core/Loop.h"
#include "engine/core/RegionalFormat.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Fonts.h"
#include "engine/graphics/Screen.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

using namespace std::chrono;
using Molarix::Mobile::UIKit::ConnectionState;

constexpr std::string_view ChristmasKey = "ChristmasModeActive";
// What belongs to the phone and not to who was signed in.
constexpr std::string_view OnboardingKey = "OnboardingViewed";
constexpr std::string_view BootloaderKeys = "Bootloader";  // the codes that brushes ask for before an update

AppStartHook* current = nullptr;

// The place in Editions is the value of AppType, so the two have to keep the same order. A name
// that isn't found counts as the adults' app.
AppType TypeOf(std::string_view productName) {
    if (productName == "Molarix Kids") return AppType::MOLARIXAPP;
    const auto* const edition = std::ranges::find(Editions, productName, &Edition::Product);
    return edition != Editions.end() ? static_cast<AppType>(edition - Editions.begin()) : AppType::ADULTAPP;
}

const std::string& ProductName() {
    return Services::Current().Phone.Description().ProductName;
}

local_time<Ticks> Now() {
    return Loop::Current().LocalNow().Wall();
}

year_month_day Today() {
    return year_month_day(floor<days>(Now()));
}

}  // namespace

// isPortrait is worked out from currentApp, which therefore has to be declared first in the class.
// The sleep timeout is noted here for Restart to put back.
AppStartHook::AppStartHook()
    : currentApp(TypeOf(ProductName())),
      isPortrait(currentApp != AppType::DANCE),
      defaultScreenTimeout(Services::Current().Phone.GetSleepTimeout()) {
    current = this;
    Fonts::Installed().Use(currentApp == AppType::ADULTAPP ? Lettering::Plain : Lettering::Round);
}

AppStartHook::~AppStartHook() {
    current = nullptr;
}

AppStartHook& AppStartHook::Current() {
    return *current;
}

AppType AppStartHook::GetEdition() {
    return TypeOf(ProductName());
}

// Also true for "Molarix", the adults' app by its own name.
bool AppStartHook::IsMXKidsApp() const {
    const std::string name = ToLower(ProductName());
    return name == "molarix" || name == ToLower(EditionOf(AppType::MOLARIXAPP).Product);
}

std::string_view AppStartHook::GetSavedEmailKey() const {
    return currentApp == AppType::PAINT ? "PlayerEmail" : "playerEmail";
}

std::string AppStartHook::GetStoreLink() const {
    return StoreManager::GetStoreLink(GetEdition());
}

bool AppStartHook::IsKindle() const {
    const std::string& model = Services::Current().Phone.Description().DeviceModel;
    constexpr std::array kindles{"Amazon", "AMAZON", "Kindle", "KINDLE"};
    return std::ranges::any_of(kindles, [&](const char* name) { return model.contains(name); });
}

std::string AppStartHook::GetCurrentRegion() const {
    return Services::Current().Phone.Description().Region;
}

bool AppStartHook::HasInternetConnection() const {
    return Services::Current().Phone.IsOnline();
}

void AppStartHook::SetPortrait(bool shouldBePortrait) {
    isPortrait = shouldBePortrait;
    Screen& screen = Screen::Current();
    const Vector2 size = screen.Size();
    // Turns only when the shape is the wrong one: 1920 by 1080 becomes 1080 by 1920 if upright is
    // wanted, and stays if not.
    if (size.X > size.Y == isPortrait) screen.Resize(static_cast<int>(size.Y), static_cast<int>(size.X));
}

AspectType AppStartHook::GetDeviceAspect() const {
    const Vector2 size = Screen::Current().Size();
    // Short side by long side, if the screen is turned as isPortrait says: 1536 by 2048 gives 0.75
    // and BOOK, 1080 by 1920 gives 0.56 and WIDE, 1080 by 2400 gives 0.45 and SUPERWIDE.
    const float ratio = isPortrait ? size.X / size.Y : size.Y / size.X;
    if (ratio > 0.65f) return AspectType::BOOK;
    return ratio > 0.55f ? AspectType::WIDE : AspectType::SUPERWIDE;
}

void AppStartHook::SetSinglePlayer(bool isSingle) {
    isSinglePlayer = isSingle;
    Sdk().SetWantMultiplayer(!isSingle);
}

std::vector<ELanguage> AppStartHook::GetAppLanguages() const {
    using enum ELanguage;
    std::vector<ELanguage> languages = IsAdultApp() ? std::vector{en, de, fr, ru, ja, it, hr, hu}
                                                    : std::vector{en, de, fr, ru, nl, ja, ko, it, uk, hr, hu};
    // The app has begun in the phone's own: whoever tries another one has to find back.
    const ELanguage own = PhoneLanguage();
    // The search needs the lists above in the order of ELanguage. A language put in at this place
    // keeps that order, and one already there isn't put in twice.
    const auto place = std::ranges::lower_bound(languages, own);
    if (place == languages.end() || *place != own) languages.insert(place, own);
    return languages;
}

// The amount is only written, not converted. A region outside the table, such as FR, gets the
// Austrian way.
std::string AppStartHook::GetCurrencyFormattedString(float amount, int decimals) const {
    static constexpr std::pair<std::string_view, std::string_view> Languages[] = {
        {"AT", "de"}, {"DE", "de"}, {"GB", "en"}, {"US", "en"}, {"JP", "ja"}};
    const std::string region = GetCurrentRegion();
    for (const auto& [known, language] : Languages) {
        if (known == region) return RegionalFormat(language, known).Money(amount, decimals);
    }
    return RegionalFormat("de", "AT").Money(amount, decimals);
}

bool AppStartHook::IsChristmasAvailable() const {
    const year_month_day today = Today();
    // From 1 November over the turn of the year to the end of 7 January.
    return today.month() >= November || (today.month() == January && today.day() <= day(7));
}

bool AppStartHook::IsEasterAvailable() const {
    const year year = Today().year();
    // Ends as 7 April begins, so the 6th is the last whole day.
    return Now() >= local_days(year / February / 19) && Now() <= local_days(year / April / 7);
}

bool AppStartHook::IsChristmasActive() const {
    // The stored choice outlasts the season but has no effect outside it.
    return IsChristmasAvailable() && Services::Current().Settings.Get(ChristmasKey, 0) == 1;
}

void AppStartHook::UpdateChristmasActiveState(bool isOn) {
    Services::Current().Settings.Set(ChristmasKey, isOn ? 1 : 0);
    Services::Current().Settings.Save();
}

void AppStartHook::Initialise() {
    // Once a call has got past this, later ones do nothing until Restart; from then on
    // LogoutAndReset is allowed.
    if (std::exchange(mayLogOut, true)) return;
    if (!IsAdultApp()) Services::Current().Settings.Set("BluetoothRefocusAllowed", 1);
}

void AppStartHook::Restart(std::function<void()> onceCleared) {
    // Keeps a second logout from starting before the new run has called Initialise.
    mayLogOut = false;
    currentApp = GetEdition();
    // A game may have been recording, turned the phone, kept it awake and taken a second brush.
    if (Sdk().IsInGameplay()) {
        for (const int player : {1, 2}) Sdk().EndOnlineSession(player);
    }
    SetSinglePlayer(true);
    SetPortrait(currentApp != AppType::DANCE);
    Services::Current().Phone.SetSleepTimeout(defaultScreenTimeout);
    Loop::Current().SetFrameRate(LoopOptions().FrameRate);
    AppScenes::Current().Start(std::move(onceCleared));
}

void AppStartHook::Reset() {
    Restart({});
}

std::vector<std::string> AppStartHook::FindUnsent() const {
    std::vector<std::string> unsent;
    // Listeners write into the list through the pointer.
    FindingUnsent.Raise(&unsent);
    return unsent;
}

void AppStartHook::LogoutAndReset(std::function<void()> onceCleared) {
    // onceCleared isn't called in this case.
    if (!mayLogOut) return;
    LoggingOut.Raise();
    // Only when nobody is left who could store something of the family again.
    std::vector<std::string_view> kept{BootloaderKeys};
    if (IsAdultApp()) kept.push_back(OnboardingKey);
    Restart([kept = std::move(kept), onceCleared = std::move(onceCleared)] {
        Settings& settings = Services::Current().Settings;
        // Save comes last, so that what onceCleared stores is kept as well.
        settings.DeleteAll(kept);
        if (onceCleared) onceCleared();
        settings.Save();
    });
}

}  // namespace App
