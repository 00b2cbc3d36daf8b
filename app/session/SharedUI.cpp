/*
 * Builds the layer that lies over a running game and lays it out anew for each game.
 * OnFirstCreated puts all widgets once; after that each change of the app's state leads to
 * SetUIPhase, which clears what the last game left behind and arranges the rest by the Hud of the
 * present Game. OnFrame fetches time and score from GameSessionManager, whereas bars, alerts and
 * countdown change when somebody calls the public methods. An alert's end and the delayed score
 * page each live in a TaskScope, so that a newer call can replace the wait.
 */
#include "app/session/SharedUI.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/profiles/GameData.h"
#include "app/session/GameSessionManager.h"
#include "app/session/ScorePage.h"
#include "app/session/SideBars.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppSystem.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Game.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/SoundManager.h"
#include "app/shell/ValuePill.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

constexpr float TopHeight = 190;  // of time and score
constexpr float BarsHeight = 64;
// The bars of the second player lie this far below those of the first, which leaves 56 between
// them at a height of 64.
constexpr float SecondPlayerBelow = 120;
constexpr float WidestGame = 1080;

const Game& PresentGame() {
    return AppScenes::Current().GetGame(AppSystem::GetCurrentState());
}

}  // namespace

bool SharedUI::IsEvening() {
    const auto wall = Loop::Current().LocalNow().Wall();
    // Rounding down to days gives midnight, so the difference is the time of day. 17:00 counts as
    // evening, and 00:30 no longer does.
    return wall - std::chrono::floor<std::chrono::days>(wall) >= 17h;
}

Sprite SharedUI::SignOf(Direction side) {
    // In the order in which ForSide counts the sides, not in that of BarOrder, which begins at the
    // left. NONE has no picture here, so ShowBrushAlert rules it out before it asks.
    constexpr std::array names{"icons/side-up", "icons/side-down", "icons/side-left", "icons/side-right"};
    return GetPicture(ForSide(names, side));
}

void SharedUI::OnFirstCreated() {
    Object().Name = "SharedUI";
    Canvas& canvas = AddCanvas(Object(), Cover::Hud);
    game = &canvas.Put<Box>(Fill());
    PutTopRow();
    // Place and width are provisional: SetUIPhase sets both for each game.
    for (SideBars*& own : bars) own = &game->Put<SideBars>(At(Anchor::Top, {0, -300}, {1080, BarsHeight}));

    for (Alert& alert : alerts) {
        alert.Panel = &PutPanel(*game, Fill());
        // The panel lies over the game, which must still get the touches below it.
        alert.Panel->CatchesTouches = false;
        alert.Text = &alert.Panel->Put<Label>(Fill(), Wording(), Texts::Title, CorporateColors::brivonBlue);
        alert.Text->FitBetween(32, 60);
        // Without a size as yet: ShowBrushAlert derives it from the height of the panel.
        alert.Sign = &alert.Panel->Put<Image>(At(Anchor::Left, {24, 0}, {}));
    }
    countdown = &game->Put<Label>(
        Fill(), Wording(), TextStyle{.Size = 420, .IsBold = true, .Alignment = TextAlignment::Center}, Palette::Paper);
    countdown->FitBetween(100, 420);
    countdown->Outline = 18;

    // Both hang on the canvas and not on game, so they don't vanish with its box.
    tutorial = &canvas.Put<GenericPopupController>(Fill());
    scorePage = &canvas.Put<ScorePage>(Fill());
    // Must follow the widgets above, as it touches them all. NONE returns before a game's layout
    // is needed.
    SetUIPhase(UIPhase::NONE);
    // Before the game, which already uses it as it begins.
    AppSystem::Instance()->Leaving.Add(this, [this](AppState, AppState next) {
        SetUIPhase(AppScenes::Current().GetGame(next).Hud.IsShown ? UIPhase::GAME : UIPhase::NONE);
    });
}

void SharedUI::PutTopRow() {
    // Apart from the row itself, because a game can have either of them without the other.
    topGround = &game->Put<Image>(Along(Anchor::Top, TopHeight), Palette::Paper);
    topGround->CatchesTouches = false;
    topRow = &game->Put<Box>(Along(Anchor::Top, TopHeight));
    Button& exit =
        PutIconButton(*topRow, At(Anchor::Left, {60, -14}, {100, 100}), GetPicture("icons/back"), Palette::Plum);
    exit.Object().Name = "Quit";
    exit.Clicked.Add(this, &SharedUI::Quit);
    PutCaption(exit, Key("_Game_HUD_Exit"));
    PutValue(0.47f, "icons/clock", Key("_Game_HUD_Time"), time);
    PutValue(0.82f, "icons/star", Key("_Game_HUD_Score"), score);
}

