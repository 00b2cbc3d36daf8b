/*
 * Builds the home page of the flying child and leads from it to the other pages, which open on a
 * shared PageStack. The page has a fixed part, the brush connection and the buttons, and a
 * changing part under home, which is emptied and built again whenever the children's data change.
 * A flight starts from the connection panel, passes through an optional tip and ends in opening
 * the level scene. From then on isLoading blocks the buttons, so that nothing else opens while the
 * scene changes.
 */
#include "games/sky/Sky_MenuUI.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/session/MXConnectUI.h"
#include "app/session/RecommendationSystem.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "app/shell/ValuePill.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/PageStack.h"
#include "games/frame/ChildSync.h"
#include "games/frame/DashboardSignUp.h"
#include "games/frame/EmailCapture.h"
#include "games/frame/Leaderboard.h"
#include "games/frame/LevelTip.h"
#include "games/frame/SiblingAdvert.h"
#include "games/frame/TutorialPages.h"
#include "games/frame/WorldGame.h"
#include "games/sky/Sky.h"
#include "games/sky/SkyWorld.h"
#include "games/sky/Sky_EditManager.h"
#include "games/sky/Sky_GameData.h"
#include "games/sky/Sky_RewardUI.h"
#include "games/sky/Sky_SettingUI.h"
#include "games/sky/VehiclePicture.h"

