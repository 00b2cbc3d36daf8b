#include "app/menu/MainMenuController.h"

#include <array>
#include <utility>
#include <vector>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/RemotePopup.h"
#include "app/account/UserAccount.h"
#include "app/menu/GameLaunch.h"
#include "app/menu/GameSelectionMenu.h"
#include "app/menu/MenuTutorial.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSelectUI.h"
#include "app/session/MXConnectUI.h"
#include "app/session/MXUI_MenuButtons.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BrushHeadReminder.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/Sdk.h"
#include "app/shell/Seasons.h"
#include "app/shell/SplashScreen.h"
#include "app/shell/ToolTipSystem.h"
#include "app/shell/WallClock.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/SameSize.h"

namespace App {

namespace {

using Molarix::Mobile::UIKit::ConnectionState;

constexpr float HeaderHeight = 250;
constexpr float TabHeight = 200;

struct TabFacts {
    MenuPage Page;
    const char* Text;
    const char* Header;  // without one the page reaches to the top, and has its own
    const char* Picture;
    const char* LogName;
};
constexpr std::array Tabs{
    TabFacts{MenuPage::PLAY, "_MainMenu_Tab_Play", "_PlayPage_Header", "tabs/play", "Games"},
    TabFacts{MenuPage::HOME, "_MainMenu_Tab_Training", "_TrainingPage_Header", "tabs/training", "Coach"},
    TabFacts{MenuPage::STATS, "_MainMenu_Tab_Stats", "_StatsPage_Header", "tabs/stats", "Stats"},
    TabFacts{MenuPage::REWARDS, "_MainMenu_Tab_Rewards", "_RewardsPage_Header", "tabs/rewards", "Rewards"},
    TabFacts{MenuPage::SETTINGS, "_MainMenu_Tab_More", nullptr, "tabs/more", "Menu"},
};

const TabFacts& FactsOf(MenuPage page) {
    return Tabs[static_cast<std::size_t>(page)];
}

bool NeedsChild(MenuPage page) {
    return page == MenuPage::PLAY || page == MenuPage::HOME;
}

int SlotOf(const std::string& child) {
    GameData& data = *GameData::Instance();
    const BrusherProfile* found = data.GetProfileFromName(child);
    return found != nullptr ? static_cast<int>(found - data.Profiles.data()) : -1;
}

// The rewards belong to a campaign that has ended.
bool IsRewardTime() {
    using namespace std::chrono;
    const auto now = Loop::Current().LocalNow().Wall();
    return now < local_days(2022y / December / 1) &&
           UserAccount::Instance()->GetAccountInfo().registration_start < WallTime(local_days(2022y / May / 1));
}

}  // namespace

void MainMenuController::OnCreated() {
    instance = this;
    PutLandscape(*this, Light::OfTheHour);
    isNight = IsLandscapeDark(Light::OfTheHour);
    area = &Put<Box>(Fill({.Bottom = TabHeight, .Top = HeaderHeight}));
    BuildHeader();
    BuildTabs();
    Put<MXConnectUI>(Fill(), MXConnectUI::Menu{.Launch = [this] { SelectGame(GameTarget); }});

    GameData::Instance()->ActiveProfileIndex = SlotOf(UserAccount::Instance()->GetActiveProfile());
}

void MainMenuController::OnStart() {
    const MenuPage target = std::exchange(MenuPages::Instance()->Target, MenuPage::PLAY);
    SwitchTabs(target == MenuPage::HOME ? MenuPage::PLAY : target);
    StartRoutine(GreetParents());
}

// What is done in the settings could end a download.
void MainMenuController::OnFrame() {
    const auto settings = tabs.find(MenuPage::SETTINGS);
    if (settings == tabs.end()) return;
    settings->second.Button->IsInteractable = !GGame_AssetLoader::Instance()->IsAtWork();
}

// Also when the pages of a child are closed again.
void MainMenuController::OnEnabled() {
    StartRoutine(ExplainBrush());
}

void MainMenuController::OnDestroyed() {
    if (instance == this) instance = nullptr;
}

void MainMenuController::BuildHeader() {
    tabTitle =
        &Put<Label>(Part({{0, 1}, {1, 0}}, {.Left = 220, .Bottom = -156, .Right = 190, .Top = 36}), "", Texts::Title);
    tabTitle->FitBetween(32, 72);

    switchProfileButton = &Put<Button>(At(Anchor::TopLeft, {24, -20}, {190, 210}));
    const Ground ground(*switchProfileButton);
    ground.Put<Image>(At(Anchor::Top, {}, {160, 160}), Shapes::Circle(), Palette::Paper);
    switchProfileColour = &ground.Put<Image>(At(Anchor::Top, {0, -7}, {146, 146}), Shapes::Circle());
    switchProfileIcon = &switchProfileColour->Put<Image>(Fill());
    switchProfilePlate = &ground.Put<Image>(At(Anchor::Bottom, {}, {190, 60}), Shapes::Rounded(30));
    switchProfileLabel = &switchProfilePlate->Put<Label>(Fill({.Left = 14, .Bottom = 4, .Right = 14, .Top = 4}), "",
                                                         Texts::Heading, Palette::Paper);
    switchProfileLabel->FitBetween(28, 36);
    switchProfileLabel->Shorten();
    switchProfileButton->Object().Name = "SwitchProfile";
    switchProfileButton->Clicked.Add(this, &MainMenuController::ButtonAction_SwitchProfiles);
}

void MainMenuController::BuildTabs() {
    Image& bar = Put<Image>(Along(Anchor::Bottom, TabHeight), Palette::Paper);
    std::vector<MenuPage> shown;
    for (const TabFacts& facts : Tabs) {
        const bool isMeant = facts.Page != MenuPage::REWARDS || IsRewardTime();
        if (isMeant && MenuPages::Instance()->Has(facts.Page)) shown.push_back(facts.Page);
    }
    const float width = 1 / static_cast<float>(shown.size());
    SameSize names;
    tabMarker = &bar.Put<Image>(At(Anchor::Bottom, {0, 58}, {136, 136}), Shapes::Circle(), Palette::Sky);
    for (std::size_t i = 0; i < shown.size(); ++i) {
        const TabFacts& facts = FactsOf(shown[i]);
        Button& button = bar.Put<Button>(Part({{width * static_cast<float>(i), 0}, {width, 1}}, 6));
        Image& icon = button.Put<Image>(At(Anchor::Top, {0, -12}, {104, 104}), GetPicture(facts.Picture));
        Label& name = button.Put<Label>(Along(Anchor::Bottom, 56, 4), Key(facts.Text), Texts::Heading);
        names.Fit(name, 28, 36);
        button.Object().Name = facts.Picture;
        button.Clicked.Add(this, [this, page = facts.Page] { ButtonAction_ChangeTab(page); });
        tabs[facts.Page] = {&button, &icon, &name};
    }
}

void MainMenuController::ButtonAction_ChangeTab(MenuPage target) {
    if (target == currentPage) return;
    GlobalSoundManager::PlayButtonSound(true);
    SwitchTabs(target);
    AppSystem::LogButtonEvent("Change Tab: " + EnumName(target));
}

void MainMenuController::SwitchTabs(MenuPage target) {
    if (!tabs.contains(target)) return;
    if (target == MenuPage::SETTINGS && GGame_AssetLoader::Instance()->IsAtWork()) return;
    LoadingOverlay::Hide();  // nobody waits for the old page any more
    currentPage = target;
    GameTarget = AppState::MainMenu;
    for (const auto& [each, tab] : tabs) {
        const bool isPresent = each == target;
        tab.Icon->Sprite = GetPicture(std::string(FactsOf(each).Picture) + (isPresent ? "" : "-off"));
        tab.Name->Tint = isPresent ? Palette::Ink : Palette::Stone;
    }
    // By its anchor it stays there in any shape of the window.
    const Place& tab = tabs[target].Button->GetBox().GetPlace();
    Box& marker = tabMarker->GetBox();
    Tween::Value(
        marker, [&marker] { return marker.GetPlace().AnchorMin.X; },
        [&marker](float x) { marker.SetAnchors({x, 0}, {x, 0}); }, (tab.AnchorMin.X + tab.AnchorMax.X) / 2, 0.2f)
        .SetCurve(Curve::Linear);
    MXConnectUI::Instance()->AllowPopups = NeedsChild(target);
    ShowPage();
    AppSystem::LogSubScreen(FactsOf(target).LogName);
}

void MainMenuController::ShowPage() {
    if (page != nullptr) std::exchange(page, nullptr)->Object().Destroy();
    if (games != nullptr) games->Object().SetActive(false);
    RefreshSwitchProfileButton();
    if (NeedsChild(currentPage) && !IsChildChosen()) {
        SetHeader(Key("_MainMenu_SelectProfile_Header"));
        page = &area->Put<Box>(Fill());
        profileSelect = &page->Put<ProfileSelectUI>(Fill());
        profileSelect->OffersFirstChild = std::exchange(offersFirstChild, false);
        profileSelect->Chosen.Add(this, &MainMenuController::ShowPage);
        profileSelect->ShowProfileSelect();
        return;
    }
    const char* header = FactsOf(currentPage).Header;
    SetHeader(header != nullptr ? Key(header) : Wording());
    if (currentPage == MenuPage::PLAY) {
        if (games == nullptr) MenuPages::Instance()->Build(MenuPage::PLAY, *(games = &area->Put<Box>(Fill())));
        games->Object().SetActive(true);
        games->Object().GetBelow<GameSelectionMenu>().front()->ShowGamesPage();
        MenuPages::Instance()->GamesOpened.Raise(games);
    } else {
        page = &area->Put<Box>(Fill());
        const bool hasOwnHeader = header == nullptr;
        // Figures and lists are read on a quiet ground.
        if (!NeedsChild(currentPage)) page->Put<Image>(Fill({.Top = -HeaderHeight}), Palette::Sky);
        const float top = hasOwnHeader ? 50 - HeaderHeight : 0;  // clear of the brushes' names
        MenuPages::Instance()->Build(currentPage, page->Put<Box>(Fill({.Top = top})));
    }
}

void MainMenuController::SetHeader(Wording title) {
    tabTitle->SetText(std::move(title));
    tabTitle->Tint = isNight && NeedsChild(currentPage) ? Palette::Paper : Palette::Ink;  // the others are light
}

bool MainMenuController::IsChildChosen() const {
    return GameData::Instance()->GetActiveProfile() != nullptr;
}

void MainMenuController::RefreshSwitchProfileButton() {
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    const bool isShown = child != nullptr && NeedsChild(currentPage);
    switchProfileButton->Object().SetActive(isShown);
    if (!isShown) return;
    switchProfileColour->Tint = child->GetMainColour();
    switchProfileIcon->Sprite = AppSystem::GetProfileAvatar(child->avatarIndex);
    switchProfilePlate->Tint = child->GetNameTagColour();
    switchProfileLabel->SetText(child->displayName);
}

void MainMenuController::ButtonAction_SwitchProfiles() {
    GlobalSoundManager::PlayButtonSound(false);
    GameData::Instance()->ActiveProfileIndex = -1;
    UserAccount::Instance()->ResetCurrentProfile();
    ShowPage();
}

void MainMenuController::EditActiveProfile() {
    GameData& data = *GameData::Instance();
    const std::string child = data.GetActiveProfile()->displayName;
    data.ActiveProfileIndex = -1;
    UserAccount::Instance()->ResetCurrentProfile();
    data.LastSync = Loop::Current().UtcNow();  // nothing may come between the parents and the child
    SwitchTabs(MenuPage::PLAY);
    profileSelect->ShowEditWindow(SlotOf(child));  // the page has sorted the children
}

Task<> MainMenuController::GreetParents() {
    co_await Until([] { return !SplashScreen::IsShown() && !GlobalUIController::IsAlertShown(); });
    ToothbrushReminderCheck(Receiver(this, &MainMenuController::ReminderContinue));
    const auto today = Today();
    if (NoticeHistory().lastRemotePopupCheckDate.Get() < today) {
        MolarixAPIHandler::Instance()->GetAvailablePopups(Receiver(this, &MainMenuController::PopupDataResponse));
    }
}

// As soon as it is there, while the children are shown.
Task<> MainMenuController::ExplainBrush() {
    while (!IsMenuTutorialViewed(MenuTutorial::Connect)) {
        co_await GameTime(1s);
        const bool isMoment = NeedsChild(currentPage) && !IsChildChosen();
        Box& button = MXConnectUI::Instance()->GetButtons().GetButton(0);
        if (isMoment && Sdk().GetConnectionState(1) == ConnectionState::Ready && IsReachable(button)) {
            ShowMenuTutorial(MenuTutorial::Connect, button);
            co_await Until(
                [] { return !ToolTipSystem::IsActive() || Sdk().GetConnectionState(1) != ConnectionState::Ready; });
            ToolTipSystem::ForceDismiss();
        }
    }
}

void MainMenuController::PopupDataResponse(const Reply<popupData>& reply) {
    if (reply.Value()) StartRoutine(ShowNews(*reply.Value()));
}

// They take nothing away that somebody still reads or has to answer.
Task<> MainMenuController::ShowNews(popupData news) {
    co_await Until([] { return !GlobalUIController::IsAlertShown(); });
    RemotePopup::Show(news);
}

void MainMenuController::ReminderContinue(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) FollowLink(MenuLink::Reminder);
}

void MainMenuController::FollowLink(MenuLink link) {
    MenuPages::Instance()->Link = link;
    SwitchTabs(MenuPage::SETTINGS);
}

}  // namespace App