// The place is a share of the row's width, such as 0.47 for the clock. The label inside the pill
// goes back through value; that is how OnFrame gets at time and score.
void SharedUI::PutValue(float place, const char* icon, Wording caption, Label*& value) {
    const Place row{.AnchorMin = {place, 0.5f}, .AnchorMax = {place, 0.5f}, .Position = {0, -14}, .Size = {280, 92}};
    const ValuePill pill = PutValuePill(*topRow, row, GetPicture(icon), Palette::Mist);
    value = &pill.Value;
    PutCaption(pill.Ground, std::move(caption));
}

void SharedUI::PutCaption(const Widget& below, Wording text) {
    const TextStyle style{.Size = 28, .IsBold = true, .Alignment = TextAlignment::Center};
    const Place above{.AnchorMin = Anchor::Center, .AnchorMax = Anchor::Center, .Position = {0, 66}, .Size = {280, 40}};
    // Kept so that SetUIPhase can recolour them for the game's background.
    captions.push_back(&below.Put<Label>(above, std::move(text), style));
}

// The reset comes first and for both phases: a score page that still waits in celebration would
// otherwise open over whatever follows. It also rearms the exit button by way of isQuitting.
void SharedUI::SetUIPhase(UIPhase phase) {
    isQuitting = false;
    celebration.Clear();
    scorePage->Object().SetActive(false);
    tutorial->Hide();
    HideAlerts();
    ShowCountdown(0);
    game->Object().SetActive(phase == UIPhase::GAME);
    if (phase == UIPhase::NONE) return;

    const GameHud& layout = PresentGame().Hud;
    topRow->Object().SetActive(layout.HasTopRow);
    topGround->Object().SetActive(layout.HasGround);
    countdown->GetBox().SetPlace(layout.Countdown);
    const bool hasBars = layout.Edge == Anchor::Top && layout.ShowsBars;
    // Bars at the top edge need a taller ground. With a BarsMiddle of 230 it becomes 294 high
    // instead of 190.
    topGround->GetBox().SetPlace(Along(Anchor::Top, hasBars ? layout.BarsMiddle + BarsHeight : TopHeight));
    // Without a ground the captions stand before the game's own sky or pond, where dusk falls by day, too.
    const bool isDark = !layout.HasGround && IsEvening();
    for (Label* caption : captions) {
        caption->Tint = isDark ? Colors::White : CorporateColors::brivonBlue;
        // Without a ground an outline in the opposite shade keeps the captions legible: ink around
        // white, paper around blue.
        caption->Outline = layout.HasGround ? 0 : 5;
        caption->OutlineColor = isDark ? Palette::Ink : Palette::Paper;
    }
    for (std::size_t player = 0; player < bars.size(); ++player) {
        // Positions count upwards, so the distance from the top edge is negative. With a
        // BarsMiddle of 230 the two players' bars lie at -230 and -350.
        const float middle = layout.Edge == Anchor::Top ? -layout.BarsMiddle : layout.BarsMiddle;
        const float below = SecondPlayerBelow * static_cast<float>(player);
        // Over the four lanes of a game, which are never wider than a phone.
        const float width = std::min(game->GetSize().X, WidestGame);
        bars[player]->GetBox().SetPlace({.AnchorMin = layout.Edge,
                                         .AnchorMax = layout.Edge,
                                         .Position = {0, middle - below},
                                         .Size = {width, BarsHeight}});
        // After SetPlace, because ShowBrushed measures the bars to fill them. No seconds at all
        // make every bar full again.
        bars[player]->ShowBrushed({});
        bars[player]->PointAt(Direction::NONE);
        // The second player's bars stay hidden until ShowBrushingProgressArea is called for player
        // 1.
        ShowBrushingProgressArea(layout.ShowsBars && player == 0, static_cast<int>(player));
    }
    // No real value equals -1, so the next OnFrame writes both texts.
    shownSeconds = shownScore = -1;
}

void SharedUI::ShowBrushingProgressArea(bool show, int player) {
    bars[player]->Object().SetActive(show);
}

void SharedUI::UpdateDirectionBars(const std::array<float, SideCount>& brushedSeconds, int player) {
    bars[player]->ShowBrushed(brushedSeconds);
}

void SharedUI::AnimateBrushAreaDirection(Direction side, int player) {
    bars[player]->PointAt(side);
}

void SharedUI::ShowBrushAlert(Wording text, int player, Direction side) {
    // In half a screen the signs of the road stand close below.
    const float height = GameSessionManager::Instance()->PlayerCount > 1 ? 88 : 130;
    // The second player's alert lies half the game's height lower: with an AlertTop of 300 and a
    // height of 1920 at 1260.
    const float top = PresentGame().Hud.AlertTop + (player == 0 ? 0 : game->GetSize().Y / 2);
    Alert& alert = alerts[player];
    alert.Panel->GetBox().SetPlace(At(Anchor::Top, {0, -top}, {860, height}));
    const bool hasSign = side != Direction::NONE;
    alert.Sign->Object().SetActive(hasSign);
    if (hasSign) alert.Sign->Sprite = SignOf(side);
    // In a panel of 130 the sign measures 110 and the text begins at 150; without a sign it begins
    // at 24.
    alert.Sign->GetBox().SetSize({height - 20, height - 20});
    const float margin = height * 0.18f;
    alert.Text->GetBox().SetPlace(
        Fill({.Left = hasSign ? height + 20 : 24, .Bottom = margin, .Right = 24, .Top = margin}));
    alert.Text->SetText(std::move(text));
    GameObject& shown = alert.Panel->Object();
    shown.SetActive(true);
    shown.Transform.SetScale(0.7f);
    Tween::Scale(shown, 1, 0.3f).SetCurve(Curve::OutBack);
    // Ends the wait of the previous alert, which would hide this one too early: after alerts at 0
    // and 1 seconds the panel goes at 2.5, not at 1.5.
    alert.Time.Clear();
    alert.Time.Start(HideLater(shown));
}