namespace App {

namespace {

constexpr std::string_view Prefix = "Sky_";

// What helps to a reward, by its place in a child's record.
constexpr std::array<int, Sky_BrusherProfile::RewardCount> TipOfReward{5, 6, 9, 8, 3, 1, 4, 2, 7};

std::string TipKey(int tip) {
    return fmt::format("_Sky_TUTORIAL{}", tip);
}

// Whether the parents of the child that plays have seen their page.
std::string ParentAppKey() {
    // The key is made anew for the active slot at each use, so every child has its own mark; slot
    // 0 gives Sky_pKey1.
    return fmt::format("Sky_pKey{}", Sky_GameData::Instance()->GetActiveSlot() + 1);
}

}  // namespace

void Sky_MenuUI::OnStart() {
    SoundManager::ContinueMusic(GetSound("sky/joy"), true, 0.3f, 1);
    const Canvas& canvas = AddCanvas(Object().AddChild("Menu"));
    pages = &canvas.Put<PageStack>(Fill());
    pages->Left.Add(this, &Sky_MenuUI::Leave);
    pages->Open([this](Box& page) { PutPage(page); });
    Sky_GameData::Instance()->Changed.Add(this, &Sky_MenuUI::ReturnToMenu);  // late answers, too
    // Started last, because the news opens on the page stack and needs it to be there.
    StartRoutine(ShowNews());
}

// Whoever is asked how the first flight was sees it afterwards.
Task<> Sky_MenuUI::ShowNews() {
    co_await Until([] { return !RecommendationSystem::IsOpen(); });
    Sky_GameData& children = *Sky_GameData::Instance();
    // Both marks are taken and cleared in one go, so each works once. This one is cleared even if
    // the rewards open instead of the leaderboard.
    const bool isAfterFlight = std::exchange(children.IfAfterLevel, false);
    if (std::exchange(children.GoToRewards, false)) co_return OpenRewards();
    // At most one page comes up by itself after a flight. With fewer than two rows for the
    // leaderboard the routine goes on to the offers below.
    if (isAfterFlight && ShowLeaderboardAfterLevel()) co_return;
    EmailCapture::Offer(*pages, std::string(Prefix));
    SiblingAdvert::Offer(*pages, 'S', std::string(Prefix));
}

// As soon as a brush is there, the child's record knows it.
void Sky_MenuUI::OnFrame() {
    // Asked again in each frame until a connected brush gives a serial that starts with MX. After
    // that isBrushKnown ends the asking, so the record is saved and sent once for this menu.
    if (isBrushKnown || Sdk().GetConnectionState(1) < Molarix::Mobile::UIKit::ConnectionState::Connected) return;
    if (!Sdk().GetSerial(1).starts_with("MX")) return;
    isBrushKnown = true;
    Sky_GameData::Instance()->RegisterBrushes();
    Sky_GameData::Instance()->SAVE();
    ChildSync::Instance()->SendScore();
}

void Sky_MenuUI::PutPage(Ground page) {
    // Only the children of this box are destroyed on a rebuild. The connection panel and the
    // buttons are put beside it on the page and therefore outlive every ReturnToMenu.
    home = &page.Put<Box>(Fill()).Object();
    page.Put<MXConnectUI>(
        Fill(), MXConnectUI::Menu{.Launch = [this] { StartFlight(); }, .Refresh = [this] { ReturnToMenu(); }});
    PutButtons(page);
    ReturnToMenu();
}

void Sky_MenuUI::ReturnToMenu() {
    while (home->ChildCount() > 0) home->Child(0).Destroy();
    // The box itself stays and only its content is new, so home remains valid. The content is read
    // from the active profile here, which makes this the one place to call after a change of name,
    // totals or outfit.
    Box& page = *home->Get<Box>();
    PutScenery(page);
    const Sky_BrusherProfile& child = *Sky_GameData::GetActiveProfile();
    Label& name =
        page.Put<Label>(At(Anchor::Top, {0, -190}, {820, 120}), child.GetDisplayName(), Texts::Title, Palette::Paper);
    name.Outline = 10;
    name.FitBetween(40, 96);
    PutTotals(page);

    Box& stage = page.Put<Box>(At(Anchor::Center, {0, 110}, {800, 600}));
    stage.Object().Name = "Outfit";
    stage.Object().Add<Button>().Clicked.Add(this, &Sky_MenuUI::OpenEditor);
    stage.Put<Image>(Fill(), Colors::Clear);  // to be touched
    stage.Put<VehiclePicture>(Fill()).Show(child.GetOutfit());
    Image& pen = stage.Put<Image>(At(Anchor::BottomRight, {-40, 30}, {100, 100}), Shapes::Circle(), Palette::Paper);
    // Pen and circle let touches through to the stage, whose button opens the editor.
    pen.CatchesTouches = false;
    pen.Put<Image>(Fill(16), GetPicture("icons/pen")).CatchesTouches = false;
}

void Sky_MenuUI::PutScenery(Box& page) const {
    const SkyWorld light = SkyWorld::OfNow();
    const Sprite sky = GetPicture(fmt::format("grounds/sky-{}", light.Mood()));
    const Vector2 fit = page.GetSize() / sky.Size();
    // The larger of the two ratios fills the page without distorting the picture. A page of 1000
    // by 2000 and a picture of 500 by 500 give 2 and 4, so it is shown at 2000 by 2000 and runs
    // over the right edge.
    page.Put<Image>(At(Anchor::TopLeft, {}, sky.Size() * std::max(fit.X, fit.Y)), sky);
    for (const auto& [place, width, number] :
         {std::tuple(Vector2(-215, 430), 440.0f, 0), std::tuple(Vector2(270, 250), 340.0f, 1),
          std::tuple(Vector2(-290, -60), 300.0f, 3)}) {
        Image& cloud = page.Put<Image>(At(Anchor::Center, place, {width, width * 0.744f}),
                                       GetPicture(fmt::format("sky-{}/cloud-{}", light.Light(), number)));
        cloud.CatchesTouches = false;
    }
    page.Put<Image>(At(Anchor::Bottom, {}, {1440, 700}), GetPicture(fmt::format("sky-menu/land-{}", light.Mood())))
        .CatchesTouches = false;
}

void Sky_MenuUI::PutTotals(Ground page) const {
    const Sky_BrusherProfile& child = *Sky_GameData::GetActiveProfile();
    const auto putTotal = [&](float x, const char* picture, const std::string& value) {
        PutValuePill(page, At(Anchor::Top, {x, -330}, {330, 96}), GetPicture(picture)).Value.SetText(value);
    };
    putTotal(-180, "icons/star", std::to_string(child.Star));
    putTotal(180, "icons/location", DistanceText(child.Distance));
}

void Sky_MenuUI::PutButtons(Ground page) {
    struct Way {
        const char* Picture;
        void (Sky_MenuUI::*Open)();
        Color Ground;
    };
    const std::array ways{Way{"icons/info", &Sky_MenuUI::OpenTips, Palette::Paper},
                          Way{"icons/medal", &Sky_MenuUI::OpenRewards, Palette::Sun},
                          Way{"icons/settings", &Sky_MenuUI::OpenSettings, Palette::Paper},
                          Way{"icons/parents", &Sky_MenuUI::OpenParents, Palette::Paper}};
    Button& back = PutIconButton(page, At(Anchor::Bottom, {-320, 46}, {136, 136}), GetPicture("icons/back"));
    back.Object().Name = "Back";
    back.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(false);
        if (!isLoading) Leave();
    });
    // Four buttons at -160, 0, 160 and 320 continue the row that the back button begins at -320.
    // Another way would need a smaller step.
    float x = -160;
    for (const Way& way : ways) {
        Button& button =
            PutIconButton(page, At(Anchor::Bottom, {x, 46}, {136, 136}), GetPicture(way.Picture), way.Ground);
        button.Clicked.Add(this, [this, open = way.Open] {
            if (isLoading) return;
            GlobalSoundManager::PlayButtonSound(true);
            (this->*open)();
        });
        x += 160;
        // Only the parents' button gets past this line, and only while this child's mark is unset;
        // it then carries the star.
        if (way.Open != &Sky_MenuUI::OpenParents || Services::Current().Settings.Get(ParentAppKey(), 0) > 0) continue;
        newSign = &button.Put<Image>(At(Anchor::TopRight, {10, 10}, {56, 56}), GetPicture("icons/star")).Object();
    }
}

