/*
 * Shows the mix game: four glasses that fill by brushing, with a surfer on the drink brushed last.
 * MixBars holds the rules. Play feeds it the brushing and takes the score back, and its events
 * arrive here as stars, tokens and finished drinks. Animate reads the bars to set the fill, the
 * token and the surfer. OnStart has to make the bars and the glasses before Play or Animate runs,
 * since both use them without a check.
 */
#include "games/minigames/mix/MixGame_Logic.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/session/DayLight.h"
#include "app/session/ImpatientHop.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "app/shell/TestFlags.h"
#include "app/shell/WallClock.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"
#include "games/minigames/mix/TestingBar.h"

namespace App {

namespace {

constexpr float GlassHeight = 11.4f;
constexpr float BetweenGlasses = 0.3f;
constexpr float GlassEdge = 0.14f;
constexpr float FloorHeight = 1.8f;  // the sides of the mouth are shown below the glasses
constexpr float PicturesPerSecond = 9;
constexpr float JumpSeconds = 0.4f;

constexpr std::array GarnishPlaces{Vector2(-0.55f, 0.35f), Vector2(0.85f, 0.1f),
                                   Vector2(0.35f, 0.45f)};  // from the rim

constexpr int DrinkOrder = 0;
constexpr int SparkleOrder = 3;
constexpr int GarnishOrder = 5;
constexpr int SurferOrder = 10;
constexpr int GlassOrder = 20;
constexpr int StarOrder = 30;
constexpr int TokenOrder = 31;

// In spring there are eggs in place of the stars, from left to right.
constexpr std::array EggColors{Color::Rgb(0xee2460), Color::Rgb(0xf5861f), Color::Rgb(0xf37361), Color::Rgb(0xffd249)};

bool IsTestingSpeeds() {
    return AppSystem::GetSessionFlag(MixSpeedsFlag) == 1;
}

}  // namespace

void MixGame_Logic::Build(GameObject& root) {
    const bool isSpring = AppStartHook::Current().IsEasterAvailable();
    // The playground is added first, because the game keeps a reference to it.
    root.Add<MixGame_Logic>(root.Add<Playground>(isSpring ? "grounds/mix-spring" : "grounds/mix"));
}

void MixGame_Logic::OnStart() {
    isSpring = AppStartHook::Current().IsEasterAvailable();
    Random& random = Loop::Current().GetRandom();
    // The handlers are added before MiniGame::OnStart below, so that they are in place when the
    // bars start with the session.
    bars.emplace(Chronos::GetSidesTime(), random);
    bars->StarShown.Add(this, &MixGame_Logic::OnStarShown);
    bars->StarWon.Add(this, &MixGame_Logic::OnStarWon);
    bars->Done.Add(this, &MixGame_Logic::OnDone);
    bars->TokenWon.Add(this, &MixGame_Logic::OnTokenWon);
    for (const Direction side : SharedUI::BarOrder) AddGlass(side);

    const Rect area = Playground::Area();
    sparkles =
        &ground.AddRising(Shapes::Of(Shapes::Icon::Star),
                          {area.Position + Vector2(0, FloorHeight + 1), {area.Size.X, GlassHeight - 5}}, SparkleOrder);
    sparkles->Size = {0.4f, 0.8f};

    surfer = &ground.AddPicture({}, {}, SurferOrder);
    surfer->Object().Transform.SetScale(1.15f);
    if (!isSpring) surfer->Object().Add<BlinkAnimator>();
    // The surfer starts over a random glass. As jump begins at 1 it simply stands there, and
    // brushing that side first causes no jump.
    surfedSide = static_cast<Direction>(random.Range(0, SideCount));
    token = &ground.AddToken(TokenOrder);
    if (IsTestingSpeeds()) {
        // The bar works on the speeds inside bars, so a change counts during the game. For the
        // same reason bars must not be made anew while the bar exists.
        AddCanvas(Object().AddChild(), Cover::Hud)
            .Put<TestingBar>(At(Anchor::Center, {}, {900, 200}), bars->GetSpeeds());
    }
    MiniGame::OnStart();
}

void MixGame_Logic::AddGlass(Direction side) {
    const Rect area = Playground::Area();
    const int place = SharedUI::BarOf(side);
    const Vector2 size{area.Size.X / SideCount - BetweenGlasses, GlassHeight};
    // The middle of the glass: places 0 to 3 lie at 1/8, 3/8, 5/8 and 7/8 of the width.
    const float x = area.Position.X + area.Size.X * (static_cast<float>(place) + 0.5f) / SideCount;
    Glass& glass = ForSide(glasses, side);
    glass.Bottom = {x, area.Position.Y + FloorHeight};

    GameObject& drink = ground.Object().AddChild();
    drink.Transform.Position = glass.Bottom + Vector2(0, GlassEdge);
    // The drink lies within the edge of the glass: 0.14 less at both ends makes it 11.12 high.
    glass.Drink = &drink.Add<Drink>(size - Vector2(2, 2) * GlassEdge);
    glass.Drink->Tint = AppSystem::DirectionColor(side);
    drink.Get<MeshRenderer>()->OrderInLayer = DrinkOrder;

    // The border keeps the corners in shape while the middle is stretched to the size of the
    // glass.
    const Sprite picture({.Picture = GetPicture("mix/glass")->Picture, .Border = {60, 60, 60, 60}});
    SpriteRenderer& shown = ground.AddPicture(picture, glass.Bottom + Vector2(0, GlassHeight / 2), GlassOrder);
    shown.Size = size;
    shown.IsSliced = true;

    for (std::size_t i = 0; i < glass.Garnishes.size(); ++i) {
        glass.Garnishes[i] =
            &ground.AddPicture(GetPicture(fmt::format("mix/garnish-{}", i)),
                               glass.Bottom + Vector2(0, GlassHeight) + GarnishPlaces[i], GarnishOrder);
        // Hidden until ServeGarnishes finds that the side has been brushed long enough.
        glass.Garnishes[i]->Object().SetActive(false);
    }

    // It has no place yet, because OnStarShown sets it whenever a star comes.
    glass.Star = &ground.AddPicture(GetPicture(isSpring ? "mix/egg-ready" : "mix/star-ready"), {}, StarOrder);
    glass.Star->Size = Vector2(1.9f, 1.9f);
    if (isSpring) glass.Star->Tint = EggColors[place];
    glass.Star->Object().SetActive(false);
}

void MixGame_Logic::Play(const Brushing& brushing) {
    // Told before Step, so that this step already knows whether a token may be won.
    bars->AllowTokens(MiniGameNuboTokenManagement::Instance()->CanCollect());
    // Nobody drinks while the child looks for its brush.
    if (Session().IsBrushReady()) bars->Step(brushing.Side, brushing.Seconds);
    // AddScore takes only what is new. If the bars go from 100 to 103.5 it gets 3.5, and score
    // keeps 103.5 for the next call.
    AddScore(bars->GetScore() - std::exchange(score, bars->GetScore()));
    for (const Direction side : AllSides) ForSide(glasses, side).Drink->IsStirred = side == brushing.Side;
    // While nothing is brushed the surfer stays on its last glass.
    if (brushing.Side == Direction::NONE || brushing.Side == surfedSide) return;
    surfedSide = brushing.Side;
    // The jump starts where the surfer is now, which may be in mid-air, so a quick change of sides
    // doesn't make it skip.
    jumpedFrom = surfer->Object().Transform.Position.Flat();
    jump = 0;
    SoundManager::ContinueSound(GetSound("effects/Jump"));
}

// One after the other, while the side is brushed.
void MixGame_Logic::ServeGarnishes() const {
    // The sides are walked by index, so the seconds and the glasses must have the same order.
    const std::array<float, SideCount> seconds = Session().GetRecord().GetAllSeconds();
    for (std::size_t side = 0; side < glasses.size(); ++side) {
        const float share = seconds[side] / Chronos::GetSidesTime();
        for (std::size_t i = 0; i < glasses[side].Garnishes.size(); ++i) {
            GameObject& garnish = glasses[side].Garnishes[i]->Object();
            // Garnishes are due at 30, 60 and 90 percent of the side's time: after 9, 18 and 27
            // seconds if a side has 30. Those already active are passed over, so each pops up
            // once.
            if (garnish.IsActiveItself() || share < 0.3f * static_cast<float>(i + 1)) continue;
            garnish.SetActive(true);
            garnish.Transform.SetScale(0);
            Tween::Scale(garnish, 1, 0.5f).SetCurve(Curve::OutBack);
            SoundManager::ContinueSound(GetSound("effects/Bubble"));
        }
    }
}

void MixGame_Logic::Animate(float seconds) {
    time += seconds;
    ServeGarnishes();
    ground.SetLight(DayLight(0.6f * GetProgress()));
    // The fill is handed to the drinks before MoveSurfer asks for their level.
    for (const Direction side : AllSides) ForSide(glasses, side).Drink->Fill = bars->Get(side).Fill;
    // The countdown starts at 0, so the first glint is due at once and the next ones about 0.7
    // seconds apart, at a random height in each finished glass.
    if ((untilGlint -= seconds) <= 0) {
        untilGlint = 0.7f;
        for (const Glass& glass : glasses) {
            if (!glass.IsDone) continue;
            const float height = Loop::Current().GetRandom().Range(1.0f, GlassHeight - 1);
            ground.Burst(glass.Bottom + Vector2(0, height), Shapes::Of(Shapes::Icon::Star), Palette::Paper, 2, 0.35f);
        }
    }
    sparkles->Rate = 16 * GetFinale();
    MoveSurfer(seconds);
    const std::optional<Direction> side = bars->GetToken();
    token->Object().SetActive(side.has_value());
    if (!side) return;
    // Beside a star it is only a badge.
    const bool isAlone = !bars->Get(*side).HasStar;
    token->Size = isAlone ? Vector2(1.5f, 1.5f) : Vector2(0.9f, 0.9f);
    const Vector2 place = StarPlace(*side) + (isAlone ? Vector2() : Vector2(0.75f, 0.8f));
    // The sway of 0.12 is added to the fixed place and not to the last position, so the token
    // can't drift away.
    token->Object().Transform.Position = place + Vector2(0, 0.12f * std::sin(4 * time));
}

void MixGame_Logic::MoveSurfer(float seconds) {
    const Glass& glass = ForSide(glasses, surfedSide);
    // A jump takes 0.4 seconds, so a frame of 0.1 seconds covers a quarter of the way. The cap
    // ends it at exactly 1.
    jump = std::min(1.0f, jump + seconds / JumpSeconds);
    // It jumps for joy at the end.
    const float hop = 0.9f * (HasEnded() ? std::abs(std::sin(2 * Pi * time)) : ImpatientHop(GetRestSeconds()));
    const Vector2 feet = glass.Bottom + Vector2(0, glass.Drink->Level() + 1.1f + hop);
    const Vector2 way = feet - jumpedFrom;
    // The way is measured to where the feet belong now, so the landing fits even if the drink
    // rises meanwhile. The arc adds 8 * 0.5 * 0.5 = 2 at half way and nothing at either end.
    surfer->Object().Transform.Position = jump < 1 ? jumpedFrom + way * jump + Vector2(0, 8 * jump * (1 - jump)) : feet;
    surfer->Sprite = GetPicture(
        fmt::format("mix/{}-{}", isSpring ? "rabbit" : "nubo", static_cast<int>(time * PicturesPerSecond) % 8));
}

void MixGame_Logic::OnStarShown(Direction side) {
    GameObject& star = ForSide(glasses, side).Star->Object();
    // A star won a moment ago may still be flying off, and the end of that flight would switch the
    // new one off. Place, angle and scale are set again because the flight changes all three.
    Tweens::Current().KillAllOf(star);
    star.Transform.Position = StarPlace(side);
    star.Transform.SetAngle(0);
    star.Transform.SetScale(0);
    star.SetActive(true);
    Tween::Scale(star, 1, 0.3f).Done.Add(&star, [&star] {
        // The pulse waits until the star has grown, since both tweens work on the scale.
        Tween::Scale(star, 1.12f, 0.5f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    });
}

void MixGame_Logic::OnStarWon(Direction side) {
    SoundManager::ContinueSound(SoundManager::SFXType::Collect);
    GameObject& star = ForSide(glasses, side).Star->Object();
    // The endless pulse would otherwise go on and work against the shrinking.
    Tweens::Current().KillAllOf(star);
    Tween::Turn(star, 1080, 1).SetCurve(Curve::Linear);
    Tween::Move(star, StarPlace(side) + Vector2(1, 1.5f), 1);
    // Shrinking takes one second like the turn and the move, so hiding the star at its end cuts
    // neither short.
    Tween::Scale(star, 0, 1).SetCurve(Curve::InCubic).Done.Add(&star, [&star] { star.SetActive(false); });
    ground.Burst(StarPlace(side), Shapes::Of(Shapes::Icon::Star), Palette::Sun, 16, 0.6f);
    ground.ShowPoints(StarPlace(side), static_cast<int>(bars->GetPointsOfStar()));
}

// The drink is ready: it shines, and a clean tooth is its label.
void MixGame_Logic::OnDone(Direction side) {
    Glass& glass = ForSide(glasses, side);
    // From now on Animate lets this glass glint.
    glass.IsDone = true;
    Tween::Tint(*glass.Drink, Mix(AppSystem::DirectionColor(side), Colors::White, 0.35f), 0.5f);
    glass.Star->Object().SetActive(false);
    SoundManager::ContinueSound(GetSound("effects/Clean"));
    const Vector2 place = glass.Bottom + Vector2(0, GlassHeight / 3);
    // One above the glass, yet below the stars and the token.
    GameObject& tooth = ground.AddPicture(GetPicture("teeth/molar-shining"), place, GlassOrder + 1).Object();
    tooth.Transform.SetScale(0);
    Tween::Scale(tooth, 1.5f, 0.4f);
    ground.Burst(place, Shapes::Circle(), AppSystem::DirectionColor(side), 20, 0.3f);
}

void MixGame_Logic::Cheer() {
    ground.Celebrate();
    // Play stirs only the brushed side, but at the end all four drinks move.
    for (const Glass& glass : glasses) glass.Drink->IsStirred = true;
    // Logged at the end, so the row holds the speeds as the tester left them.
    if (IsTestingSpeeds()) LogSession(Services::Current().Data, Now(), bars->GetSpeeds());
}

void MixGame_Logic::OnTokenWon(Direction side) {
    ground.GiveToken(StarPlace(side));
}

void AddMixGame(AppScenes& app) {
    const bool isSpring = AppStartHook::Current().IsEasterAvailable();
    // The ground listed here has to be the one that Build asks for, so both choose it by the same
    // question.
    app.Add(
        {.State = AppState::Game2,
         .Scene = {.Build = MixGame_Logic::Build, .Pictures = {"mix", isSpring ? "grounds/mix-spring" : "grounds/mix"}},
         .Name = "_Minigame_Game2_Name",
         .Picture = "mix",
         .Tile = isSpring ? "mix-spring" : "",
         .ScreenName = "SUPER STARS",
         .Difficulty = DifficultyLevel::MEDIUM,
         .Needs = Game::Need::Brush,
         .Music = "Minigame_02_BGM",
         .Tutorial = "_GameTutorial_Bars",
         .Hud = {.HasGround = !isSpring, .Edge = Anchor::Bottom, .BarsMiddle = 130, .AlertTop = 215}});
}

}  // namespace App