Task<> SharedUI::HideLater(GameObject& shownAlert) {
    co_await GameTime(1500ms);
    shownAlert.SetActive(false);
}

void SharedUI::HideAlerts() const {
    for (const Alert& alert : alerts) alert.Panel->Object().SetActive(false);
}

void SharedUI::ShowCountdown(int seconds) {
    countdown->Object().SetActive(seconds > 0);
    if (seconds <= 0) return;
    countdown->SetText(std::to_string(seconds));
    countdown->Object().Transform.SetScale(1.5f);
    Tween::Scale(countdown->Object(), 1, 0.4f);
    SoundManager::ContinueSound(GetSound("effects/Countdown"));
}

// The time is that of the session to come until the game has begun. It never shows 0: at that
// moment the game is over.
void SharedUI::OnFrame() {
    if (!game->Object().IsActive()) return;
    const GameSessionManager& session = *GameSessionManager::Instance();
    // Rounded up: 61.2 seconds read as 01 : 02.
    const auto seconds = std::max(1, static_cast<int>(std::ceil(session.GetRemainingSessionTime())));
    if (std::exchange(shownSeconds, seconds) != seconds) {
        time->SetText(fmt::format("{:02} : {:02}", seconds / 60, seconds % 60));
    }
    const int points = session.GetGameSessionScore();
    if (const int before = std::exchange(shownScore, points); before != points) {
        score->SetText(std::to_string(points));
        // Small gains change the number quietly; 10 points or more at once make it jump. Right
        // after SetUIPhase before is -1, and a score that is merely written for the first time
        // stays still.
        if (before >= 0 && points - before >= 10) LetJump(*score, 0.2f);
    }
}

void SharedUI::OnQuit() {
    // QuitSession isn't called unless the top row is active. The page comes at once, without the
    // wait of ShowScorePage.
    if (topRow->Object().IsActive() && GameSessionManager::Instance()->QuitSession()) scorePage->Show();
}

void SharedUI::GameTutorialPopupCheck() {
    const Game& present = PresentGame();
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile();
    // Without an active profile there is nobody to remember it for, so the tutorial is skipped.
    const bool hasSeen = child == nullptr || child->HasSeenTutorial(present.State);
    if (!hasSeen && !present.Tutorial.empty()) {
        tutorial->Show({.Text = Key(std::string(present.Tutorial)),
                        .Picture = GetPicture("tutorials/" + std::string(present.Picture)),
                        .ConfirmLabel = Key("_GameTutorial_Start")},
                       Receiver(this, &SharedUI::CloseTutorialPopup));
    } else {
        GameSessionManager::Instance()->StartCountdown(3, 1);
    }
}

// Whatever the answer is, the tutorial counts as seen and the countdown starts.
void SharedUI::CloseTutorialPopup(PopupAnswer) {
    if (BrusherProfile* child = GameData::Instance()->GetActiveProfile()) {
        child->SetTutorialSeen(AppSystem::GetCurrentState());
    }
    GameSessionManager::Instance()->StartCountdown(3, 1);
}

// A second call starts the wait anew instead of adding another one, and SetUIPhase ends it if the
// game is left first.
void SharedUI::ShowScorePage() {
    HideAlerts();  // nobody is corrected any more
    celebration.Clear();
    celebration.Start(ShowScorePageLater());
}

Task<> SharedUI::ShowScorePageLater() {
    co_await GameTime(1600ms);
    scorePage->Show();
}

void SharedUI::Quit() {
    // Further taps during the second that QuitGame waits do nothing.
    if (std::exchange(isQuitting, true)) return;
    AppSystem::LogButtonEvent("Quit Game");
    GlobalSoundManager::PlayButtonSound(false);
    GlobalSoundManager::PlayVoiceClip(GlobalSoundManager::VoiceType::QuitGame);
    StartRoutine(QuitGame());
}

// The pause leaves time for the voice clip that Quit has started. Only if QuitSession returns
// false does the way back to the main state begin here.
Task<> SharedUI::QuitGame() {
    co_await GameTime(1s);
    if (!GameSessionManager::Instance()->QuitSession()) AppSystem::ReturnToMain();
}

}  // namespace App
