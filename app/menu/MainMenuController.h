#pragma once

#include <map>
#include <string>

#include "app/account/RewardRecords.h"
#include "app/menu/MenuPages.h"
#include "app/shell/AppState.h"
#include "app/shell/GenericPopupController.h"
#include "engine/core/Ref.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"
#include "engine/ui/Wording.h"

namespace Engine {
class Button;
class Image;
class Label;
}  // namespace Engine

namespace App {

class ProfileSelectUI;

// The kids' main menu: tabs below, the present page, and above it the child that plays and the
// brushes. It is a page on a PageStack, so that others can lie on it.
class MainMenuController final : public Widget {
public:
    // That of the present scene, if it has one.
    static MainMenuController* Instance() { return instance.Get(); }

    void SwitchTabs(MenuPage page);
    void SetHeader(Wording title);

    // What a child has chosen to play; it starts as soon as the brush does.
    AppState GameTarget = AppState::MainMenu;

    // Into the settings, to a certain page.
    void FollowLink(MenuLink link);

    // Games and the coach ask first who is brushing.
    bool IsChildChosen() const;
    // Opens the pages on which the parents change the child that plays.
    void EditActiveProfile();

    void OnCreated() override;
    void OnEnabled() override;
    void OnStart() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    struct Tab {
        Engine::Button* Button;
        Image* Icon;
        Label* Name;
    };

    void BuildHeader();
    void BuildTabs();
    void ButtonAction_ChangeTab(MenuPage page);
    void ShowPage();
    void ButtonAction_SwitchProfiles();
    void RefreshSwitchProfileButton();
    Task<> GreetParents();
    Task<> ExplainBrush();
    void ReminderContinue(PopupAnswer answer);
    void PopupDataResponse(const Reply<popupData>& reply);
    Task<> ShowNews(popupData news);

    static inline Ref<MainMenuController> instance;

    MenuPage currentPage = MenuPage::PLAY;
    bool isNight = false;  // behind the pages
    std::map<MenuPage, Tab> tabs;
    Image* tabMarker = nullptr;
    Label* tabTitle = nullptr;
    Button* switchProfileButton = nullptr;
    Image* switchProfileColour = nullptr;
    Image* switchProfileIcon = nullptr;
    Image* switchProfilePlate = nullptr;
    Label* switchProfileLabel = nullptr;

    Box* area = nullptr;   // of the present page
    Box* games = nullptr;  // stays where the child has left it
    Box* page = nullptr;   // any other
    ProfileSelectUI* profileSelect = nullptr;
    bool offersFirstChild = true;  // not again at each visit of a tab
};

}  // namespace App
