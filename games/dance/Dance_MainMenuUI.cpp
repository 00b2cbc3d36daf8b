/*
 * Runs the menu scene of the dance game: a stack of pages over a stage with one or two dancers,
 * where a stage is chosen and a dance started. OnStart builds the stage, the dancers and the start
 * page before GoToStage, which works on all three. Each choice of a stage passes through
 * GoToStage; it sets shownStage, the lock and the arrows, and the other methods later read these
 * back as the state of the menu. Further pages open over the start page, so a page count of one
 * means that nothing else is open. Both ways out of the scene share isLeaving, and the first one
 * taken wins.
 */
#include "games/dance/Dance_MainMenuUI.h"

#include <algorithm>
#include <cmath>

#include "app/session/GameSessionManager.h"
#include "app/session/MXConnectUI.h"
#include "app/session/RecommendationSystem.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/PageStack.h"
#include "games/dance/Dance_Curtain.h"
#include "games/dance/Dance_EditMenu.h"
#include "games/dance/Dance_GameData.h"
#include "games/dance/Dance_RaffleCompWindow.h"
#include "games/dance/Dance_RewardsMenu.h"
#include "games/dance/Dance_StaticTutorialManager.h"
#include "games/dance/Dance_ToolTips.h"
#include "games/frame/ChildSync.h"
#include "games/frame/EmailCapture.h"
#include "games/frame/SiblingAdvert.h"
#include "games/frame/TutorialPages.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

constexpr float DancerSize = 2.8f;
constexpr float WardrobePlace = -5.1f;  // the middle of what the panel leaves free
// Sideways travel that makes a swipe. Moves of 20, 20 and 15 add up to 55 and count; after the
// first two it is still waiting.
constexpr float SwipeThreshold = 50;
// A child with fewer coins is not reminded of the wardrobe; exactly 150 is enough.
constexpr int CoinsToSpend = 150;
const std::string Prefix = "Dance_";

Dance_GameData& Store() {
    return *Dance_GameData::Instance();
}

// A side counts only while it is brushed at a good speed. At any other speed the dancer is told
// NONE, whatever direction the brush reports.
Direction ReadSide(int player) {
    return Sdk().GetSpeed(player) == UIKit::BrushingSpeed::Good ? SideOf(Sdk().GetDirection(player)) : Direction::NONE;
}

}  // namespace

void Dance_MainMenuUI::OnStart() {
    stage = &Object().AddChild("Stage").Add<Dance_BackGroundManager>();
    PutDancers();
    const Canvas& canvas = AddCanvas(Object().AddChild("Pages"));
    pages = &canvas.Put<PageStack>(Fill());
    pages->Left.Add(this, &Dance_MainMenuUI::ReturnToLogin);
    OpenStart();

    // The remembered stage is capped at the highest open one: a remembered 4 with 2 as the highest
    // starts on 2.
    GoToStage(std::min(GetChooser().backGroundIndex, GetChooser().GetMaxPlayableStage()));
    // Comes after OpenStart, because the news opens its pages on the same stack and counts what is
    // there.
    StartRoutine(ShowNews());
    ChildSync::Instance()->SendScore();
}

// Whoever is asked how the first dance was sees it afterwards.
Task<> Dance_MainMenuUI::ShowNews() {
    co_await Until([] { return !RecommendationSystem::IsOpen(); });
    CountStart();
    OpenDueEdit();
    // The exchange clears the flag as it reads it, so the rewards open by themselves once and not
    // at every later start of the menu.
    if (std::exchange(Store().showPostGameRewards, false)) OpenRewards();
    // The backend may answer before or after this point. A later answer comes in through Changed,
    // an earlier one is picked up by the direct call of OpenRaffle below.
    Dance_RaffleComp::Instance()->Changed.Add(this, &Dance_MainMenuUI::OpenRaffle);
    Dance_RaffleComp::Instance()->Rewarded.Add(this, &Dance_MainMenuUI::OpenDueEdit);
    OpenRaffle();
    // Last in line: the address is asked for only when none of the steps above has left a page
    // open.
    if (pages->Count() == 1) EmailCapture::Offer(*pages, Prefix);
}

