#include "app/account/StartLogin.h"

#include "app/account/AppVersionPopup.h"
#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/ManualEntry.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/account/RegistManager.h"
#include "app/account/UserAccount.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/GamePicture.h"
#include "app/shell/Localization.h"
#include "app/shell/Sdk.h"
#include "app/shell/Seasons.h"
#include "app/shell/Services.h"
#include "app/shell/SplashScreen.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

constexpr Duration LongestWaitForDevice = std::chrono::seconds(2);
constexpr Duration LongestWaitForAccount = std::chrono::seconds(3);  // the phone knows it from before

AppType CurrentApp() {
    return AppStartHook::Current().GetCurrentApp();
}

}  // namespace

void StartLogin::OnStart() {
    waitsUntil = Loop::Current().Now() + LongestWaitForAccount;
    const UserAccount& account = *UserAccount::Instance();
    const bool isStaging = !GetAPIRootOverride().empty();
    if (IsAdultApp()) Sdk().KeepTo(account.lastMolarixAddress);  // nobody records before the start page is open
    Sdk().Initialise(std::string(MolarixAPIHandler::GetCurrentGameID()), AppStartHook::Current().GetCurrentRegion(),
                     account.GetUserId(), isStaging);
    if (!IsAdultApp()) Sdk().NoteUnaskedBrushing(Chronos::GetPlayTime);  // adults start and end it themselves
    Sdk().SetPressureFeedback(!account.GetHideFeedbackMessages());
    if (CurrentApp() == AppType::ADULTAPP) {
        StartRoutine(CheckRegistration());
    } else {
        MolarixAPIHandler::Instance()->GetLatestAppVersion(Receiver(this, &StartLogin::CheckAppVersionResult));
    }
}

void StartLogin::CheckAppVersionResult(const Reply<PopupVersionInfo>& reply) {
    const std::string& version = Services::Current().Phone.Description().AppVersion;
    const ELanguage language = Localization::Instance()->GetLanguage();
    if (!reply.Value() || !IsNewer(reply.Value()->google, language, version)) {
        StartRoutine(CheckRegistration());
        return;
    }
    SplashScreen::Fade();  // which covers the login of who is signed in
    AppVersionPopup& popup = Put<AppVersionPopup>(Fill(), reply.Value()->google);
    popup.Dismissed.Add(this, [this] { StartRoutine(CheckRegistration()); });
}

Task<> StartLogin::CheckRegistration() {
    Settings& settings = Services::Current().Settings;
    if (CurrentApp() == AppType::MOLARIXAPP) {
        for (const char* key : {"OnboardingViewed", "FirstRunBrushmodeInstantiated", "BluetoothRefocusAllowed"}) {
            settings.Set(key, 1);
        }
    }
    const UserAccount& account = *UserAccount::Instance();
    co_await Until([&] { return !account.IsWaitingForAccountInfo() || Loop::Current().Now() >= waitsUntil; });
    GlobalUIController::HideLoadingLayer();
    if (!account.IsUserLoggedIn()) {
        // Which form it is depends on whether the phone is known.
        const SteadyTime latest = Loop::Current().Now() + LongestWaitForDevice;
        co_await Until(
            [latest] { return !UserAccount::Instance()->IsWaitingForDevice() || Loop::Current().Now() >= latest; });
        ShowForm();
    } else if (account.HasSignedUpBeforeStart()) {
        SplashScreen::Fade();
        RegistManager::ShowRegistrationComplete(Receiver(this, &StartLogin::GoOnAfterSignUp));
    } else {
        AccountStatusCheck();
    }
}

void StartLogin::ShowForm() {
    SplashScreen::Fade();
    const bool isPortrait = AppStartHook::Current().IsPortrait();
    if (isPortrait) Put<Image>(At(Anchor::Top, {0, -40}, {600, 160}), GetLogo()).KeepsAspect = true;
    form = &Put<RegistManager>(Fill({.Left = 40, .Bottom = 40, .Right = 40, .Top = isPortrait ? 220.0f : 40.0f}));
    form->LoggedIn.Add(this, &StartLogin::PostLogin);
    form->Registered.Add(this, &StartLogin::PostRegistration);
}

void StartLogin::PostLogin() {
    form->Object().Destroy();
    AccountStatusCheck();
}

void StartLogin::PostRegistration() {
    form->Object().Destroy();
    GoOnAfterSignUp();
}

void StartLogin::GoOnAfterSignUp(PopupAnswer) {
    const ManualEntry* manual = ManualEntry::Instance();
    const bool fits = AppStartHook::Current().IsPortrait();  // its pages stand
    if (manual == nullptr || IsAdultApp() || !fits) return AccountStatusCheck();
    manual->PutManual(*this, [this] { AccountStatusCheck(); });
}

void StartLogin::AccountStatusCheck() {
    const UserAccount& account = *UserAccount::Instance();
    if (CurrentApp() != AppType::MOLARIXAPP) Sdk().InitialiseBluetooth();
    Sdk().SetUserInfo(account.GetUserId(), "", 1);
    Sdk().SetPressureFeedback(!account.GetHideFeedbackMessages());
    if (CurrentApp() == AppType::MOLARIXAPP && SignedIn.IsEmpty()) AppSystem::ChangeState(AppState::MainMenu);
    SignedIn.Raise();
}

void BuildLogin(GameObject& root) {
    Canvas& canvas = AddCanvas(root);
    PutLandscape(canvas);
    canvas.Put<StartLogin>(Fill());
}

}  // namespace App
