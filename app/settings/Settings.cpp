/*
 * Hands the pages for parents to the main menu, the parents' entry and the referral prompt, as
 * functions that these call when they want a page. The link that MenuPages holds decides with
 * which page the tab begins.
 */
#include "app/settings/Settings.h"

#include <utility>

#include "app/account/UserAccount.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/MenuPages.h"
#include "app/menu/MenuTutorial.h"
#include "app/session/ParentsEntry.h"
#include "app/session/ReferralPrompt.h"
#include "app/settings/ParentMenuControl.h"
#include "app/settings/ReferralAfterGame.h"
#include "app/settings/ReferralMenuSlider.h"
#include "app/settings/SettingsMenu.h"
#include "app/shell/AppScenes.h"

namespace App {

namespace {

void BuildTab(Box& page) {
    SettingsMenu& settings = page.Put<SettingsMenu>(Fill());
    // The link is taken out as it is read, so it counts once: the next time the tab is built it
    // begins with the list.
    switch (std::exchange(MenuPages::Instance()->Link, MenuLink::None)) {
        case MenuLink::Reminder:
            return settings.OpenSubPage(SettingsMenu::Page::Reminder);
        case MenuLink::ReferAFriend:
            return settings.ShowOffer("banner", [] { MainMenuController::Instance()->SwitchTabs(MenuPage::PLAY); });
        case MenuLink::None:
            settings.ShowSettingsMenu();
    }
    // Only the list gets as far as this. The row bears the name of its enum value, and is missing
    // while there is no offer.
    GameObject* offer = settings.Object().Find("ReferAFriend");
    if (offer != nullptr) ShowMenuTutorial(MenuTutorial::Settings, *offer->Get<Box>());
}

void PutOffer(Box* games) {
    // GamesOpened may come again for the same page, which would then get a second slider.
    const bool isThere = !games->Object().GetBelow<ReferralMenuSlider>().empty();
    if (isThere || !UserAccount::Instance()->IsReferralReady()) return;
    games->Put<ReferralMenuSlider>(Along(Anchor::Top, ReferralMenuSlider::Height))
        .LearnMore.Add(MainMenuController::Instance(),
                       [] { MainMenuController::Instance()->FollowLink(MenuLink::ReferAFriend); });
}

}  // namespace

void AddSettings(AppScenes& app) {
    app.AddLasting([](GameObject&) {
        if (MenuPages* menu = MenuPages::Instance()) {
            menu->Add(MenuPage::SETTINGS, BuildTab);
            menu->GamesOpened.Add(menu, PutOffer);
        }
        ParentsEntry::Instance()->PutParentMenu = [](Ground page, ParentsEntry::Page first, Button* way) {
            page.Put<ParentMenuControl>(Fill(), std::move(first), way);
        };
        ParentsEntry::Instance()->PutSettings = [](Ground page) { page.Put<SettingsMenu>(Fill()).ShowSettingsMenu(); };
        ReferralPrompt::Instance()->OpenPage = ShowReferralAfterGame;
    });
}

}  // namespace App