// The first start explains the game, before anything else opens. The kids' app has explained it before.
void Dance_MainMenuUI::CountStart() {
    if (!WorldGame::Instance()->Once("Start") || EmailCapture::HasAddress(Prefix)) return;
    // Counted before the kids' app is ruled out, so a start there counts too although the pages
    // are not shown.
    const bool isFirst = SiblingAdvert::CountStart(Prefix) == 1;
    if (!isFirst || AppStartHook::Current().IsMXKidsApp()) return;
    pages->Open([this](Box& page) {
        page.Put<Image>(Fill(), Palette::Sky);
        page.Put<TutorialPages>(Fill(), Dance_StaticTutorialManager::GetFirstSteps(), true).Finished.Add(this, [this] {
            pages->Close();
        });
    });
}

void Dance_MainMenuUI::PutDancers() {
    const bool isAlone = Store().IsSinglePlayer();
    for (int player = 1; player <= (isAlone ? 1 : 2); ++player) {
        // One child stands in the middle, two stand the same distance to either side, the first on
        // the left.
        const float x = isAlone ? 0 : player == 1 ? -3.0f : 3.0f;
        Dance_Dancer& dancer = PutDancer(Object(), {x, Dance_BackGroundManager::FloorHeight}, DancerSize, 60 * player);
        dancer.SetCharacterFromProfile(*Store().GetActiveProfile(player));
        dancer.Greet();
        // Player n is found at index n - 1. OnFrame and SwitchPlayers rely on this order, and the
        // wardrobe takes front() for the child who plays alone.
        dancers.push_back({&dancer, Dance_LogicSystem()});
    }
}

void Dance_MainMenuUI::OpenStart() {
    pages->Open([this](Box& page) {
        if (Store().IsSinglePlayer()) {
            TouchArea& ground = page.Put<TouchArea>(Fill());
            ground.Put<Image>(Fill(), Colors::Clear);
            ground.DragBegan.Add(this, &Dance_MainMenuUI::BeginSwipe);
            ground.Dragged.Add(this, &Dance_MainMenuUI::Swipe);
        }
        lock = &page.Put<Image>(Fill(), Palette::Ink.WithAlpha(0.45f)).Object();
        // Neither the dimming nor the padlock takes touches, so on a closed stage a swipe still
        // gets through to the ground and the child can move on.
        lock->Get<Image>()->CatchesTouches = false;
        lock->Get<Image>()
            ->Put<Image>(At(Anchor::Center, {0, 40}, {330, 330}), GetPicture("icons/lock"))
            .CatchesTouches = false;
        PutStageArrows(page);
        PutPlayers(page);
        PutWays(page);
        // Refresh returns to the remembered stage, not to the one shown. The two differ on a
        // closed stage, since GoToStage remembers open ones only.
        page.Put<MXConnectUI>(Fill(), MXConnectUI::Menu{.Launch = [this] { StartGame(); },
                                                        .Refresh = [this] { GoToStage(GetChooser().backGroundIndex); },
                                                        .Refuses = [this] { return RefusesTap(); }});
    });
    // The reminder points at the wardrobe button, which PutWays creates for a single child only.
    if (Store().IsSinglePlayer()) StartRoutine(RemindOfWardrobe());
}