// What is new is new to this child only.
void Sky_MenuUI::Leave() {
    Sky_GameData::Instance()->NewUnlockedRewards = {};
    WorldGame::Leave();
}

void Sky_MenuUI::StartFlight() {
    // A connected brush is not enough here: the state must be Ready, whereas OnFrame is content
    // with Connected.
    if (isLoading || Sdk().GetConnectionState(1) != Molarix::Mobile::UIKit::ConnectionState::Ready) return;
    GlobalSoundManager::PlayButtonSound(true);
    Sky_GameData::GetActiveProfile()->BeginWeek();
    // Saved before a tip can open, so the new week is kept even if the flight does not follow.
    Sky_GameData::Instance()->SAVE();
    // Whoever brushes already has no time for tips.
    const std::optional<int> reward =
        Sky_SettingUI::WantsTips() && !TutorialPages::IsBrushRunning() ? ChooseTip() : std::nullopt;
    // No tip is shown if tips are unwanted, the brush already runs or ChooseTip finds no reward;
    // then the flight begins at once.
    reward ? ShowTip(*reward) : BeginFlight();
}

// Before the first flight it is about the stars, later about any reward that can still rise.
std::optional<int> Sky_MenuUI::ChooseTip() {
    const Sky_BrusherProfile& child = *Sky_GameData::GetActiveProfile();
    if (child.Games == 0) return Sky_BrusherProfile::Stars;
    return MissingReward(child.rewardArray, Sky_BrusherProfile::TopTier);
}

void Sky_MenuUI::ShowTip(int reward) {
    // The place of a reward and the number of its text differ: reward 2 has text 9 and picture
    // reward-2. A new reward needs an entry in TipOfReward, as the index is not checked.
    const int tip = TipOfReward[static_cast<std::size_t>(reward)];
    pages->Open([&](Box& page) {
        page.Put<LevelTip>(Fill(), GetPicture(fmt::format("sky-menu/reward-{}", reward)), Key(TipKey(tip)))
            .Done.Add(this, &Sky_MenuUI::BeginFlight);
    });
}

void Sky_MenuUI::BeginFlight() {
    // Returns the old value while setting the new one, so a second call, such as another tap on
    // the tip, does not open the level twice. Nothing in this class sets it back.
    if (std::exchange(isLoading, true)) return;
    WorldGame::Open(WorldScene::Level);
}

void Sky_MenuUI::OpenRewards() {
    pages->Open([this](Box& page) { page.Put<Sky_RewardUI>(Fill()).Closed.Add(this, [this] { pages->Close(); }); });
}

// Who has flown how far this week, of the children of this phone. There must be two at least.
bool Sky_MenuUI::ShowLeaderboardAfterLevel() {
    std::vector<Leaderboard::Row> rows;
    for (int slot = 0; slot < Sky_GameData::Instance()->Count(); ++slot) {
        Sky_BrusherProfile& child = Sky_GameData::Instance()->Get(slot);
        child.BeginWeek();  // also of those who have not flown since Sunday
        if (child.WeeklyDistance > 0) rows.push_back({child.GetDisplayName(), child.WeeklyDistance});
    }
    // Rows hold only children with a distance above zero, so a phone with three children of whom
    // one has flown shows no leaderboard.
    if (rows.size() < 2) return false;
    const Sky_BrusherProfile& own = *Sky_GameData::GetActiveProfile();
    pages->Open([&](Box& page) {
        page.Put<Image>(Fill(), Palette::Sky);
        // The 180 kept free at the bottom hold the button, which reaches from 46 to 176.
        page.Put<Leaderboard>(Fill({.Bottom = 180}),
                              Leaderboard::Sorted(std::move(rows), {own.GetDisplayName(), own.WeeklyDistance}),
                              Key("_Text_EndPage_TotalDistanceTitle"));
        PutButton(page, At(Anchor::Bottom, {0, 46}, {420, 130}), Key("_Continue")).Clicked.Add(this, [this] {
            GlobalSoundManager::PlayButtonSound(true);
            pages->Close();
        });
    });
    return true;
}

