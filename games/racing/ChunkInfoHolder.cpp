/*
 * Furnishes one chunk of the track according to its side: a pit with a ramp for UP, an obstacle
 * per player for DOWN, and signs in either case. OnCreated builds all of it once; during the race
 * ShowObstacle and Call change the obstacles and signs, while GetCoinSpots works its places out
 * from the track and RaceDrive alone. The second player sees left and right swapped, so signs and
 * obstacles are made once per player, on that player's layer.
 */
#include "games/racing/ChunkInfoHolder.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "app/session/GameSessionManager.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/core/Text.h"
#include "engine/graphics/AddPicture.h"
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
    return ForSide(angles, side);
}

}  // namespace

void ChunkInfoHolder::OnCreated() {
    const Direction side = track.GetSide(chunk);
    Object().Name = std::string(EnumName(side));
    Object().Transform.Position = {track.GetBegin(chunk), 0};
    const bool isObstacle = side == Direction::DOWN;
    if (isObstacle) {
        // Must be filled before AddObstacle, which begins with the first frame.
        frames = GetFrames(fmt::format("race/{}-", LevelSettings::Of(level).Obstacle), ObstacleFrames, 2);
        for (int player = 0; player < players; ++player) AddObstacle(player);
    }
    if (side == Direction::UP) AddRamp();
    for (const float x : isObstacle ? std::vector{1.0f} : std::vector{2.0f, 15.0f}) {
        for (int player = 0; player < players; ++player) AddSign(x, player);
    }
    if (!isObstacle) AddSpectators();
}

void ChunkInfoHolder::AddSign(float x, int player) {
    SpriteRenderer& post = AddPicture(Object(), GetPicture("race/post"), {x, RoadsFarEdge + 0.9f}, -46);
    SpriteRenderer& board = AddPicture(Object(), {}, {x, SignsHeight}, -45);
    SpriteRenderer& arrow = AddPicture(Object(), GetPicture("race/arrow"), {x, SignsHeight}, -44);
    for (const SpriteRenderer* part : {&post, &board, &arrow}) {
        part->Object().Layer = PlayersLayers[static_cast<std::size_t>(player)];
    }
    signs[static_cast<std::size_t>(player)].push_back({&board, &arrow});
    // The new sign has to be in the list by now: ShowOnSign gives the blank board its picture and
    // turns the arrow.
    ShowOnSign(track.GetSide(chunk), player);
}

void ChunkInfoHolder::ShowOnSign(Direction side, int player) {
    // A chunk with LEFT shows LEFT to the first player and RIGHT to the second.
    // RaceDrive::GetWantedSide swaps them in the same way, and the two must agree.
    const Direction seen = player == 0 ? side : Mirrored(side);
    for (const Sign& sign : signs[static_cast<std::size_t>(player)]) {
        sign.Board->Sprite = GetPicture("race/sign-" + ToLower(EnumName(seen)));
        sign.Arrow->Object().Transform.SetAngle(AngleOfArrow(seen));
    }
}

void ChunkInfoHolder::Call(int player, bool isCalling) {
    float& seconds = calling[static_cast<std::size_t>(player)];
    seconds = isCalling ? seconds + FrameSeconds() : 0;
    // Bounces about every 0.63 seconds (pi / 5); at the top the sign is 0.3 higher and 1.15 times
    // as large. When the calling stops, seconds is 0 and so is the sine, which puts the sign back
    // in its place.
    const float jump = std::abs(std::sin(5 * seconds));
    for (const Sign& sign : signs[static_cast<std::size_t>(player)]) {
        for (const SpriteRenderer* part : {sign.Board, sign.Arrow}) {
            part->Object().Transform.Position.Y = SignsHeight + 0.3f * jump;
            part->Object().Transform.SetScale(1 + 0.15f * jump);
        }
    }
}

void ChunkInfoHolder::AddRamp() {
    AddPicture(Object(), GetPicture("race/gap"), {17.4f, -4.2f}, -50);
    const bool isWhale = LevelSettings::Of(level).IsUnderwater;
    SpriteRenderer& ramp = AddPicture(Object(), GetPicture(isWhale ? "race/whale" : "race/ramp"), {9.2f, -3.2f}, 2);
    ramp.Object().Transform.SetScale(1.5f);
    if (!isWhale) return;
    for (const float x : {8.6f, 9.9f}) {
        GameObject& fin = AddPicture(Object(), GetPicture("race/whale-fin"), {x, -3.7f}, 3).Object();
        fin.Transform.SetAngle(-5);
        Tween::TurnTo(fin, 5, 2).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    }
}