void Dance_MainMenuUI::PutStageArrows(Ground page) {
    for (const int way : {-1, 1}) {
        // The offset always points inwards: way -1 gives +40 from the left edge, way 1 gives -40
        // from the right one.
        Button& arrow = PutIconButton(
            page, At(way < 0 ? Anchor::Left : Anchor::Right, {-40.0f * static_cast<float>(way), 0}, {150, 150}),
            GetPicture(way < 0 ? "icons/back" : "icons/forward"), Palette::Paper);
        arrow.Object().Name = way < 0 ? "Previous stage" : "Next stage";
        arrow.Clicked.Add(this, [this, way] { Step(way); });
        // Index 0 leads back and index 1 forward; Step and GoToStage use the same order.
        arrows[way < 0 ? 0 : 1] = &arrow;
    }
}

void Dance_MainMenuUI::PutPlayers(Ground page) {
    // For a single child the names stay null, which is why ShowDancers checks each of them.
    if (Store().IsSinglePlayer()) return;
    for (const int player : {1, 2}) {
        const float x = player == 1 ? -300.0f : 300.0f;
        Label& name =
            page.Put<Label>(At(Anchor::Bottom, {x, 8}, {420, 70}), Store().GetActiveProfile(player)->GetDisplayName(),
                            Texts::Heading, Palette::Paper);
        name.Outline = 9;
        name.FitBetween(30, Texts::Heading.Size);
        names[static_cast<std::size_t>(player - 1)] = &name;
    }
    Button& change =
        PutIconButton(page, At(Anchor::Bottom, {0, 30}, {130, 130}), GetPicture("icons/again"), Palette::Sun);
    change.Object().Name = "Switch players";
    change.Clicked.Add(this, &Dance_MainMenuUI::SwitchPlayers);
}

