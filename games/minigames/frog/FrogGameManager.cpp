/*
 * Puts a pond with a frog and an insect per side on the playground and shows there what a FrogHunt
 * decides. Play steps the hunt with the brushing and turns the moments it reports into points,
 * sounds, splashes and tokens. Animate then lets the hunt wait if Play hasn't stepped it, and
 * places insects and frog from its state, so the rules live in the hunt and the pictures only
 * follow. Both need OnStart to have made the hunt and the figures. Season and evening are fixed
 * when the scene is built.
 */
#include "games/minigames/frog/FrogGameManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/session/DayLight.h"
#include "app/session/ImpatientHop.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/Seasons.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

constexpr float PointsPerInsect = 25;  // in a session of two minutes
constexpr float SecondsPerToken = 20;
constexpr Vector2 Mouth{0, -0.2f};  // of the frog, in the middle of the pond
constexpr float Scale = 1.92f;      // of the hunt's units
constexpr float FrogScale = 1.6f;

constexpr float PatientSeconds = 1;  // before it takes its tongue back

constexpr int FishOrder = -60;
constexpr int LeafOrder = -20;
constexpr int PadOrder = 10;
constexpr int SnowOrder = 5;
constexpr int FireflyOrder = 8;
constexpr int InsectOrder = 50;

const char* GroundOf(bool isWinter, bool isNight) {
    if (isWinter) return isNight ? "grounds/frog-winter-night" : "grounds/frog-winter";
    return isNight ? "grounds/frog-night" : "grounds/frog-day";
}

// In a narrow picture everything moves together, so that no bubble at home leaves it.
Vector2 ToScale(Vector2 inHunt) {
    constexpr float BubbleRadius = 1.35f;
    const float edge = Playground::Area().Size.X / 2 - BubbleRadius;
    // The outermost place is 1.95 + 0.2 = 2.15. At full scale that is 4.13, and with the bubble
    // 5.48 from the middle, so a ground narrower than about 10.96 units is squeezed. Only X gives
    // way, heights keep their scale.
    const float farthest = ForSide(FrogHunt::Homes, Direction::RIGHT).X + FrogHunt::WanderRange;
    return {inHunt.X * std::min(Scale, edge / farthest), inHunt.Y * Scale};
}

// For places on the ground. What is measured from the frog itself, such as its tongue, goes
// through ToScale alone, as the frog already stands at the mouth.
Vector2 ToGround(Vector2 inHunt) {
    return Mouth + ToScale(inHunt);
}

}  // namespace

void FrogGameManager::Build(GameObject& root) {
    const bool isNight = SharedUI::IsEvening();
    const bool isWinter = AppStartHook::Current().IsChristmasAvailable();
    Playground& ground = root.Add<Playground>(GroundOf(isWinter, isNight));
    root.Add<FrogGameManager>(ground, isNight, isWinter);
}

void FrogGameManager::OnStart() {
    hunt.emplace(Loop::Current().GetRandom(), isWinter);
    // Longer sessions have more insects, so each is worth less: a multiplier of 2 gives 12.5,
    // which rounds to the even 12. The score and the number shown both use this whole value, so
    // they agree.
    pointsPerInsect = static_cast<int>(std::nearbyint(PointsPerInsect / Chronos::GetRelativityMultiplier()));
    PutPond();
    GameObject& object = ground.Object().AddChild("Frog");
    object.Transform.Position = Mouth;
    object.Transform.SetScale(FrogScale);
    frog = &object.Add<FrogFigure>();
    if (isWinter) frog->PutOnHat();
    for (const Direction side : AllSides) PutInsect(side);
    fireflies = &ground.AddRising(GetPicture("frog/firefly"), Playground::Area(), FireflyOrder);
    // The base starts last, when the hunt, frog, insects and fireflies that Animate uses without a
    // check are all there.
    MiniGame::OnStart();
}