// In the lane on which the player's car arrives.
void ChunkInfoHolder::AddObstacle(int player) {
    // The first chunk has none before it; UP then stands for the middle of the road, the height
    // that GetLane gives for all but LEFT and RIGHT.
    const Direction before = chunk > 0 ? track.GetSide(chunk - 1) : Direction::UP;
    const float y = RaceDrive::GetLane(before, player) - CarScript::GroundBelow + 0.98f;
    SpriteRenderer& obstacle = AddPicture(Object(), frames.front(), {ObstacleDistance, y}, ObstacleOrder);
    obstacle.Object().Layer = PlayersLayers[static_cast<std::size_t>(player)];
    obstacles[static_cast<std::size_t>(player)] = &obstacle;
}

bool ChunkInfoHolder::ShowObstacle(int player, float gone) {
    SpriteRenderer* obstacle = obstacles[static_cast<std::size_t>(player)];
    // An empty sprite marks an obstacle that is cleared already, so the step for gone >= 1 happens
    // once per player. In chunks without obstacles the pointer stays null.
    if (obstacle == nullptr || !obstacle->Sprite) return false;
    if (gone >= 1) {
        obstacle->Sprite = {};
        if (chunk + 1 < track.GetCount()) ShowOnSign(track.GetSide(chunk + 1), player);
        return true;
    }
    // Half gone is frame 6 of 0 to 11.
    const int frame = std::min(static_cast<int>(gone * ObstacleFrames), ObstacleFrames - 1);
    int& shown = shownFrames[static_cast<std::size_t>(player)];
    // Stores the new frame and tests the old one in one go. The stored value starts at 0, the
    // frame AddObstacle shows, so there is no change before a twelfth is gone.
    if (std::exchange(shown, frame) == frame) return false;
    obstacle->Sprite = frames[static_cast<std::size_t>(frame)];
    // A punch that still runs would leave the scale somewhere in between for the next one to start
    // from, so it is stopped and the scale reset first.
    Tweens::Current().KillAllOf(obstacle->Object());
    obstacle->Object().Transform.SetScale(1);
    Tween::PunchScale(obstacle->Object(), {0.08f, -0.08f, 0}, 0.3f, 3);
    return true;
}

void ChunkInfoHolder::AddFan(GameObject& parent, int level, float x) {
    SpriteRenderer& fan = AddPicture(parent, {}, {x, RoadsFarEdge + 0.9f}, -42);
    fan.FlipX = Loop::Current().GetRandom().Chance(0.3f);
    SpriteSequence& waving = fan.Object().Add<SpriteSequence>();
    waving.Sprites = GetFrames(fmt::format("race-tracks/{}/guide-", RacingSettingsHolder::LevelIDList[level]), 8);
    // Each fan draws a speed of its own, so that a crowd does not wave in step.
    waving.FramesPerSecond = Loop::Current().GetRandom().Range(9.0f, 14.0f);
    waving.Play();
}

// Along the road stands what grows or lies there, and one with a flag; more and more of them come
// to see the race.
void ChunkInfoHolder::AddSpectators() {
    Random& random = Loop::Current().GetRandom();
    AddFan(Object(), level, random.Range(7.0f, 11.0f));
    const float progress = GameSessionManager::Instance()->GetProgress();
    for (const float x : {4.5f, 13.0f, 18.5f, 22.5f}) {
        const float place = x + random.Range(-0.8f, 0.8f);
        // Progress is the chance of a fan at each of the four places: at 0.25 that makes one on
        // average, besides the one above, who comes in any case.
        if (random.Chance(progress)) {
            AddFan(Object(), level, place);
            continue;
        }
        const std::string name =
            fmt::format("race-tracks/{}/thing-{}", RacingSettingsHolder::LevelIDList[level], random.Range(0, 6));
        const Vector2 beside{place, RoadsFarEdge + random.Range(1.0f, 1.5f)};
        SpriteRenderer& thing = AddPicture(Object(), GetPicture(name), beside, -55);
        thing.FlipX = random.Chance(0.5f);
    }
}

std::vector<Vector2> ChunkInfoHolder::GetCoinSpots(int player) const {
    const float begin = track.GetBegin(chunk);
    const Direction side = track.GetSide(chunk);
    std::vector<Vector2> spots;
    if (side == Direction::UP) {
        // Nine coins, from 1.6 to 4.8 seconds into the jump, on the curve that the car flies.
        // Until a fall, its x and its jump time advance at the same rate, so seconds times
        // UnitsPerSecond is where it will be.
        for (float seconds = 1.6f; seconds < 4.9f; seconds += 0.4f) {
            spots.emplace_back(begin + seconds * RaceTrack::UnitsPerSecond, RaceDrive::GetHeightInJump(seconds));
        }
    } else if (side == Direction::DOWN) {
        // Just beyond the obstacle, whose middle is at 3.8.
        spots.emplace_back(begin + 4.5f, RaceDrive::GetLane(Direction::UP, player));
    } else {
        // Eight coins, at 4, 6.5 and so on up to 21.5.
        for (float x = 4; x < 24; x += 2.5f) spots.emplace_back(begin + x, RaceDrive::GetLane(side, player));
    }
    return spots;
}

}  // namespace App
