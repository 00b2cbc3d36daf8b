/*
 * Turns brushing into a walk over a grid and shows that walk as a drawing. OnStart lays out the
 * grid and makes the pictures that later calls move about. Play hands the side and seconds of
 * brushing to the SketchWalk; a node reached there leads through OnNodeReached to points, a
 * lasting line and, where lines close in a field, paint and a stamp. Animate changes only what is
 * seen: the ladybird runs after the place that the walk holds, and newLine stretches from the last
 * node to it. heading and isWalking, set in Play, tell Animate what to show.
 */
#include "games/minigames/map/MapGame_Logic.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/session/SharedUI.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/Game.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/core/Loop.h"
#include "engine/core/MoveTowards.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Shapes.h"

namespace App {

namespace {

constexpr float PointsPerNode = 10;    // in a session of two minutes
constexpr float SecondsPerToken = 20;  // of walking
constexpr float GridMiddle = -1.6f;    // below time, score and sides
constexpr float LineWidth = 0.3f;
constexpr float Margin = 0.4f;  // so that a token at the edge is whole
constexpr float PicturesPerSecond = 12;
constexpr std::size_t StampCount = 8;

constexpr float LadybirdSize = 1.45f;
constexpr int VisitorCount = 3;

constexpr int RainbowOrder = -30;
constexpr int FlowerOrder = -20;
constexpr int FieldOrder = -10;
constexpr int StampOrder = -5;
constexpr int LineOrder = 0;
constexpr int NodeOrder = 5;
constexpr int LadybirdOrder = 20;
constexpr int VisitorOrder = 30;

constexpr float AngleOf(Direction side) {
    return ForSide(std::array{0.0f, 180.0f, 90.0f, -90.0f}, side);
}

}  // namespace

// The logic keeps a reference to the playground, so the playground is added first and has to live
// as long.
void MapGame_Logic::Build(GameObject& root) {
    root.Add<MapGame_Logic>(root.Add<Playground>("grounds/map"));
}

// Each node has a cell of its own, so the outermost nodes keep half a step from the margin: a
// width of 10 gives a step of 1 and nodes from -4.5 to 4.5. step and corner must be set before the
// first PlaceOf, which PutNodes already needs.
void MapGame_Logic::OnStart() {
    const float width = Playground::Area().Size.X - 2 * Margin;
    step = width / SketchWalk::GridWidth;
    corner = Vector2(-width / 2 + step / 2, GridMiddle - width / 2 + step / 2);
    // Whole points only: a multiplier of 2 gives 5 for a node.
    pointsPerNode = std::nearbyint(PointsPerNode / Chronos::GetRelativityMultiplier());
    PutNodes();
    PutGarden();

    Random& random = Loop::Current().GetRandom();
    // The upper end of the range is not drawn, so column and row lie between 0 and 9 and fit the
    // nodes array.
    walk.emplace(Node{random.Range(0, SketchWalk::GridWidth), random.Range(0, SketchWalk::GridWidth)});
    newLine = &ground.AddPicture(Shapes::Rounded(LineWidth * 50), {}, LineOrder);
    newLine->IsSliced = true;
    newLine->Object().SetActive(false);
    ladybird = &ground.AddPicture({}, PlaceOf(walk->GetPlace()), LadybirdOrder);
    ladybird->Object().Transform.SetScale(LadybirdSize);
    // Comes last, when walk, ladybird and newLine exist: Play and Animate use them without a
    // check.
    MiniGame::OnStart();
}

void MapGame_Logic::PutNodes() {
    for (int column = 0; column < SketchWalk::GridWidth; ++column) {
        for (int row = 0; row < SketchWalk::GridWidth; ++row) {
            SpriteRenderer& node =
                ground.AddPicture(GetPicture("map/node"), PlaceOf(Node{column, row}.Place()), NodeOrder);
            node.Size = Vector2(0.2f, 0.2f);
            node.Tint = Palette::Stone;
            nodes[column][row] = &node;
        }
    }
}

void MapGame_Logic::PutGarden() {
    const Rect area = Playground::Area();
    rainbow = &ground.AddPicture(GetPicture("map/rainbow"), {0, GridMiddle + 1}, RainbowOrder);
    rainbow->Size = Vector2(1, 0.6f) * area.Size.X;
    for (const Direction side : SharedUI::BarOrder) {
        // The middle of the side's bar as a share of the width: with four sides, bar 0 is at 0.125
        // and bar 1 at 0.375.
        const float x = (static_cast<float>(SharedUI::BarOf(side)) + 0.5f) / SideCount;
        SpriteRenderer& flower = ground.AddPicture({}, area.Position + Vector2(x * area.Size.X, 1.7f), FlowerOrder);
        flower.Object().Transform.SetScale(1.15f);
        ForSide(flowers, side) = &flower;
    }
    for (int i = 0; i < VisitorCount; ++i) {
        visitors.push_back({&ground.AddPicture({}, {}, VisitorOrder), 2.3f * static_cast<float>(i)});
    }
}

// In each third of the time somebody joins them, and at the end there is a rainbow.
void MapGame_Logic::MoveGarden() {
    const Rect area = Playground::Area();
    // Full strength is reached when the finale is at a third, and held from there.
    rainbow->Tint.A = std::min(1.0f, 3 * GetFinale());
    for (const Direction side : AllSides) {
        SpriteRenderer& flower = *ForSide(flowers, side);
        flower.Sprite = GetPicture(fmt::format("map/{}-flower-{}", ForSide(SideNames, side), PictureFor(side)));
        const float beat = static_cast<float>(side) + (HasEnded() ? 7 : 1.6f) * time;
        flower.Object().Transform.SetAngle((HasEnded() ? 9.0f : 2.5f) * std::sin(beat));
    }
    for (std::size_t i = 0; i < visitors.size(); ++i) {
        const Visitor& visitor = visitors[i];
        // The first visitor is there from the start. At a progress of 0.4 the product is 1.2, so
        // the second has come too, and the third waits for two thirds.
        const bool isHere = 3 * GetProgress() >= static_cast<float>(i);
        visitor.Picture->Object().SetActive(isHere);
        if (!isHere) continue;
        const float way = 0.35f * time + visitor.Phase;
        const Vector2 place{0.42f * area.Size.X * std::sin(way), -1 + 5.5f * std::sin(0.73f * way + visitor.Phase)};
        visitor.Picture->Sprite = GetPicture(fmt::format("map/visitor-{}-{}", i, static_cast<int>(14 * time) % 4));
        // The cosine is the slope of the sine that moves it sideways, so it is negative while the
        // visitor goes left.
        visitor.Picture->FlipX = std::cos(way) < 0;
        visitor.Picture->Object().Transform.Position = place + Vector2(0, 0.15f * std::sin(9 * time));
    }
}

void MapGame_Logic::Draw(SpriteRenderer& line, Vector2 from, Vector2 to) const {
    const Vector2 start = PlaceOf(from);
    const Vector2 end = PlaceOf(to);
    line.Object().Transform.Position = (start + end) / 2;
    // Lines run along one axis, so the other difference is zero and leaves just the line's width.
    // The added width also carries each end half a width beyond its node, so that lines meet in a
    // full corner.
    line.Size = Vector2(std::abs(end.X - start.X) + LineWidth, std::abs(end.Y - start.Y) + LineWidth);
}

void MapGame_Logic::Play(const Brushing& brushing) {
    using Speed = UIKit::BrushingSpeed;
    // Set before HelpOn, which reads it, and also when nothing is brushed, so that the ladybird
    // comes to rest.
    isWalking = brushing.Side != Direction::NONE && (brushing.Speed == Speed::Good || brushing.Speed == Speed::Fast);
    HelpOn(brushing.Side);
    if (!isWalking) return;
    heading = brushing.Side;
    untilToken -= brushing.Seconds;
    // When no token could be given the time stays at or below zero, and the next frame of walking
    // tries again.
    if (untilToken <= 0 && ground.GiveToken(PlaceOf(walk->GetPlace()))) untilToken = SecondsPerToken;
    // Read before Walk, which moves the last node on.
    const Node from = walk->GetLastNode();
    if (walk->Walk(brushing.Side, brushing.Seconds)) OnNodeReached(from);
}

// At the edge of the paper the child is asked for the side that leads on and was brushed least, unless all are done:
// for some points, or else it would soon stand there again.
void MapGame_Logic::HelpOn(Direction side) {
    const BrushingRecord& record = Session().GetRecord();
    // Pairs compare from the left and false is less than true, so a side that leads on wins over
    // one that does not, however little that one was brushed: (false, 12) comes before (true, 0).
    // Among equals the first in the order of the bars is taken.
    const auto rank = [this, seconds = record.GetAllSeconds()](Direction other) {
        return std::pair(!walk->LeadsOn(other), ForSide(seconds, other));
    };
    const Direction next = std::ranges::min(SharedUI::BarOrder, {}, rank);
    const bool isStuck = isWalking && !walk->LeadsOn(side) && !record.IsCompleted(next);
    // Has to be asked before ShowWay below replaces the way that is shown now.
    const bool hasFollowed = side == GetWay();  // and is shown the next way without a word
    if (isStuck) {
        wayOn = next;
        pointsOfHelp = 3;
    }
    // Help outlasts the moment at the edge: it stays until OnNodeReached has counted three nodes,
    // or until its side is completed or leads no further.
    const bool isHelped = pointsOfHelp > 0 && walk->LeadsOn(wayOn) && !record.IsCompleted(wayOn);
    ShowWay(isHelped ? wayOn : Direction::NONE, isStuck && !hasFollowed);
}

void MapGame_Logic::OnNodeReached(Node from) {
    const Node to = walk->GetLastNode();
    // Walk has just added this line, so there is a last one.
    const Color color = AppSystem::DirectionColor(walk->GetLines().back().Side);
    pointsOfHelp = std::max(0, pointsOfHelp - 1);
    AddScore(pointsPerNode);
    SoundManager::ContinueSound(SoundManager::SFXType::Pop);

    SpriteRenderer& line = ground.AddPicture(Shapes::Rounded(LineWidth * 50), {}, LineOrder);
    line.IsSliced = true;
    line.Tint = color;
    Draw(line, from.Place(), to.Place());
    SpriteRenderer& node = *nodes[to.Column][to.Row];
    node.Tint = Palette::Paper;
    node.Object().Transform.SetScale(2.6f);
    Tween::Scale(node.Object(), 1.2f, 0.5f);
    ground.Burst(PlaceOf(to.Place()), Shapes::Circle(), color, 6, 0.15f);
    PaintFields();
}

void MapGame_Logic::PaintFields() {
    const std::vector<Node> fields = walk->TakeClosedFields();
    for (const Node field : fields) {
        // A field is named by its lower left node, so half a step is added each way: field (2, 3)
        // has its middle at (2.5, 3.5).
        const Vector2 middle = PlaceOf(field.Place() + Vector2(0.5f, 0.5f));
        SpriteRenderer& paint = ground.AddPicture(Shapes::Rounded(12), middle, FieldOrder);
        paint.IsSliced = true;
        paint.Size = Vector2(step, step);
        paint.Tint = Mix(AppSystem::DirectionColor(heading), Colors::White, 0.35f);
        paint.Object().Transform.SetScale(0);
        Tween::Scale(paint.Object(), 1, 0.5f).SetCurve(Curve::OutBack);
        ground.Burst(middle, Shapes::Of(Shapes::Icon::Star), Palette::Sun, 5, 0.35f);
        // The number of stamps so far picks the picture, so the ninth stamp looks like the first
        // again.
        SpriteRenderer& stamp =
            ground.AddPicture(GetPicture(fmt::format("map/stamp-{}", stamps.size() % StampCount)), middle, StampOrder);
        stamp.Size = Vector2(0.8f, 0.8f) * step;
        stamp.Object().Transform.SetScale(0);
        Tween::Scale(stamp.Object(), 1, 0.5f).SetCurve(Curve::OutBack).SetDelay(0.3f);
        stamps.push_back(&stamp.Object());
    }
    if (!fields.empty()) SoundManager::ContinueSound(GetSound("effects/Sparkle"));
}

void MapGame_Logic::Cheer() {
    isWalking = false;
    ground.Celebrate();
    for (GameObject* stamp : stamps) Tween::PunchScale(*stamp, {0.4f, 0.4f}, 1.2f, 4);
}

void MapGame_Logic::Animate(float seconds) {
    time += seconds;
    MoveGarden();
    MoveLadybird(seconds);
    const Vector2 place = ladybird->Object().Transform.Position.Flat();
    // The reverse of PlaceOf. It uses the ladybird as it is shown and not the walk's own place, so
    // the line ends under it even while it is catching up; MoveLadybird must therefore run first.
    const Vector2 onGrid = (place - corner) / step;
    newLine->Object().SetActive((onGrid - walk->GetLastNode().Place()).Length() > 0.1f);
    newLine->Tint = AppSystem::DirectionColor(heading);
    Draw(*newLine, walk->GetLastNode().Place(), onGrid);
}

// While it waits for the brush it looks around, and turns about itself now and then.
void MapGame_Logic::MoveLadybird(float seconds) {
    GameObject& body = ladybird->Object();
    // It hurries where a turn has put it back.
    Vector2 place = body.Transform.Position.Flat();
    MoveTowards(place, PlaceOf(walk->GetPlace()), 8 * seconds);
    body.Transform.Position = place;

    const float beat = std::fmod(GetRestSeconds(), 3.0f);
    // The first turn comes after 3 seconds of rest and not after 2, since the beat is then between
    // 2 and 3. From there it turns for 0.8 seconds out of every 3.
    const bool isTurning = HasEnded() || (GetRestSeconds() > 2 && beat < 0.8f);
    const float glance = isWalking ? 0 : 12 * std::sin(2.2f * time);
    // While it turns, the goal stays 120 degrees ahead and is never reached. A quarter of a second
    // or less per frame makes that 480 degrees a second, a little more than one round in 0.8
    // seconds.
    const float goal = isTurning ? body.Transform.GetAngle() + 120 : AngleOf(heading) + glance;
    // The shorter way round: from 170 to -90 the difference is -260, which becomes 100.
    const float turn = std::remainder(goal - body.Transform.GetAngle(), 360.0f);
    body.Transform.Rotate(turn * std::min(1.0f, (isTurning ? 4 : 12) * seconds));
    body.Transform.SetScale(LadybirdSize * (1 + 0.03f * std::sin(4 * time)));

    // At rest the legs move at a fifth of the pace, 2.4 pictures a second in place of 12.
    stepsTime += isWalking || isTurning ? seconds : 0.2f * seconds;
    ladybird->Sprite = GetPicture(fmt::format("map/walk-{}", static_cast<int>(stepsTime * PicturesPerSecond) % 8));
}

void AddMapGame(AppScenes& app) {
    // Pictures names the ground that Build adds and the prefix that the GetPicture calls above
    // share.
    app.Add({.State = AppState::Game4,
             .Scene = {.Build = MapGame_Logic::Build, .Pictures = {"grounds/map", "map"}},
             .Name = "_Minigame_Game4_Name",
             .Picture = "map",
             .ScreenName = "SKETCHING SHAPES",
             .Difficulty = DifficultyLevel::EASY,
             .Needs = Game::Need::Brush,
             .Music = "Minigame_04_BGM",
             .Tutorial = "_GameTutorial_Lines",
             .Hud = {}});
}

}  // namespace App