void FrogGameManager::PutPond() {
    Random& random = Loop::Current().GetRandom();
    const Vector2 size = Playground::Area().Size;
    const auto drift = [&](Sprite picture, Vector2 home, Vector2 range, int order) -> SpriteRenderer& {
        SpriteRenderer& shown = ground.AddPicture(std::move(picture), home, order);
        // The home is kept because Animate works out each position from it anew, so nothing strays
        // over time. The random phase keeps the drifters from swaying in step.
        drifters.push_back({&shown.Object(), home, range, random.Range(0.0f, 6.0f)});
        return shown;
    };
    drift(GetPicture(isWinter ? "frog/floe" : "frog/pad"), Mouth - Vector2(0, 2.3f), {0.1f, 0.08f}, PadOrder)
        .Object()
        .Transform.SetScale(1.7f);
    // Winter has no leaves, lilies or fish. The lilies stay null then, which is why ShowTimeOfDay
    // has to return before it touches them.
    if (isWinter) return LetItSnow();
    const std::array corners{Vector2(-0.36f, 0.3f), Vector2(0.37f, 0.2f), Vector2(-0.34f, -0.3f),
                             Vector2(0.36f, -0.33f)};
    // The corners are shares of the ground's size, so the leaves stay near the edges in any
    // format. There are three pictures for four leaves: the last one shows leaf-0 again.
    for (std::size_t i = 0; i < corners.size(); ++i) {
        drift(GetPicture(fmt::format("frog/leaf-{}", i % 3)), corners[i] * size, {0.35f, 0.3f}, LeafOrder);
    }
    constexpr std::array lilyPlaces{Vector2(2.3f, 5.9f), Vector2(-2.4f, -5.2f), Vector2(-3.3f, -2.2f),
                                    Vector2(3.3f, 3.1f)};
    for (std::size_t side = 0; side < lilies.size(); ++side) {
        // It starts without a picture, since ShowTimeOfDay sets the right one in every frame.
        lilies[side] = &drift({}, lilyPlaces[side], {0.12f, 0.1f}, LeafOrder + 1);
        lilies[side]->Object().Transform.SetScale(1.7f);
    }
    for (int i = 0; i < 3; ++i) {
        // The three fish swim at -0.3, -0.08 and 0.14 of the height, each up to 40% of the width
        // to either side. This wide range is also how Animate tells them from leaves.
        SpriteRenderer& fish =
            drift(GetPicture(fmt::format("frog/fish-{}", i)), {0, size.Y * (0.22f * static_cast<float>(i) - 0.3f)},
                  {size.X * 0.4f, 0.5f}, FishOrder);
        fish.Tint.A = 0.35f;
    }
}

void FrogGameManager::LetItSnow() {
    const Vector2 size = Playground::Area().Size;
    constexpr int Groups = 3;
    for (int group = 0; group < Groups; ++group) {
        GameObject& snow = ground.Object().AddChild("Snow");
        // The groups stand in the middle of three equal columns, at -1/3, 0 and 1/3 of the width.
        snow.Transform.Position = Vector2(size.X * (static_cast<float>(group) + 0.5f) / Groups - size.X / 2, -2.85f);
        snow.Transform.SetScale(1.55f);  // from above the picture to below it
        for (int layer = 0; layer < 4; ++layer) {
            // Layers alternate between left and right, 3.5 apart: -4, -0.5, 3 and 6.5 in the first
            // group. Each further group sits 1 higher, so that the columns don't form rows.
            const Vector2 place(0.9f * static_cast<float>(layer % 2 * 2 - 1),
                                3.5f * static_cast<float>(layer) - 4 + static_cast<float>(group));
            AddPicture(snow, GetPicture("frog/snow"), place, SnowOrder);
        }
        snow.Add<SnowAnimation>();
    }
}

void FrogGameManager::PutInsect(Direction side) {
    Insect& insect = ForSide(insects, side);
    // One object serves a side for the whole game. When its insect is eaten and another comes,
    // MoveInsect merely hides it and shows it again elsewhere.
    insect.Object = &ground.Object().AddChild(ForSide(SideNames, side));
    const auto put = [&](Sprite picture, float size, int order) {
        SpriteRenderer& shown = AddPicture(*insect.Object, std::move(picture), {}, order);
        shown.Size = Vector2(size, size);
        return &shown;
    };
    insect.Glow = put(GetPicture("frog/glow"), 4, InsectOrder - 1);
    insect.Glow->Tint = isWinter ? Colors::White : AppSystem::DirectionColor(side);
    insect.Glow->Object().SetActive(isNight || isWinter);
    insect.Body = put({}, 1.9f, InsectOrder);
    insect.Bubble = put(GetPicture("frog/bubble"), 2.4f, InsectOrder + 1);
    insect.Bubble->Tint.A = 0.6f;
}