void Sky_MenuUI::OpenEditor() {
    if (isLoading) return;
    GlobalSoundManager::PlayButtonSound(true);
    pages->Open([this](Box& page) {
        page.Put<Sky_EditManager>(Fill()).Closed.Add(this, [this] {
            pages->Close();
            // The outfit may have changed in the editor, so the vehicle on the first page is built
            // again.
            ReturnToMenu();
        });
    });
}

void Sky_MenuUI::OpenTips() {
    // Texts and pictures are paired as in TipOfReward: text 7 belongs to reward 8, 9 to 2 and 5 to
    // 0. Whoever changes one has to change the other. The remaining tips show a side of the mouth
    // instead of a picture.
    std::vector<TutorialPages::Page> tips{
        {.Title = Key("_Sky_Tips"), .Text = Key(TipKey(7)), .Picture = GetPicture("sky-menu/reward-8")},
        {.Title = Key("_Sky_Tips"), .Text = Key(TipKey(9)), .Picture = GetPicture("sky-menu/reward-2")},
        {.Title = Key("_Sky_Tips"), .Text = Key(TipKey(2)), .Side = Direction::UP},
        {.Title = Key("_Sky_Tips"), .Text = Key(TipKey(4)), .Side = Direction::DOWN},
        {.Title = Key("_Sky_Tips"), .Text = Key(TipKey(3)), .Side = Direction::LEFT},
        {.Title = Key("_Sky_Tips"), .Text = Key(TipKey(1)), .Side = Direction::RIGHT},
        {.Title = Key("_Sky_Tips"), .Text = Key(TipKey(5)), .Picture = GetPicture("sky-menu/reward-0")}};
    pages->Open([&](Box& page) {
        page.Put<Image>(Fill(), Palette::Sky);
        page.Put<TutorialPages>(Fill(), std::move(tips)).Finished.Add(this, [this] { pages->Close(); });
    });
}

void Sky_MenuUI::OpenSettings() {
    pages->OpenOver(
        [this](Box& page) { page.Put<Sky_SettingUI>(Fill()).Closed.Add(this, [this] { pages->Close(); }); });
}

void Sky_MenuUI::OpenParents() {
    GlobalUIController::GenericAgeRequest(Receiver(this, &Sky_MenuUI::ShowParentApp));
}

void Sky_MenuUI::ShowParentApp(bool isAdult) {
    if (!isAdult) return;
    // Marked as soon as the age request is passed, before the popup is answered, so the star goes
    // away even after a Cancel.
    Services::Current().Settings.Set(ParentAppKey(), 1);
    if (newSign) newSign->Destroy();
    GlobalUIController::ShowPopup({.Text = Key("_PARENTAPP3"),
                                   .Header = Key("_PARENTAPP1"),
                                   .Picture = GetPicture("parents/family"),
                                   .ConfirmLabel = Key("_Continue"),
                                   .CancelLabel = Key("_GenericText_Cancel")},
                                  Receiver(this, &Sky_MenuUI::OpenDashboard));
}

void Sky_MenuUI::OpenDashboard(PopupAnswer answer) {
    // Any answer but Confirm leaves the menu as it is.
    if (answer != PopupAnswer::Confirm) return;
    pages->Open([this](Box& page) {
        page.Put<Image>(Fill(), Palette::Sky);
        page.Put<DashboardSignUp>(Fill({.Top = 160}));
        Button& back = PutIconButton(page, At(Anchor::TopLeft, {30, -30}, {110, 110}), GetPicture("icons/back"));
        back.Object().Name = "Back";
        back.Clicked.Add(this, [this] {
            GlobalSoundManager::PlayButtonSound(false);
            pages->Close();
        });
    });
}

}  // namespace App
