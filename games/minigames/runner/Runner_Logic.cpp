/*
 * Turns brushing into a run along four lanes over water. Play picks the lane from the brushed side
 * and moves the runner's place, counted in rows, by the speed of the brush and the ground under
 * it; score, help and token follow from that step. Animate then lays new rows at the top and puts
 * the pictures where the place says they belong. The runner itself stays at one height while the
 * track comes down. The track keeps all rows, but the planks are a ring of pictures for the newest
 * ones, so whatever touches a plank finds it by the row's index modulo the size of the ring.
 */
#include "games/minigames/runner/Runner_Logic.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

#include "app/session/DayLight.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"

namespace App {

namespace {

constexpr float RowsPerSecond = 0.71f;  // at a walk; who runs is twice as fast
constexpr float PointsPerSecond = 10;   // likewise, in a session of two minutes
constexpr float ChangeSeconds = 0.5f;   // from one lane to the next
constexpr float SecondsPerToken = 20;
constexpr int RowsToToken = 4;  // without a gap, so that the child can reach it
constexpr float PatientSeconds = 1.5f;
constexpr int RowsPerCheer = 10;
constexpr float RunnerY = -5.4f;     // of the feet
constexpr float BodyHeight = 1.05f;  // of its middle, above them
constexpr float PicturesPerSecond = 14;

constexpr Color Grey{0.74f, 0.76f, 0.82f, 1};
constexpr std::array Signs{"icons/side-left", "icons/side-up", "icons/side-down", "icons/side-right"};
constexpr int SignDistance = 5;  // rows

constexpr float WaterSize = 4;  // of one picture, in units

constexpr int WaterOrder = -90;
constexpr int FloorOrder = 0;
constexpr int LightOrder = 3;
constexpr int ThingOrder = 4;
constexpr int TokenOrder = 20;
constexpr int RunnerOrder = 30;

}  // namespace

void Runner_Logic::Build(GameObject& root) {
    root.Add<Runner_Logic>(root.Add<Playground>(""));
}

void Runner_Logic::OnStart() {
    area = Playground::Area();
    tileSize = area.Size.X / SideCount;
    // A walk covers 0.71 rows a second, and 10 / 0.71 is about 14.1 points a row. With a
    // multiplier of 1, walking thus earns 10 points a second and running 20.
    pointsPerRow = PointsPerSecond / RowsPerSecond / Chronos::GetRelativityMultiplier();
    // PutPlanks lays the first rows at once, so the track, the area and the tile size have to be
    // there before it.
    track.emplace(Loop::Current().GetRandom());
    PutWater();
    PutPlanks();
    lights = &ground.AddRising(GetPicture("frog/firefly"), area, LightOrder);

    runner = &ground.Object().AddChild("Runner");
    lane = Loop::Current().GetRandom().Range(0, SideCount);
    runner->Transform.Position = {LaneX(lane), RunnerY};
    runner->Transform.SetScale(1.2f);
    // The body gets its picture from Animate, which chooses one anew each time.
    body = &AddPicture(*runner, {}, {0, BodyHeight}, RunnerOrder);
    buoy = &AddPicture(*runner, GetPicture("runner/thing-0"), {0, 0.55f}, RunnerOrder + 1);
    buoy->Size = Vector2(1.7f, 1.1f);
    token = &ground.AddToken(TokenOrder);
    MiniGame::OnStart();
}

// Upright pictures are drawn several times faster than a mesh with a repeated one.
void Runner_Logic::PutWater() {
    water = &ground.Object().AddChild("Water");
    // Slightly larger than the grid, so that neighbours overlap and no seam shows between them.
    const Vector2 size{WaterSize + 0.02f, WaterSize + 0.02f};
    for (float x = -1.5f; x < 2; ++x) {
        // Animate lowers the water by up to one picture, so the rows reach that much above the
        // area. For a height of 20, y runs from 0.5 to 5.5 and the water ends at 24.
        for (float y = 0.5f; (y - 1.5f) * WaterSize < area.Size.Y; ++y) {
            const Vector2 place = Vector2(x, y) * WaterSize;
            waves.push_back(&AddPicture(*water, GetPicture("runner/water"), place, WaterOrder));
            waves.back()->Size = size;
        }
    }
}

void Runner_Logic::PutPlanks() {
    // Two rows more than fill the height: a plank is used again only when its old row has left the
    // screen at the bottom.
    const auto rows = static_cast<std::size_t>(std::ceil(area.Size.Y / tileSize)) + 2;
    for (PlankRow& row : (planks = std::vector<PlankRow>(rows))) {
        for (Plank& plank : row) {
            plank = {&ground.AddPicture(GetPicture("runner/floor"), {}, FloorOrder),
                     &ground.AddPicture(GetPicture("runner/edge"), {}, FloorOrder + 1),
                     &ground.AddPicture({}, {}, ThingOrder),
                     &ground.AddPicture(GetPicture("runner/lanterns"), {}, FloorOrder + 2)};
            plank.Floor->Size = Vector2(tileSize, tileSize);
            plank.Edge->Size = Vector2(tileSize, tileSize * 0.28f);
            plank.Lanterns->Size = Vector2(tileSize, tileSize * 0.46f);
        }
    }
    // The track begins below the screen.
    place = std::ceil((RunnerY - area.Position.Y) / tileSize);
    while (track->RowCount() < static_cast<int>(rows)) LayRow();
}

float Runner_Logic::LaneX(int index) const {
    return area.Position.X + (static_cast<float>(index) + 0.5f) * tileSize;
}

float Runner_Logic::RowY(float row) const {
    // The row that equals place is at the runner's feet; later rows are higher up and sink as
    // place grows.
    return RunnerY + (row - place) * tileSize;
}

void Runner_Logic::LayRow() {
    std::array<bool, SideCount> isDone{};
    for (int i = 0; i < SideCount; ++i) isDone[i] = Session().GetRecord().IsCompleted(SharedUI::BarOrder[i]);
    // Taken before the row is laid, so it is the index of the new one.
    const int index = track->RowCount();
    const RunnerTrack::Row& row = track->LayRow(isDone);
    Random& random = Loop::Current().GetRandom();
    for (int i = 0; i < SideCount; ++i) {
        const RunnerTrack::Tile& tile = row[i];
        // The new row takes over the planks of the oldest one: in a ring of 10, row 13 uses the
        // entry of row 3. All that the old row has set must therefore be set again here.
        Plank& plank = planks[static_cast<std::size_t>(index) % planks.size()][i];
        plank.IsGrey = tile.IsGrey;
        plank.Floor->Object().SetActive(!tile.IsGap);
        plank.Edge->Object().SetActive(tile.BeginsGap);
        plank.Lanterns->Object().SetActive(tile.BeginsGap);
        // One gap in six is only water; and now and then a lane says whose it is. Some animals come later.
        const int thing = random.Range(0, 6);
        // Two kinds at first, three from a quarter of the game, four from half and five from three
        // quarters. With two, the draws 0 to 4 give thing-1 and thing-2 in turn.
        const int kinds = 2 + static_cast<int>(std::min(3.0f, 4 * GetProgress()));
        // Lane 0 has its sign in rows 0, 5, 10 and lane 3 in rows 3, 8, 13; rows 4, 9, 14 have
        // none.
        const bool hasSign = !tile.IsGap && !tile.IsGrey && index % SignDistance == i;
        plank.Thing->Object().SetActive(hasSign || (tile.BeginsGap && thing < 5));
        plank.Thing->Sprite =
            hasSign ? GetPicture(Signs[i]) : GetPicture(fmt::format("runner/thing-{}", 1 + thing % kinds));
        plank.Thing->Tint.A = hasSign ? 0.75f : 1;
    }
}

void Runner_Logic::Play(const Brushing& brushing) {
    const bool isBrushing = brushing.Side != Direction::NONE;
    sinceChange += isBrushing ? brushing.Seconds : 0;
    // Only time spent brushing counts towards the next change, so a side that flickers between two
    // readings does not make the runner jump to and fro.
    if (isBrushing && SharedUI::BarOf(brushing.Side) != lane && sinceChange > ChangeSeconds) {
        ChangeLane(SharedUI::BarOf(brushing.Side));
    }

    const auto isDone = [](Direction side) { return Session().GetRecord().IsCompleted(side); };
    const std::ptrdiff_t done = std::ranges::count_if(SharedUI::BarOrder, isDone);
    // True only when the number of done sides has grown since the last call. It comes before the
    // speed is looked up, so that a gap closed now no longer stops the runner in this step.
    if (std::exchange(sidesDone, done) < done) BuildBridges();

    using Speed = UIKit::BrushingSpeed;
    const bool isFast = brushing.Speed == Speed::Good || brushing.Speed == Speed::Fast;
    gait = !isBrushing || brushing.Speed == Speed::None ? Gait::Stand : isFast ? Gait::Run : Gait::Walk;
    const float factor = track->GetSpeedFactor(lane, place);
    // The gait counts as 0, 1 or 2. Running on free ground makes 1.42 rows a second, on grey
    // ground a quarter of that, and before a gap none, whatever the brush does.
    const float rows = RowsPerSecond * static_cast<float>(gait) * factor * brushing.Seconds;
    const int rowsBefore = static_cast<int>(place);
    place += rows;
    AddScore(rows * pointsPerRow);
    // This comes before PointAtToken, which calls for the token only while no way is shown.
    HelpAround(factor == 0);
    ScrollToken(rows);
    PointAtToken();
    untilToken -= brushing.Seconds;

    // Cheers when a multiple of ten rows is passed: from 19 to 20 the quotient goes from 1 to 2,
    // from 20 to 21 it stays.
    if (static_cast<int>(place) / RowsPerCheer == rowsBefore / RowsPerCheer) return;
    SoundManager::ContinueSound(GetSound("effects/Sparkle"));
    ground.Burst(runner->Transform.Position.Flat() + Vector2(0, 1), Shapes::Of(Shapes::Icon::Star), Palette::Sun, 14,
                 0.5f);
}

// A side that is done opens every way in sight.
void Runner_Logic::BuildBridges() {
    for (int row = track->RowCount() - static_cast<int>(planks.size()); row < track->RowCount(); ++row) {
        for (int i = 0; i < SideCount; ++i) {
            if (!track->IsWater(i, static_cast<float>(row))) continue;
            const Plank& plank = planks[static_cast<std::size_t>(row) % planks.size()][i];
            plank.Floor->Object().SetActive(true);
            for (const SpriteRenderer* part : {plank.Edge, plank.Thing, plank.Lanterns})
                part->Object().SetActive(false);
        }
    }
    // Has to come last: the loop above finds the planks to change by the gaps that this erases.
    track->CloseGaps();
}

void Runner_Logic::ChangeLane(int next) {
    // The lane counts at once for speed and gaps; only the picture takes a quarter of a second to
    // get there.
    lane = next;
    sinceChange = 0;
    SoundManager::ContinueSound(GetSound("effects/Jump"));
    Tweens::Current().KillAllOf(*runner);
    Tween::MoveX(*runner, LaneX(lane), 0.25f);
    Tweens::Current().KillAllOf(body->Object());
    // A jump that was cut short may have left the body in the air, and the next one would start
    // from there.
    body->Object().Transform.Position.Y = BodyHeight;
    Tween::PunchPosition(body->Object(), {0, 0.9f}, 0.35f, 1);
}

// Before a gap the child is asked for a side that leads around it, until its own lane is free again.
void Runner_Logic::HelpAround(bool isNowBlocked) {
    // The exchange gives the old state, so the sound comes once on arriving at a gap and not for
    // as long as the runner stands there.
    if (!std::exchange(isBlocked, isNowBlocked) && isBlocked) SoundManager::ContinueSound(SoundManager::SFXType::Hit);
    if (isBlocked) closedLane = lane;
    // The closed lane is remembered after the runner has left it. With a gap in rows 20 to 22 the
    // help begins at about 19.2 and ends at 22.8, when the reach behind the runner is past the gap
    // too.
    if (closedLane && track->GetSpeedFactor(*closedLane, place) != 0) closedLane.reset();
    const auto isOpen = [this](Direction side) {
        // Both checks are needed: the record knows at once that a side is done, but rows that were
        // laid before stay without grey.
        return !Session().GetRecord().IsCompleted(side) && track->GetSpeedFactor(SharedUI::BarOf(side), place) == 1;
    };
    Direction next = Direction::NONE;
    if (closedLane) {
        const Direction here = SharedUI::BarOrder[static_cast<std::size_t>(lane)];
        // The leftmost lane comes last: its side's time is for the tokens.
        const auto lanes = SharedUI::BarOrder | std::views::reverse;
        const auto found = std::ranges::find_if(lanes, isOpen);
        // Who is on an open lane already is asked to stay there, rather than sent on to another.
        if (found != lanes.end()) next = isOpen(here) ? here : *found;
    }
    ShowWay(next, isBlocked);
}

// There is one at a time, always on the leftmost lane; one that is missed is gone for this game.
void Runner_Logic::ScrollToken(float rows) {
    GameObject& object = token->Object();
    if (!object.IsActive()) return;
    // The same distance by which RowY lowers the track, so the token stays on its row.
    object.Transform.Position.Y -= rows * tileSize;
    const Vector2 way = object.Transform.Position.Flat() - runner->Transform.Position.Flat() - Vector2(0, 1);
    // Measured from a point one unit above the feet. A token that is not taken stays active as it
    // sinks, and Animate lays no other while it does.
    if (way.Length() > 1.2f || !ground.GiveToken(object.Transform.Position.Flat())) return;
    object.SetActive(false);
    untilToken = SecondsPerToken;
}

// Its side shows itself while nothing else is asked for; nobody has to follow.
void Runner_Logic::PointAtToken() const {
    constexpr Direction side = SharedUI::BarOrder.front();
    const float distance = (token->Object().Transform.Position.Y - RunnerY) / tileSize;
    // The distance is in rows and no longer positive once the token is passed. One on row 26 seen
    // from place 22 is 4 away, and the left lane must be free over all of that.
    const bool isInReach = token->Object().IsActive() && distance > 0 && track->IsOpen(0, place, place + distance);
    const bool isCalling = isInReach && GetWay() == Direction::NONE && !Session().GetRecord().IsCompleted(side);
    // Without a call the current way is passed on, so that this does not wipe out what HelpAround
    // shows.
    SharedUI::Instance()->AnimateBrushAreaDirection(isCalling ? side : GetWay(), 0);
}

void Runner_Logic::MovePlanks() {
    // The lanterns are dark for the first half, at 0.75 after three quarters, and fully lit from
    // five sixths on.
    const float evening = std::clamp(3 * GetProgress() - 1.5f, 0.0f, 1.0f);
    const Color light = DayLight(0.8f * GetProgress());
    for (SpriteRenderer* wave : waves) wave->Tint = light;
    for (int row = track->RowCount() - static_cast<int>(planks.size()); row < track->RowCount(); ++row) {
        const float y = RowY(static_cast<float>(row));
        const PlankRow& shown = planks[static_cast<std::size_t>(row) % planks.size()];
        for (int i = 0; i < SideCount; ++i) {
            const Plank& plank = shown[i];
            // A point on the screen, which hides the member of the same name within this loop.
            const Vector2 place{LaneX(i), y};
            // What floats in a gap sways, out of step with its neighbours; signs stand on solid
            // planks and keep still.
            const float rocking = track->IsWater(i, static_cast<float>(row)) ? std::sin(2 * time + place.X + y) : 0;
            plank.Floor->Object().Transform.Position = place;
            plank.Floor->Tint = plank.IsGrey ? light * Grey : light;
            plank.Edge->Object().Transform.Position = place - Vector2(0, 0.5f * tileSize);
            plank.Lanterns->Object().Transform.Position = place - Vector2(0, 0.56f * tileSize);
            plank.Lanterns->Tint.A = evening * (0.85f + 0.15f * std::sin(5 * time + place.X));
            plank.Thing->Object().Transform.Position = place + Vector2(0, 0.15f * rocking);
            plank.Thing->Object().Transform.SetAngle(6 * rocking);
        }
    }
}

void Runner_Logic::Animate(float seconds) {
    time += seconds;
    // A loop, since one long step may need several rows. They are laid up to a tile above the
    // upper edge, so that they come into view complete.
    while (RowY(static_cast<float>(track->RowCount())) < area.End().Y + tileSize) {
        LayRow();
        const bool isDue = untilToken <= 1 && !token->Object().IsActive();
        if (!isDue || !MiniGameNuboTokenManagement::Instance()->CanCollect()) continue;
        const auto last = static_cast<float>(track->RowCount() - 1);
        // With the last row at 30, rows 26 to 30 of the left lane must be free. If they are not,
        // the token remains due and the next row is tried.
        if (!track->IsOpen(0, last - RowsToToken, last)) continue;
        token->Object().Transform.Position = {LaneX(0), RowY(last)};
        token->Object().SetActive(true);
    }
    // Comes after the laying, as new rows use planks that still lie at the bottom.
    MovePlanks();
    lights->Rate = 16 * GetFinale();
    const float flow = place * tileSize + 0.16f * time;
    // The pattern repeats after one picture, so the jump back from 4 to 0 cannot be seen: a flow
    // of 9.3 lowers the water by 1.3.
    water->Transform.Position = {0, area.Position.Y - std::fmod(flow, WaterSize)};

    const float picture = time * PicturesPerSecond * (GetMove() == "wait" ? 0.6f : 1);
    body->Sprite = GetPicture(fmt::format("runner/{}-{}", GetMove(), static_cast<int>(picture) % 8));
    // At the edge of a gap it is hard to stand still.
    body->Object().Transform.SetAngle(isBlocked && GetRestSeconds() == 0 ? 9 * std::sin(9 * time) : 0);
    // Who has jumped into the water swims.
    buoy->Object().SetActive(track->IsWater(lane, place));
}

// Who has to wait for the brush turns around to the child and waves.
std::string_view Runner_Logic::GetMove() const {
    if (HasEnded()) return "cheer";
    if (GetRestSeconds() > PatientSeconds) return "wait";
    // Before a gap the runner stands even if the brush is fast. Otherwise the gait is the index,
    // so the names must keep its order.
    return isBlocked ? "stand" : std::array{"stand", "walk", "run"}[static_cast<std::size_t>(gait)];
}

void Runner_Logic::Cheer() {
    ground.Celebrate();
    // Otherwise Animate could go on swaying the body as if at the edge of a gap.
    isBlocked = false;
    Tween::PunchPosition(body->Object(), {0, 1.4f}, 1.3f, 3);
}

void AddRunnerGame(AppScenes& app) {
    app.Add({.State = AppState::Game3,
             .Scene = {.Build = Runner_Logic::Build, .Pictures = {"runner", "frog/firefly"}, .PictureScale = 1.2f},
             .Name = "_Minigame_Game3_Name",
             .Picture = "runner",
             .ScreenName = "RUNNING ROUTES",
             .Difficulty = DifficultyLevel::MEDIUM,
             .Age = 6,
             .Needs = Game::Need::Brush,
             .Music = "Minigame_03_BGM",
             .Tutorial = "_GameTutorial_Runner",
             .Hud = {.AlertTop = 1680}});
}

}  // namespace App