void FrogGameManager::Play(const Brushing& brushing) {
    isHunting = true;
    const bool isTooFast = brushing.Speed == UIKit::BrushingSpeed::Fast;
    // This has to be read before Step, which may change it. The croak then comes once when the
    // frog gets dizzy, not in every frame of the shaking.
    const bool wasShaking = hunt->GetTongueState() == FrogHunt::TongueState::Shaking;
    const FrogHunt::Moment moment = hunt->Step(brushing.Side, isTooFast, SidesDone(), brushing.Seconds);
    if (moment.Caught) OnCaught(*moment.Caught);
    if (moment.Swallowed) OnSwallowed(*moment.Swallowed);
    if (moment.Burst) Splash(*moment.Burst);
    if (!wasShaking && hunt->GetTongueState() == FrogHunt::TongueState::Shaking) {
        SoundManager::ContinueSound(GetSound("effects/Croak"));
    }
}

void FrogGameManager::Splash(Direction side) const {
    ground.Burst(ToGround(hunt->GetInsect(side).Place), GetPicture("frog/splash"), AppSystem::DirectionColor(side), 10,
                 0.5f);
}

void FrogGameManager::OnCaught(Direction side) {
    // Points count when the tongue touches the insect, not when it is swallowed. At this moment
    // the insect's place is still out at the tip, where the points appear.
    AddScore(static_cast<float>(pointsPerInsect));
    SoundManager::ContinueSound(SoundManager::SFXType::Collect);
    ground.ShowPoints(ToGround(hunt->GetInsect(side).Place), pointsPerInsect);
    Splash(side);
}

void FrogGameManager::OnSwallowed(Direction side) {
    SoundManager::ContinueSound(GetSound("effects/Swallow"));
    frog->Swallow();
    // A swallow before the time is up brings nothing. If the ground gives no token, the time stays
    // used up and the next swallow tries again. The token starts from the insect's home, because
    // its place is at the mouth by now.
    if (untilToken > 0) return;
    if (ground.GiveToken(ToGround(ForSide(FrogHunt::Homes, side)))) untilToken = SecondsPerToken;
}

// By day the evening comes while the child brushes, and every side has a lily that opens for it.
void FrogGameManager::ShowTimeOfDay() const {
    if (!isNight) ground.SetLight(DayLight(GetProgress()));
    if (isWinter) return;
    for (const Direction side : AllSides) {
        ForSide(lilies, side)->Sprite =
            GetPicture(fmt::format("frog/{}-lily-{}", ForSide(SideNames, side), PictureFor(side)));
    }
}

void FrogGameManager::Cheer() {
    ground.Celebrate();
    SoundManager::ContinueSound(GetSound("effects/Croak"));
}

// It waits for the brush with two small hops and a look around.
void FrogGameManager::MoveFrog() {
    using State = FrogHunt::TongueState;
    using Face = FrogFigure::Face;
    const State state = HasEnded() ? State::Resting : hunt->GetTongueState();
    // The tongue stays out during the first second of rest and slides in during the next: after
    // 1.5 s it is half as long. Only the picture shrinks, the hunt keeps its tip, so the aim goes
    // on from there when brushing resumes. At the end it is in at once.
    const float waited =
        HasEnded() ? PatientSeconds : std::clamp(GetRestSeconds() - PatientSeconds, 0.0f, PatientSeconds);
    const Vector2 tongue = hunt->GetTongueTip() * (1 - waited / PatientSeconds);
    const bool isWaiting = tongue.Length() <= 0.03f;
    frog->SetFace(state == State::Shaking   ? Face::Dizzy
                  : state == State::Chewing ? Face::Chewing
                  : isWaiting               ? Face::Calm
                                            : Face::Open);
    // The tongue hangs on the frog's object, which is scaled by 1.6. Without the division it would
    // be drawn that much too long.
    frog->StretchTongueTo(ToScale(tongue) / FrogScale);

    const float hop = HasEnded() ? 1.5f * std::abs(std::sin(6 * time)) : 0.5f * ImpatientHop(GetRestSeconds());
    const float shake = state == State::Shaking ? 0.12f * std::sin(40 * time) : 0;
    frog->Object().Transform.Position = Mouth + Vector2(shake, hop);
    // During a long rest the frog looks from side to side. Otherwise it watches its target, and
    // hunt units will do, since the figure uses only their direction. Before the first target the
    // last look stays.
    if (GetRestSeconds() > PatientSeconds) {
        frog->LookAt({std::sin(1.5f * GetRestSeconds()), 0.2f});
    } else if (hunt->GetTarget() != Direction::NONE) {
        frog->LookAt(hunt->GetInsect(hunt->GetTarget()).Place);
    }
}

