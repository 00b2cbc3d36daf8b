#include "games/racing/ChunkInfoHolder.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/SpriteSequence.h"
#include "engine/motion/Tween.h"
#include "games/racing/CarScript.h"
#include "games/racing/RaceDrive.h"
#include "games/racing/RacingSettingsHolder.h"

namespace App {

namespace {

constexpr float RoadsFarEdge = -2.95f;
constexpr int ObstacleFrames = 12;
constexpr int ObstacleOrder = 25;         // between the other player's car and one's own
constexpr float ObstacleDistance = 3.8f;  // between its middle and that of a car that waits

Direction Mirrored(Direction side) {
    return side == Direction::LEFT ? Direction::RIGHT : side == Direction::RIGHT ? Direction::LEFT : side;
}

float AngleOfArrow(Direction side) {  // which points left
    constexpr std::array angles{-90.0f, 90.0f, 0.0f, 180.0f};
    return angles[static_cast<std::size_t>(side)];
}

}  // namespace

void ChunkInfoHolder::OnCreated() {
    const Direction side = track.GetSide(chunk);
    Object().Name = std::string(EnumName(side));
    Object().Transform.Position = {track.GetBegin(chunk), 0};
    const bool isObstacle = side == Direction::DOWN;
    if (isObstacle) {
        frames = GetFrames(fmt::format("race/{}-", LevelSettings::Of(level).Obstacle), ObstacleFrames, 2);
        for (int player = 0; player < players; ++player) AddObstacle(player);
    }
    if (side == Direction::UP) AddRamp();
    for (const float x : isObstacle ? std::vector{1.0f} : std::vector{2.0f, 15.0f}) {
        for (int player = 0; player < players; ++player) AddSign(x, player);
    }
    if (!isObstacle) AddSpectators();
}

SpriteRenderer& ChunkInfoHolder::AddPicture(Sprite sprite, Vector2 position, int order) {
    GameObject& object = Object().AddChild();
    object.Transform.Position = position;
    SpriteRenderer& picture = object.Add<SpriteRenderer>(std::move(sprite));
    picture.OrderInLayer = order;
    return picture;
}

void ChunkInfoHolder::AddSign(float x, int player) {
    SpriteRenderer& post = AddPicture(GetPicture("race/post"), {x, RoadsFarEdge + 0.9f}, -46);
    SpriteRenderer& board = AddPicture({}, {x, RoadsFarEdge + 2.3f}, -45);
    SpriteRenderer& arrow = AddPicture(GetPicture("race/arrow"), {x, RoadsFarEdge + 2.3f}, -44);
    for (const SpriteRenderer* part : {&post, &board, &arrow}) {
        part->Object().Layer = PlayersLayers[static_cast<std::size_t>(player)];
    }
    signs[static_cast<std::size_t>(player)] = {&board, &arrow};
    ShowOnSign(track.GetSide(chunk), player);
}

void ChunkInfoHolder::ShowOnSign(Direction side, int player) {
    const Direction seen = player == 0 ? side : Mirrored(side);
    const Sign& sign = signs[static_cast<std::size_t>(player)];
    sign.Board->Sprite = GetPicture("race/sign-" + ToLower(EnumName(seen)));
    sign.Arrow->Object().Transform.SetAngle(AngleOfArrow(seen));
}

void ChunkInfoHolder::AddRamp() {
    AddPicture(GetPicture("race/gap"), {17.4f, -4.2f}, -50);
    const bool isWhale = LevelSettings::Of(level).IsUnderwater;
    SpriteRenderer& ramp = AddPicture(GetPicture(isWhale ? "race/whale" : "race/ramp"), {9.2f, -3.2f}, 2);
    ramp.Object().Transform.SetScale(1.5f);
    if (!isWhale) return;
    for (const float x : {8.6f, 9.9f}) {
        GameObject& fin = AddPicture(GetPicture("race/whale-fin"), {x, -3.7f}, 3).Object();
        fin.Transform.SetAngle(-5);
        Tween::TurnTo(fin, 5, 2).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    }
}

// In the lane on which the player's car arrives.
void ChunkInfoHolder::AddObstacle(int player) {
    const Direction before = chunk > 0 ? track.GetSide(chunk - 1) : Direction::UP;
    const float y = RaceDrive::GetLane(before, player) - CarScript::GroundBelow + 0.98f;
    SpriteRenderer& obstacle = AddPicture(frames.front(), {ObstacleDistance, y}, ObstacleOrder);
    obstacle.Object().Layer = PlayersLayers[static_cast<std::size_t>(player)];
    obstacles[static_cast<std::size_t>(player)] = &obstacle;
}

bool ChunkInfoHolder::ShowObstacle(int player, float gone) {
    SpriteRenderer* obstacle = obstacles[static_cast<std::size_t>(player)];
    if (obstacle == nullptr || !obstacle->Sprite) return false;
    if (gone >= 1) {
        obstacle->Sprite = {};
        if (chunk + 1 < track.GetCount()) ShowOnSign(track.GetSide(chunk + 1), player);
        return true;
    }
    const int frame = std::min(static_cast<int>(gone * ObstacleFrames), ObstacleFrames - 1);
    int& shown = shownFrames[static_cast<std::size_t>(player)];
    if (std::exchange(shown, frame) == frame) return false;
    obstacle->Sprite = frames[static_cast<std::size_t>(frame)];
    Tweens::Current().KillAllOf(obstacle->Object());
    obstacle->Object().Transform.SetScale(1);
    Tween::PunchScale(obstacle->Object(), {0.08f, -0.08f, 0}, 0.3f, 3);
    return true;
}

// Somebody with a flag, and what grows or lies along the road.
void ChunkInfoHolder::AddSpectators() {
    Random& random = Loop::Current().GetRandom();
    const std::string track = fmt::format("race-tracks/{}/", RacingSettingsHolder::LevelIDList[level]);
    SpriteRenderer& guide =
        AddPicture(GetPicture(track + "guide-0"), {random.Range(7.0f, 11.0f), RoadsFarEdge + 0.9f}, -42);
    SpriteSequence& waving = guide.Object().Add<SpriteSequence>();
    waving.Sprites = GetFrames(track + "guide-", 8);
    for (const float x : {4.5f, 13.0f, 18.5f, 22.5f}) {
        SpriteRenderer& thing =
            AddPicture(GetPicture(fmt::format("{}thing-{}", track, random.Range(0, 6))),
                       {x + random.Range(-0.8f, 0.8f), RoadsFarEdge + random.Range(1.0f, 1.5f)}, -55);
        thing.FlipX = random.Chance(0.5f);
    }
}

std::vector<Vector2> ChunkInfoHolder::GetCoinSpots(int player) const {
    const float begin = track.GetBegin(chunk);
    const Direction side = track.GetSide(chunk);
    std::vector<Vector2> spots;
    if (side == Direction::UP) {
        for (float seconds = 1.6f; seconds < 4.9f; seconds += 0.4f) {
            spots.emplace_back(begin + seconds * RaceTrack::UnitsPerSecond, RaceDrive::GetHeightInJump(seconds));
        }
    } else if (side == Direction::DOWN) {
        spots.emplace_back(begin + 4.5f, RaceDrive::GetLane(Direction::UP, player));
    } else {
        for (float x = 4; x < 24; x += 2.5f) spots.emplace_back(begin + x, RaceDrive::GetLane(side, player));
    }
    return spots;
}

}  // namespace App
