/*
 * Runs the paint menu as a stack of pages with the goals page beside it. The start page raises
 * Taken, Go turns that into a page, an alert or the level, and closing a page leads back to the
 * one beneath. When the menu starts, ShowNews looks at the flags that the last visit left in
 * Paint_GameColor and shows one thing at most. What the child chooses goes into the active profile
 * or the settings and is saved at once.
 */
#include "games/paint/Paint_UIManager.h"

#include <algorithm>

#include "app/session/ETB_ModeSelect.h"
#include "app/session/GameSessionManager.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/Form.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "engine/core/Build.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/PageStack.h"
#include "games/frame/ChildSync.h"
#include "games/frame/GoalsPage.h"
#include "games/frame/TutorialPages.h"
#include "games/frame/WorldGame.h"
#include "games/paint/Paint_GalleryManager.h"
#include "games/paint/Paint_GameColor.h"
#include "games/paint/Paint_ImageColour.h"
#include "games/paint/Paint_Reward.h"
#include "games/paint/Paint_SaveDataManager.h"
#include "games/paint/Paint_SelectChapter.h"
#include "games/paint/Paint_SelectColour.h"

namespace App {

namespace {

constexpr int Player = 1;

Paint_PlayerInfo& Child() {
    return *Paint_SaveDataManager::GetActiveProfile();
}

// The cast is unchecked, so the ChildStore in place has to be the one of the paint game whenever
// this menu runs.
Paint_SaveDataManager& Children() {
    return *static_cast<Paint_SaveDataManager*>(ChildStore::Instance());
}

// How often the friend has asked this child for colours. "Later" counts once, "yes" twice; after that
// it asks no more.
std::string FriendKey() {
    // The display name is part of the key: children with different names are counted apart, and a
    // new name begins again at 0.
    return "Paint_EuroPromoPopupViewCount_" + Child().GetDisplayName();
}

}  // namespace

void BuildPaintMenu(GameObject& root) {
    root.Add<Paint_UIManager>();
}

// ShowNews comes last because it may call ShowGoals, which needs the goals page. That page is put
// after the stack and so lies over it.
void Paint_UIManager::OnStart() {
    const Canvas& canvas = AddCanvas(Object().AddChild("Pages"));
    pages = &canvas.Put<PageStack>(Fill());
    pages->Left.Add(this, &WorldGame::Leave);
    pages->Open([this](Box& page) { page.Put<Paint_StartMenuManager>(Fill()).Taken.Add(this, &Paint_UIManager::Go); });
    goals = &canvas.Put<GoalsPage>(Fill());
    goals->LevelName = "_CHAPTER";
    ChildSync::Instance()->SendScore();
    ShowNews();
}

void Paint_UIManager::Go(Paint_StartMenuManager::Way way) {
    using Way = Paint_StartMenuManager::Way;
    // The argument is false for the way back, as in GoBack, and true for the ways forward.
    GlobalSoundManager::PlayButtonSound(way != Way::Back);
    switch (way) {
        case Way::Back:
            return WorldGame::Leave();
        case Way::Pictures:
            return OpenPage([this](Box& page) {
                page.Put<Paint_SelectChapter>(Fill()).Chosen.Add(this, &Paint_UIManager::SelectPicture);
            });
        case Way::Colours:
            return OpenPage([](Box& page) { page.Put<Paint_SelectColour>(Fill()); });
        case Way::Gallery:
            // Without a gallery no page opens; the child gets a text alert and stays on the start
            // page.
            if (!Child().HasGallery()) return GlobalUIController::ShowTextAlert(Key("_NOIMAGE"));
            return OpenPage([](Box& page) { page.Put<Paint_GalleryManager>(Fill()); });
        case Way::Goals:
            return ShowGoals();
        case Way::Settings:
            return OpenPage([this](Box& page) { PutSettings(page); });
        case Way::Level:
            return LoadLevel();
    }
}

// The back button is put after build has run, so it lies above the page's content. The lambda
// holds build by reference and therefore relies on Open calling it before it returns.
void Paint_UIManager::OpenPage(const std::function<void(Box& page)>& build) {
    pages->Open([&](Box& page) {
        build(page);
        Button& back = PutIconButton(page, At(Anchor::TopLeft, {30, -30}, {120, 120}), GetPicture("icons/back"));
        back.Object().Name = "Back";
        back.Clicked.Add(this, &Paint_UIManager::GoBack);
    });
}

void Paint_UIManager::GoBack() {
    GlobalSoundManager::PlayButtonSound(false);
    pages->Close();
}

// The number is stored and saved before the page closes, so a start page that is enabled again
// already refreshes with the new picture.
void Paint_UIManager::SelectPicture(int number) {
    GlobalSoundManager::PlayButtonSound(true);
    Child().currentImage = number;
    ChildStore::Instance()->SAVE();
    pages->Close();
}

// Before its first picture a child sees how it works, unless somebody has switched that off.
void Paint_UIManager::LoadLevel() {
    // Once is asked last: && reaches it when the other three conditions hold, so a child who has
    // painted before, or has the tips switched off, doesn't touch its entry. With Games at 0 and
    // tips on, the tutorial comes first and opens the level when it ends; with Games at 3 the
    // level opens directly.
    if (Child().Games == 0 && !Children().IsTutorialOff() && !TutorialPages::IsBrushRunning() &&
        WorldGame::Instance()->Once("How to play, " + Child().Name)) {
        return ShowTutorial(true);
    }
    WorldGame::Open(WorldScene::Level);
}

// LoadLevel passes true, and the level follows the last page. The question button in the settings
// passes false, and closing just uncovers the settings again. The listener copies leadsToLevel, as
// it runs long after this method has returned.
void Paint_UIManager::ShowTutorial(bool leadsToLevel) {
    pages->OpenOver([&](Box& page) {
        page.Put<Image>(Fill(), Palette::Sky);
        page.Put<TutorialPages>(Fill(),
                                std::vector<TutorialPages::Page>{
                                    {.Text = Key("_Paint_Tutorial1"), .Side = Direction::LEFT},
                                    {.Text = Key("_Paint_Tutorial2"), .Picture = GetPicture("paint/tool/hint-2")},
                                    {.Text = Key("_Paint_Tutorial3"), .Picture = GetPicture("paint/tool/hint-3")}},
                                leadsToLevel)
            .Finished.Add(this, [this, leadsToLevel] {
                pages->Close();
                if (leadsToLevel) WorldGame::Open(WorldScene::Level);
            });
    });
}

void Paint_UIManager::ShowGoals() {
    const LevelRules& rules = Paint_Reward::Rules();
    const LevelProgress& progress = Child().Progress;
    const std::string seconds = std::to_string(rules.GetSecondsNeeded(progress.level));
    const auto goal = [&](const char* icon, Wording text, LevelRules::Goal kind) -> GoalsPage::Goal {
        // Own goals are counted by the pictures finished in the chapter; the other kinds pass -1
        // in place of a count.
        const int own = kind == LevelRules::Own ? Child().FinishedInChapter() : -1;
        const std::vector<int>& news = Paint_GameColor::Instance()->NewRewards;
        // The last value marks a goal as new when its reward is among NewRewards. The list is read
        // and not cleared here.
        return {GetPicture(icon), std::move(text), rules.GetProgress(kind, progress, own),
                std::ranges::find(news, Paint_Reward::RewardOf(kind)) != news.end()};
    };
    // The second argument is true on the last chapter, when the level equals the number of
    // chapters.
    goals->Show(progress.level, progress.level == PaintChapters::Count(),
                {goal("icons/calendar", Key("_MedalText_Regularity"), LevelRules::Days),
                 goal("icons/clock", Key("_MedalText_Position").With("%#SECONDS#%", seconds), LevelRules::Rounds),
                 goal("paint/tool/brush-0", Key("_MedalText_Paint"), LevelRules::Own)});
}

void Paint_UIManager::PutSettings(Box& page) {
    page.Put<PaintGround>(Fill(), Child().currentImage / PaintChapters::PicturesEach);
    // Without the brush setup the sheet shrinks to its few rows. On a page 1920 high, below is
    // 1280, and with 180 free at the top the sheet is 460 high. With the setup it reaches down to
    // 200 above the bottom edge.
    const float below = CanSetUpBrush() ? 200 : page.GetSize().Y - 640;
    Image& sheet = PutPanel(page, Fill({.Left = 30, .Bottom = below, .Right = 30, .Top = 180}));
    Form form(sheet);
    form.PutText(Key("_SettingsPage_Header"), Texts::Title);
    // Makes a row with a label and a switch. The label leaves 210 free on the right for the
    // switch, which is 190 wide. The caller adds its listener to the returned switch, after the
    // first state has been set.
    const auto putSwitch = [&](const char* text, bool isOn) -> Toggle& {
        Box& row = Ground(form).Put<Box>(form.Next(110, 770));  // as wide as what follows
        row.Put<Label>(Fill({.Right = 210}), Key(text), Texts::Body).FitBetween(28, 42);
        return PutSwitch(row, At(Anchor::Right, {}, {190, 100}), isOn);
    };
    putSwitch("_SettingsPage_General_ButtonLabel_Sound", GlobalSoundManager::GetAllowSound())
        .Changed.Add(this, &GlobalSoundManager::SetAllowSound);
    // The switch shows whether tips are on, while the store keeps whether they are off, so the
    // value is turned round in both directions. LoadLevel reads the stored one.
    putSwitch("_Paint_Tips", !Children().IsTutorialOff()).Changed.Add(this, [](bool isOn) {
        Children().SetTutorialOff(!isOn);
        Children().SAVE();
    });
    // A help for testing that production builds don't show.
    if (!IsProductionBuild()) {
        PutButton(form, form.Next(110), "Level up").Clicked.Add(this, [] { Child().LevelUp(); });
    }
    if (CanSetUpBrush()) Ground(form).Put<ETB_ModeSelect>(form.Next(1100, 840));
    Button& how = PutIconButton(page, At(Anchor::BottomLeft, {40, 40}, {130, 130}), GetPicture("icons/question"));
    how.Object().Name = "How it works";
    how.Clicked.Add(this, [this] { ShowTutorial(false); });
}

// The order is the priority: a failure, a new chapter, the goals, then the friend. std::exchange
// clears a flag as it is read, so the same news isn't shown at the next start. A failure returns
// before the other flags are read and leaves them set. GoesToRewards is taken before the new
// chapter is checked, so a new chapter uses up both.
void Paint_UIManager::ShowNews() {
    Paint_GameColor& visit = *Paint_GameColor::Instance();
    if (std::exchange(visit.HasFailed, false)) return GlobalUIController::ShowTextAlert(Key("_Paint_NoPicture"));
    const bool goesToRewards = std::exchange(visit.GoesToRewards, false);
    if (std::exchange(visit.HasNewChapter, false)) return ShowLevelUp(GetPicture("rewards/medal-level-up"));
    if (goesToRewards) return ShowGoals();
    // A count of 0 or 1 still allows a question. It also takes a child who hasn't painted yet.
    if (Child().Games == 0 && Services::Current().Settings.Get(FriendKey(), 0) <= 1) StartRoutine(LetFriendAsk());
}

// Not while the game is still on its way.
Task<> Paint_UIManager::LetFriendAsk() {
    co_await Until([] { return !GameLoaderSplash::IsShown(); });
    GlobalUIController::ShowPopup({.Text = Key("_Paint_popup_promo_description"),
                                   .Header = Key("_Paint_popup_promo_title"),
                                   .Picture = GetPicture("animals/penguin"),
                                   .ConfirmLabel = Key("_Paint_popup_promo_greenbutton"),
                                   .CancelLabel = Key("_Paint_popup_promo_later")},
                                  Receiver(this, &Paint_UIManager::AnswerFriend));
}

// Adds to the count that ShowNews compares with 1. From 0, a "later" gives 1 and the friend may
// ask once more; a second "later" or a first "yes" gives 2 and ends it.
void Paint_UIManager::AnswerFriend(PopupAnswer answer) {
    Settings& settings = Services::Current().Settings;
    const bool isWilling = answer == PopupAnswer::Confirm;
    settings.Set(FriendKey(), settings.Get(FriendKey(), 0) + (isWilling ? 2 : 1));
    settings.Save();
}

void Paint_UIManager::OnFrame() {
    // Waits frame by frame until the connection is at least Ready. The flag then keeps the
    // registration to a single time for this menu.
    if (isIDSaved || Sdk().GetConnectionState(Player) < UIKit::ConnectionState::Ready) return;
    isIDSaved = true;
    ChildStore::Instance()->RegisterBrushes();
}

}  // namespace App