void FrogGameManager::Animate(float seconds) {
    time += seconds;
    untilToken -= seconds;
    ShowTimeOfDay();
    fireflies->Rate = 16 * GetFinale();
    for (const Drifter& drifter : drifters) {
        const float phase = 0.25f * time + drifter.Phase;
        const Vector2 offset = Vector2(std::sin(phase), std::sin(1.7f * phase)) * drifter.Range;
        // Height swings 1.7 times as fast as width, so the path is a winding loop instead of a
        // slanted line.
        drifter.Object->Transform.Position = drifter.Home + offset;
        // The cosine is the sine's rate of change, so its sign tells which way the fish swims, and
        // it is mirrored to match. Leaves, with ranges below 1, must not pass here, as it would
        // overwrite their scale.
        if (drifter.Range.X > 1) drifter.Object->Transform.Scale.X = std::cos(phase) > 0 ? 1 : -1;
    }
    // Step has already flown the insects in a frame with brushing, and a Wait on top would move
    // them twice. The exchange also clears the flag for the next frame.
    if (!std::exchange(isHunting, false)) hunt->Wait(seconds);
    for (const Direction side : AllSides) MoveInsect(side);
    MoveFrog();
}

void FrogGameManager::MoveInsect(Direction side) {
    const FrogHunt::Insect& rules = hunt->GetInsect(side);
    const Insect& insect = ForSide(insects, side);
    const char* name = ForSide(SideNames, side);
    insect.Object->SetActive(rules.IsShown());
    if (!rules.IsShown()) return;

    const bool isTrapped = rules.State == FrogHunt::Insect::State::OnTongue;
    const bool isHunted = hunt->GetTarget() == side && hunt->GetTongueState() == FrogHunt::TongueState::Aiming;
    const float phase = time * 3 + static_cast<float>(side);
    // The buzz is only added to the picture and the hunt knows nothing of it. On the tongue it has
    // to be zero, or the insect would tremble off the tip.
    const Vector2 buzz =
        isTrapped ? Vector2() : Vector2(std::sin(phase), std::sin(1.6f * phase)) * (isHunted ? 0.22f : 0.12f);
    insect.Object->Transform.Position = ToGround(rules.Place) + buzz;
    insect.Object->Transform.SetScale(isTrapped ? 0.7f : 1);
    insect.Bubble->Object().SetActive(!isTrapped);
    insect.Bubble->Object().Transform.Scale = {1 + 0.05f * std::sin(2 * phase), 1 + 0.05f * std::cos(2 * phase), 1};
    insect.Glow->Tint.A = 0.6f + 0.3f * std::sin(phase);
    if (isWinter) {
        insect.Body->Sprite = GetPicture(fmt::format("frog/{}-flake", name));
        insect.Body->Object().Transform.SetAngle(60 * time);
        return;
    }
    // Both terms grow with time, so the wings show 24 + 3 = 27 pictures per second. For a hunted
    // insect the first four of each eight give way to the hunted picture, which makes it flash
    // about 3.4 times a second.
    const int picture = static_cast<int>(time * 24 + phase) % 8;
    insect.Body->Sprite = GetPicture(isHunted && picture < 4 ? fmt::format("frog/{}-hunted", name)
                                                             : fmt::format("frog/{}-{}", name, picture));
    // It keeps an eye on the frog.
    insect.Body->Object().Transform.SetAngle(ToDegrees(std::atan2(-rules.Place.Y, -rules.Place.X)));
}

void AddFrogGame(AppScenes& app) {
    // Whether it is evening is settled only in Build, so the day and the night ground of this
    // season are both listed.
    const bool isWinter = AppStartHook::Current().IsChristmasAvailable();
    app.Add({.State = AppState::Game8,
             .Scene = {.Build = FrogGameManager::Build,
                       .Pictures = {"frog", GroundOf(isWinter, false), GroundOf(isWinter, true)},
                       .PictureScale = 1.7f},
             .Name = "_Minigame_Game8_Name",
             .Picture = "frog",
             .ScreenName = "FROG GAME",
             .Difficulty = DifficultyLevel::EASY,
             .Needs = Game::Need::Brush,
             .Music = "Minigame_08_BGM",
             .Tutorial = "_GameTutorial_Frog",
             .Hud = {.HasGround = false,
                     .Edge = Anchor::Bottom,
                     .BarsMiddle = 130,
                     .AlertTop = 185,
                     .Countdown = At(Anchor::Center, {0, 330}, {260, 220})}});
}

}  // namespace App