void Dance_MainMenuUI::PutWays(Ground page) {
    const auto put = [&](Vector2 corner, Vector2 place, const char* icon, const char* name,
                         void (Dance_MainMenuUI::*open)()) {
        Button& button = PutIconButton(page, At(corner, place, {140, 140}), GetPicture(icon), Palette::Paper);
        button.Object().Name = name;
        // The handler outlives this call, so it copies the member pointer instead of referring to
        // the parameter.
        button.Clicked.Add(this, [this, open] {
            GlobalSoundManager::PlayButtonSound(true);
            (this->*open)();
        });
        return &button;
    };
    put(Anchor::TopLeft, {40, -30}, "icons/back", "Back", &Dance_MainMenuUI::ReturnToLogin);
    put(Anchor::BottomRight, {-40, 30}, "icons/question", "Tutorial", &Dance_MainMenuUI::OpenTutorial);
    // With two children, wardrobe and medals stay null.
    if (!Store().IsSinglePlayer()) return;
    wardrobe = put(Anchor::BottomLeft, {40, 30}, "dance/hanger", "Wardrobe", &Dance_MainMenuUI::OpenEdit);
    medals = &put(Anchor::BottomLeft, {210, 30}, "icons/medal", "Rewards", &Dance_MainMenuUI::OpenRewards)->Object();
    // New medals want to be looked at.
    if (!Store().GetActiveProfile()->newRewards.empty()) {
        // Goes on until OpenRewards stops it and sets the scale back.
        Tween::Scale(*medals, 1.1f, 0.4f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    }
}

void Dance_MainMenuUI::BeginSwipe() {
    swiped = 0;
    isSwipeReady = true;
}

// Adds up the movement of one drag and steps once when it is long enough. A finger going right
// pulls the previous stage in, one going left the next.
void Dance_MainMenuUI::Swipe(const Finger& finger) {
    swiped += finger.Movement.X;
    if (!isSwipeReady || std::abs(swiped) < SwipeThreshold) return;
    // Nothing more happens until BeginSwipe, so a long drag of 200 pixels still moves on by one
    // stage and not by four.
    isSwipeReady = false;
    Step(swiped > 0 ? -1 : 1);
}

void Dance_MainMenuUI::Step(int way) {
    // The arrow doubles as the range check. GoToStage hides it at either end and at Christmas, so
    // swipes stop there as well and shownStage + way stays a valid stage.
    if (!arrows[way < 0 ? 0 : 1]->Object().IsActiveItself()) return;
    GlobalSoundManager::PlayButtonSound(true);
    GoToStage(shownStage + way);
}

// The stronger one opens the stages for both.
Dance_BrusherProfile& Dance_MainMenuUI::GetChooser() {
    Dance_BrusherProfile& first = *Store().GetActiveProfile(1);
    if (Store().IsSinglePlayer()) return first;
    Dance_BrusherProfile& second = *Store().GetActiveProfile(2);
    // With equal progress the first player is the chooser, and the stage is remembered in that
    // profile.
    return second.GetMaxPlayableStage() > first.GetMaxPlayableStage() ? second : first;
}

// A stage that is still closed can be looked at and listened to.
void Dance_MainMenuUI::GoToStage(int wanted) {
    const bool isChristmas = AppStartHook::Current().IsChristmasActive();
    // At Christmas there is one stage, whatever was wanted. Otherwise a number out of range ends
    // at the nearest stage: -1 becomes 0.
    shownStage = isChristmas ? Dance_BackGroundManager::ChristmasStage
                             : std::clamp(wanted, 0, Dance_BackGroundManager::StageCount - 1);
    const bool isLocked = !isChristmas && shownStage > GetChooser().GetMaxPlayableStage();
    // Only an open stage is remembered, so looking at a closed one does not change where the menu
    // starts next time. The Christmas stage is left out too and leaves the child's own choice as
    // it was.
    if (!isChristmas && !isLocked) GetChooser().backGroundIndex = shownStage;
    lock->SetActive(isLocked);
    ShowDancers(!isLocked);
    arrows[0]->Object().SetActive(!isChristmas && shownStage > 0);
    arrows[1]->Object().SetActive(!isChristmas && shownStage + 1 < Dance_BackGroundManager::StageCount);
    // Neither routine is waited for, and a further step may start new ones while these still run.
    StartRoutine(stage->ShowStage(shownStage));
    StartRoutine(PlaySong(shownStage));
}

// It goes on where it plays already, as after a dance on this stage.
Task<> Dance_MainMenuUI::PlaySong(int ofStage) {
    const Sound song = co_await LoadSound(Dance_BackGroundManager::GetSong(ofStage));
    // While the song was loading the child may have moved on. Going quickly from stage 1 to 3, the
    // song of stage 2 arrives for a stage no longer shown and is dropped.
    if (ofStage == shownStage) SoundManager::ContinueMusic(song, true, 0.8f, 2);
}

void Dance_MainMenuUI::ShowDancers(bool areSeen) {
    for (const Dancer& dancer : dancers) dancer.Figure->Object().SetActive(areSeen);
    for (const Label* name : names) {
        if (name != nullptr) name->Object().SetActive(areSeen);
    }
}

// Somebody has got coins to spend. Two children have no wardrobe: it waits until one comes alone.
void Dance_MainMenuUI::OpenDueEdit() {
    // Has to come before the flag is read, because reading clears it. Turned away here, the
    // wardrobe stays due for a later call.
    if (edit || !Store().IsSinglePlayer()) return;
    if (std::exchange(Store().showPostGameEditPage, false)) OpenEdit();
}

void Dance_MainMenuUI::OpenEdit() {
    pages->Open([this](Box& page) {
        Dance_BrusherProfile& child = *Store().GetActiveProfile();
        // The device's back key takes the same way as the button, so that leaving always saves.
        page.Object().Add<BackKey>().Pressed.Add(this, &Dance_MainMenuUI::CloseEdit);
        Button& back =
            PutIconButton(page, At(Anchor::TopLeft, {40, -30}, {140, 140}), GetPicture("icons/back"), Palette::Paper);
        back.Object().Name = "Back";
        back.Clicked.Add(this, &Dance_MainMenuUI::CloseEdit);
        Label& title =
            page.Put<Label>(At(Anchor::TopLeft, {200, -40}, {520, 110}), Key("_EDIT"), Texts::Title, Palette::Paper);
        title.Outline = 10;
        title.FitBetween(40, Texts::Title.Size);

        Image& panel = PutPanel(page, Place{.AnchorMin = Anchor::BottomRight,
                                            .AnchorMax = Anchor::TopRight,
                                            .Pivot = Anchor::Right,
                                            .Position = {-40, 0},
                                            .Size = {980, -60}});
        Image& purse =
            panel.Put<Image>(At(Anchor::TopRight, {-30, -22}, {250, 84}), Shapes::Rounded(42), Palette::Mist);
        purse.Put<Image>(At(Anchor::Left, {10, 0}, {66, 66}), GetPicture("icons/coin"));
        Label& coins = purse.Put<Label>(Fill({.Left = 84, .Right = 18}), std::to_string(child.coins), Texts::Heading);
        panel.Put<Label>(At(Anchor::TopLeft, {40, -22}, {600, 84}), child.GetDisplayName(), Texts::Heading)
            .FitBetween(30, 48);

        Dance_EditMenu& menu =
            panel.Put<Dance_EditMenu>(Fill({.Left = 40, .Bottom = 36, .Right = 40, .Top = 130}), child, false);
        // Both references hold beyond this call: the profile belongs to the store, and the label
        // sits on the same page as the menu that raises the event.
        menu.Changed.Add(this, [this, &child, &coins] {
            coins.SetText(std::to_string(child.coins));
            dancers.front().Figure->SetCharacterFromProfile(child);
        });
        menu.MoveShown.Add(this, [this](int move) { dancers.front().Figure->ShowMove(move); });
        // Marks the wardrobe as open: OpenDueEdit checks it so as not to open a second one, and
        // CloseEdit asks it whether there is a step back to take.
        edit = menu;
        StartRoutine(ExplainWardrobe(purse.GetBox(), menu));
    });
    dancers.front().Figure->Object().SetActive(true);  // also where the stage behind it is still closed
    Tween::MoveX(dancers.front().Figure->Object(), WardrobePlace, 0.35f);
}

// As soon as it is there.
Task<> Dance_MainMenuUI::ExplainWardrobe(Box& purse, const Dance_EditMenu& menu) {
    co_await NextFrame();
    // The page may have been closed during that frame, and the purse and the menu belong to it.
    if (pages->Count() > 1) Dance_ToolTips::Trigger({{11, purse}, {12, menu.GetMoves()}});
}

// From a part of the look it leads back to the others first.
void Dance_MainMenuUI::CloseEdit() {
    // When the menu has taken a step back itself, the page stays open and nothing is saved yet.
    if (edit->ReturnToEditHome(false)) return;
    GlobalSoundManager::PlayButtonSound(false);
    // Set whether or not the look was changed: one visit is enough to end the reminders on later
    // starts of the menu.
    Store().GetActiveProfile()->editedProfile = true;
    pages->Close();
    Store().SAVE();
    ChildSync::Instance()->SendScore();
    // OpenEdit has shown the dancer even on a closed stage, so it is hidden again there.
    dancers.front().Figure->Object().SetActive(!lock->IsActiveItself());
    Tween::MoveX(dancers.front().Figure->Object(), 0, 0.35f);
}

void Dance_MainMenuUI::OpenRewards() {
    // Stopped before the scale is reset, or the running tween would overwrite the 1 again.
    Tweens::Current().KillAllOf(*medals);
    medals->Transform.SetScale(1);
    pages->Open([this](Box& page) {
        page.Put<Dance_RewardsMenu>(Fill(), *Store().GetActiveProfile()).Left.Add(this, [this] {
            pages->Close();
            ShowDancers(!lock->IsActiveItself());
        });
    });
    ShowDancers(false);
}

void Dance_MainMenuUI::OpenTutorial() {
    pages->OpenOver([this](Box& sheet) {
        sheet.Put<Dance_StaticTutorialManager>(Fill()).Left.Add(this, [this] { pages->Close(); });
    });
}

void Dance_MainMenuUI::OpenRaffle() {
    const std::optional<Dance_RaffleComp::WindowMode> due = Dance_RaffleComp::Instance()->GetDueInMenu();
    // Changed can arrive while another page is open, and then nothing is shown. It is not lost:
    // GetDueInMenu works from the stored answers and says the same when asked again.
    if (!due || pages->Count() > 1) return;
    pages->OpenOver([this, due](Box& sheet) {
        sheet.Put<Dance_RaffleCompWindow>(Fill(), *due).Closed.Add(this, [this] { pages->Close(); });
    });
}

Task<> Dance_MainMenuUI::RemindOfWardrobe() {
    const Dance_BrusherProfile& child = *Store().GetActiveProfile();
    if (child.editedProfile || child.coins < CoinsToSpend) co_return;
    co_await GameTime(10s);
    // The ten seconds may have led to another page, where the wardrobe button is covered.
    if (pages->Count() == 1) Dance_ToolTips::Trigger({{15, wardrobe->GetBox()}});
}

void Dance_MainMenuUI::SwitchPlayers() {
    GlobalSoundManager::PlayButtonSound(true);
    // Kept aside because the next line overwrites it. Slots 0 and 3 become 3 and 0. The lock needs
    // no update: the stronger of the two is the same child in either place.
    const int first = Store().GetActiveSlot(1);
    Store().SetActiveProfile(1, Store().GetActiveSlot(2));
    Store().SetActiveProfile(2, first);
    for (const int player : {1, 2}) {
        const Dance_BrusherProfile& child = *Store().GetActiveProfile(player);
        const auto index = static_cast<std::size_t>(player - 1);
        names[index]->SetText(child.GetDisplayName());
        dancers[index].Figure->SetCharacterFromProfile(child);
        dancers[index].Figure->Greet();
    }
}

// Asking has an effect: on a closed stage it also tells the child why nothing happens.
bool Dance_MainMenuUI::RefusesTap() const {
    if (lock->IsActiveItself()) GlobalUIController::ShowTextAlert(Key("_Text_MenuMessage_LevelLocked"));
    return lock->IsActiveItself();
}

// Who switches the brush on before a closed stage dances on the last open one.
void Dance_MainMenuUI::StartGame() {
    // Nothing in this class resets the flag, so a second launch, or a tap on the back button while
    // the curtain closes, does nothing.
    if (std::exchange(isLeaving, true)) return;
    // With stage 4 shown and 2 as the highest open one, the dance takes place on 2. At Christmas
    // the lock is off and the shown stage is used.
    Store().currentLevel = lock->IsActiveItself() ? GetChooser().GetMaxPlayableStage() : shownStage;
    StartRoutine(GoOnStage());
}

Task<> Dance_MainMenuUI::GoOnStage() {
    // The scene changes only behind the closed curtain.
    co_await Dance_Curtain::Close();
    WorldGame::Open(WorldScene::Level);
}

void Dance_MainMenuUI::ReturnToLogin() {
    if (std::exchange(isLeaving, true)) return;
    ChildSync::Instance()->SendScore();
    WorldGame::Open(WorldScene::Login);
}

void Dance_MainMenuUI::OnFrame() {
    seconds += FrameSeconds();
    for (std::size_t i = 0; i < dancers.size(); ++i) {
        Dancer& dancer = dancers[i];
        const Direction side = ReadSide(static_cast<int>(i) + 1);
        // Mirror takes in the new reading before the direction is fetched, so the figure shows
        // this frame's brushing. Both dancers share one clock.
        dancer.Logic.Mirror(FrameSeconds(), side);
        dancer.Figure->UpdateCharacterState(dancer.Logic.GetDirection(), seconds);
    }
}

}  // namespace App
