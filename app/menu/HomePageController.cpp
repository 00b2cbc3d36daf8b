/*
 * Builds the scene of the login and decides what follows it. BuildHome picks by app: the adult app
 * opens its start page on a stack, the kids' app hands over to HomePageController, and other apps
 * get the plain login. HomePageController stays empty until SignedIn calls StartGamesMenu, which
 * builds the page and goes straight on to the menu.
 */
#include "app/menu/HomePageController.h"

#include "app/account/StartLogin.h"
#include "app/menu/AdultOnboarding.h"
#include "app/menu/AdultStartPage.h"
#include "app/menu/InsurancePage.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Seasons.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"

namespace App {

// The login has the page for itself until somebody is signed in.
void HomePageController::Build() {
    // The play button also marks the page as built, so that a second sign-in doesn't put
    // everything there twice.
    if (playButton != nullptr) return;
    const bool isChristmas = AppStartHook::Current().IsChristmasAvailable();
    const std::string season = isChristmas ? "-winter" : "";
    PutLandscape(*this);
    const Image& logo = Put<Image>(At(Anchor::Top, {0, -150}, {760, 254}), GetPicture("brand/logo"));
    if (isChristmas) logo.Put<Image>(Fill(), GetPicture("home/snow")).KeepsAspect = true;
    for (const auto& [name, x] : {std::pair("home/girl", -210.0f), std::pair("home/boy", 210.0f)}) {
        Image& child = Put<Image>(At(Anchor::Bottom, {x, 560}, {420, 560}), GetPicture(name + season));
        // Each child sways 16 units up and back. The right one starts 0.6 seconds later, half of a
        // 1.2 second stroke, so that the two don't move in step.
        Tween::MoveY(child.Object(), child.Object().Transform.Position.Y + 16, 1.2f)
            .SetDelay(x > 0 ? 0.6f : 0)
            .SetLoops(Tween::Forever, LoopKind::BackAndForth);
    }
    playButton = &PutButton(*this, At(Anchor::Bottom, {0, 300}, {620, 190}), Key("_StartScreen_PlayHeader"));
    statsButton =
        &PutButton(*this, At(Anchor::Bottom, {0, 110}, {620, 150}), Key("_StartScreen_StatsHeader"), Palette::Plum);
    playButton->Clicked.Add(this, [this] { OpenMainMenu(MenuPage::PLAY); });
    statsButton->Clicked.Add(this, [this] { OpenMainMenu(MenuPage::STATS); });
}

void HomePageController::StartGamesMenu() {
    Build();
    AppSystem::LogButtonEvent("Play Games");
    OpenMainMenu(MenuPage::PLAY);
}

void HomePageController::OpenMainMenu(MenuPage target) {
    // The target is left in the shared MenuPages before the state changes, so that it is there by
    // the time the menu comes up.
    MenuPages::Instance()->Target = target;
    AppSystem::ChangeState(AppState::MainMenu);
}

void BuildHome(GameObject& root) {
    const AppType app = AppStartHook::Current().GetCurrentApp();
    if (app != AppType::MOLARIXAPP && app != AppType::ADULTAPP) return BuildLogin(root);
    Canvas& canvas = AddCanvas(root);
    if (app == AppType::ADULTAPP) {
        canvas.Put<Image>(Fill(), Palette::Mist);
    } else {
        PutLandscape(canvas);
    }
    StartLogin& login = canvas.Put<StartLogin>(Fill());
    if (app == AppType::ADULTAPP) {
        PageStack& pages = canvas.Put<PageStack>(Fill());
        // The stack stays empty until somebody signs in. The start page goes first, because
        // InsuranceCheck makes its offer only while exactly one page is on the stack.
        login.SignedIn.Add(&pages, [&pages] {
            pages.Open([](Box& page) { page.Put<AdultStartPage>(Fill()); });
            pages.Object().Add<InsuranceCheck>(pages);
        });
        if (AdultOnboarding::IsDue()) canvas.Put<AdultOnboarding>(Fill());
    } else {
        HomePageController& home = canvas.Put<HomePageController>(Fill());
        login.SignedIn.Add(&home, &HomePageController::StartGamesMenu);
    }
}

}  // namespace App
