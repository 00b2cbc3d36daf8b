/*
 * Runs a series of penalties that brushing decides: the match keeps the clock and the brushed
 * seconds, and the code here turns its answers into figures, sounds and points. OnStart has to run
 * before Ask, which uses the match, the board and the figures. Play feeds the brushing to the
 * match, and at the kick Shoot fixes the points and fills shot. Animate carries that shot along
 * through MoveShot, which calls Judge at arrival and empties shot at the end.
 */
#include "games/minigames/football/FootballGame_Logic.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/session/DayLight.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/SoundManager.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"
#include "games/figure/PlayerCharacterController.h"
#include "games/minigames/football/Scoreboard.h"

namespace App {

namespace {

// The stands swing around this point: ShowStadium adds its offset to the constant and not to the
// last position, which would drift.
constexpr Vector2 StandsPlace{0, 2.5f};
constexpr Vector2 GoalLine{0, 0.2f};  // the middle, on the ground
constexpr Vector2 Spot{0, -4.4f};     // of the ball
constexpr Vector2 KickerPlace{-1.5f, -5.9f};
constexpr float KickerScale = 1.9f;
constexpr float KeeperScale = 1.15f;
constexpr float BallSize = 1.1f;

// Has to stay below FootballMatch::ShotSeconds: MoveShot divides by the difference, 1 - 0.75 =
// 0.25 seconds, in which the ball falls or comes back.
constexpr float FlightSeconds = 0.75f;
constexpr int GoalsPerToken = 2;
constexpr float CloudSpeed = 0.5f;

constexpr Color DaySky = Color::Rgb(0xb3daf2);
constexpr Color NightSky = Color::Rgb(0x0e1938);

constexpr int CloudOrder = -90;
constexpr int StandsOrder = -80;
constexpr int FieldOrder = -70;
constexpr int GoalOrder = -40;
constexpr int SongOrder = -35;
constexpr int KeeperOrder = 0;
constexpr int BallOrder = 45;
constexpr int KickerOrder = 40;

// Where the ball goes, and where the keeper jumps when it has the ball and when it is beaten.
struct Corner {
    Vector2 Ball;
    Vector2 KeeperSaves;
    Vector2 KeeperMisses;
    const char* SavingMove;
    const char* MissingMove;
};
constexpr const char* JumpsLeft = "GoalKeeper_Jump_Left";
constexpr const char* JumpsRight = "GoalKeeper_Jump_Right";
// In the order up, down, left, right, as in the scoreboard's Sides. All places are offsets from
// GoalLine. Beaten on the left, for instance, the keeper goes to 1.6 while the ball flies to -2.4.
constexpr std::array Corners{
    Corner{{0, 2.5f}, {0, 0}, {-1.6f, 0}, "CharacterDance_4", JumpsLeft},
    Corner{{0, 0.5f}, {0, 0}, {1.6f, 0}, "CharacterDance_2", JumpsRight},
    Corner{{-2.4f, 1.3f}, {-1.3f, 0}, {1.6f, 0}, JumpsLeft, JumpsRight},
    Corner{{2.4f, 1.3f}, {1.3f, 0}, {-1.6f, 0}, JumpsRight, JumpsLeft},
};

}  // namespace

void FootballGame_Logic::Build(GameObject& root) {
    root.Add<FootballGame_Logic>(root.Add<Playground>(""));
}

void FootballGame_Logic::OnStart() {
    Random& random = Loop::Current().GetRandom();
    match.emplace(random);
    PutSky();
    PutStadium();
    const auto moves = FigureMoves::Read("figure/moves");
    const auto putChild = [&](const char* name, Vector2 place, float scale, int order) {
        GameObject& object = ground.Object().AddChild(name);
        object.Transform.Position = place;
        object.Transform.SetScale(scale);
        auto& child = object.Add<PlayerCharacterController>(moves, order);
        child.SetLook(CharacterLook::Randomise(random));
        return &child;
    };
    keeper = putChild("Keeper", GoalLine, KeeperScale, KeeperOrder);
    kicker = putChild("Kicker", KickerPlace, KickerScale, KickerOrder);
    kicker->SetRearView();
    ball = &ground.AddPicture(GetPicture("football/ball"), Spot, BallOrder);
    ball->Size = Vector2(BallSize, BallSize);
    board = &AddCanvas(ground.Object().AddChild("Board")).Put<Scoreboard>(At(Anchor::Top, {0, -215}, Scoreboard::Size));
    MiniGame::OnStart();
}

// Stars stay where they are put; only clouds go into the list that Animate moves, so by night that
// list is empty.
void FootballGame_Logic::PutSky() {
    Random& random = Loop::Current().GetRandom();
    const bool isNight = SharedUI::IsEvening();
    for (Camera* camera : ground.Object().GetBelow<Camera>()) camera->ClearColor = isNight ? NightSky : DaySky;
    const int count = isNight ? random.Range(40, 60) : random.Range(3, 10);
    for (int i = 0; i < count; ++i) {
        const Vector2 place{random.Range(-7.0f, 7.0f), random.Range(4.5f, 9.2f)};
        const std::string name = isNight ? "football/star" : fmt::format("football/cloud-{}", random.Range(0, 3));
        SpriteRenderer& shown = ground.AddPicture(GetPicture(name), place, CloudOrder);
        if (isNight) {
            shown.Object().Transform.SetScale(random.Range(0.15f, 0.5f));
            shown.Tint = Mix(Colors::White, Palette::Sky, random.Unit());
        } else {
            clouds.push_back(&shown.Object());
        }
    }
}

void FootballGame_Logic::PutStadium() {
    stands = &ground.AddPicture(GetPicture("grounds/football-stands"), StandsPlace, StandsOrder);
    field = &ground.AddPicture(GetPicture("grounds/football-field"), {0, -4.6f}, FieldOrder);
    ground.AddPicture(GetPicture("football/goal"), GoalLine + Vector2(0, 1.6f), GoalOrder);
    song = &ground.AddRising(GetPicture("music/tone-0"), {{-5, 1.5f}, {10, 2.5f}}, SongOrder);
    song->StartColor = Palette::Sun;
    for (const float x : {-4.6f, 4.6f}) {
        lamps.push_back(&ground.AddPicture(GetPicture("football/lamp"), {x, 3.6f}, GoalOrder));
    }
}

// A match by day goes on until the lamps are lit, before more and more cameras.
void FootballGame_Logic::ShowStadium(float seconds) {
    const bool isNight = SharedUI::IsEvening();
    // By day one light tints stands, field and sky, so that they change together; by night the sky
    // keeps its colour from PutSky.
    const Color light = isNight ? Colors::White : DayLight(GetProgress());
    stands->Tint = field->Tint = light;
    if (!isNight) {
        for (Camera* camera : ground.Object().GetBelow<Camera>()) camera->ClearColor = DaySky * light;
    }
    // By day the lamps begin to glow at a progress of 0.4 (3 * 0.4 - 1.2 = 0) and are fully lit
    // from about 0.73.
    const float evening = isNight ? 1 : std::clamp(3 * GetProgress() - 1.2f, 0.0f, 1.0f);
    for (SpriteRenderer* lamp : lamps) lamp->Tint.A = evening;

    song->Rate = 10 * GetFinale();
    const float joy = HasEnded() || (shot && shot->HasArrived && shot->Points > 0) ? 0.14f : 0.02f;
    // Adds up the phase and not the time, so that a change of speed goes on from the same point of
    // the swing instead of jumping.
    bounceOfStands += seconds * (joy > 0.1f ? 16 : 3);
    stands->Object().Transform.Position = StandsPlace + Vector2(0, joy * std::sin(bounceOfStands));
    if ((untilFlash -= seconds) > 0) return;
    Random& random = Loop::Current().GetRandom();
    // The pause shrinks with the progress: 0.48 to 1.92 seconds at the start, 0.08 to 0.32 at the
    // end.
    untilFlash = random.Range(0.4f, 1.6f) * (1.2f - GetProgress());
    ground.Burst({random.Range(-5.0f, 5.0f), random.Range(2.0f, 4.2f)}, Shapes::Of(Shapes::Icon::Star), Colors::White,
                 2, 0.4f);
}

void FootballGame_Logic::Ask() {
    match->AskNext(SidesDone());
    board->SetDirection(match->GetAskedSide());
    Session().AskFor(match->GetAskedSide());
    ball->Object().Transform.Position = Spot;
    ball->Object().Transform.SetScale(1);
    keeper->Object().Transform.Position = GoalLine;
    keeper->PlayCustom("CharacterIdle_1");
    kicker->PlayCustom("CharacterIdle_1");
}

void FootballGame_Logic::Play(const Brushing& brushing) {
    isBrushing = brushing.Side != Direction::NONE;
    // Asks before the match counts this frame, so that its seconds already belong to the new side.
    // It waits for the shot to be gone, as Ask puts ball and keeper back.
    if (match->IsIntervalOver() && !shot) Ask();
    if (match->Play(brushing.Side, brushing.Seconds)) Shoot();
    // The clock can run past the interval while a shot is still under way, hence the floor at
    // zero.
    board->Show(match->GetBrushedShare(), static_cast<int>(std::max(0.0f, match->GetSecondsLeft())), goalCount);
}

void FootballGame_Logic::Shoot() {
    const Corner& corner = ForSide(Corners, match->GetAskedSide());
    // Settled at the kick: brushing during the flight no longer changes this shot. Eight brushed
    // seconds count 20, which a multiplier of 2 would make 10.
    const float points = static_cast<float>(match->CountPoints()) / Chronos::GetRelativityMultiplier();
    const bool isGoal = points > 0;
    shot = {.Points = points,
            .Target = GoalLine + corner.Ball,
            .KeeperEnd = GoalLine + (isGoal ? corner.KeeperMisses : corner.KeeperSaves)};
    kicker->PlayCustom("CharacterDance_6", false);
    keeper->PlayCustom(isGoal ? corner.MissingMove : corner.SavingMove, false);
    SoundManager::PlaySoundEffect(SoundManager::SFXType::Kick);
}

void FootballGame_Logic::Animate(float seconds) {
    ShowStadium(seconds);
    for (GameObject* cloud : clouds) {
        cloud->Transform.Position.X += CloudSpeed * seconds;
        // Going back by the whole width of 14 keeps the overshoot: 7.01 becomes -6.99.
        if (cloud->Transform.Position.X > 7) cloud->Transform.Position.X -= 14;
    }
    if (shot) return MoveShot(seconds);
    // Who waits for the brush keeps the ball in the air.
    bounce = isBrushing ? 0 : bounce + seconds;
    // The absolute sine brings it to the ground about every 0.9 seconds (pi / 3.5); with bounce at
    // 0 the ball lies on its spot.
    ball->Object().Transform.Position = Spot + Vector2(0, 1.3f * std::abs(std::sin(3.5f * bounce)));
}

void FootballGame_Logic::Cheer() {
    ground.Celebrate();
    kicker->TurnAround();
    kicker->PlayCustom("CharacterDance_4");
    kicker->PlaySuper();
}

// Works from the seconds since the kick: up to 0.75 the ball flies straight and shrinks, then it
// falls or comes back until the shot is a second old. A single long frame still reaches Judge,
// because flight is capped at 1 and the shot is dropped last.
void FootballGame_Logic::MoveShot(float seconds) {
    shot->Seconds += seconds;
    const float flight = std::min(1.0f, shot->Seconds / FlightSeconds);
    GameObject& object = ball->Object();
    object.Transform.Position = Spot + (shot->Target - Spot) * flight;
    object.Transform.SetScale(1 - 0.4f * flight);
    object.Transform.Rotate(360 * seconds * (shot->HasArrived && shot->Points == 0 ? -1 : 1));
    // The keeper is a little faster than the ball, in place after about 0.68 of the 0.75 seconds.
    const float jump = std::min(1.0f, 1.1f * flight);
    keeper->Object().Transform.Position = GoalLine + (shot->KeeperEnd - GoalLine) * jump;
    if (flight < 1) return;
    // exchange returns the old flag, so Judge is called once for a shot.
    if (!std::exchange(shot->HasArrived, true)) Judge();
    // Out of the net it falls; from the keeper it comes back.
    const float after = (shot->Seconds - FlightSeconds) / (FootballMatch::ShotSeconds - FlightSeconds);
    const Vector2 end =
        shot->Points > 0 ? Vector2(shot->Target.X, GoalLine.Y + 0.3f) : shot->Target + Vector2(0.5f, -1.8f);
    object.Transform.Position = shot->Target + (end - shot->Target) * std::min(1.0f, after);
    // Frees Play to ask for the next side and Animate to bounce the ball again.
    if (shot->Seconds >= FootballMatch::ShotSeconds) shot.reset();
}

// What comes after the time is up counts no more.
void FootballGame_Logic::Judge() {
    const bool isGoal = shot->Points > 0;
    SoundManager::PlaySoundEffect(isGoal ? SoundManager::SFXType::Cheer : SoundManager::SFXType::Hit);
    // The sound is heard even after the session is over, but score, goal count and token stay as
    // they are.
    if (!isGoal || Session().IsGameFinished()) return;
    AddScore(shot->Points);
    kicker->PlayCustom("CharacterDance_4");
    kicker->PlaySuper();
    ground.ShowPoints(shot->Target, static_cast<int>(shot->Points));
    ground.Burst(shot->Target, Shapes::Circle(), Palette::Berry, 20, 0.25f);
    // Counts first, so the second, fourth and sixth goals bring a token.
    if (++goalCount % GoalsPerToken == 0) ground.GiveToken(shot->Target);
}

void AddFootballGame(AppScenes& app) {
    app.Add({.State = AppState::Game7,
             .Scene = {.Build = FootballGame_Logic::Build,
                       .Pictures = {"football", "figure", "music/tone-0", "grounds/football-field",
                                    "grounds/football-stands"},
                       .PictureScale = 1.8f},
             .Name = "_Minigame_Game7_Name",
             .Picture = "football",
             .ScreenName = "FOOTBALL GAME",
             .Difficulty = DifficultyLevel::HARD,
             .Age = 6,
             .Needs = Game::Need::Brush,
             .Music = "Minigame_07_BGM",
             .Tutorial = "_GameTutorial_Football",
             .Hud = {.HasGround = false,
                     .Edge = Anchor::Bottom,
                     .BarsMiddle = 130,
                     .AlertTop = 1590,
                     .Countdown = At(Anchor::Center, {250, -150}, {300, 260})},
             .Says = Game::Words::NoPraise});
}

}  // namespace App
