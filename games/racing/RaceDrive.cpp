/*
 * Moves one car along the track by the rules of the race, without drawing it. Each Step first
 * settles the speed, through Try for a player who brushes, Stall for one who is idle or wrong, or
 * Recover after a failed jump; then Advance moves x, enters the next chunk and works out the
 * height. The chunk's side sets the task, and the task decides which input is wanted. In a jump
 * the height, angle and camera follow fixed curves over jumpTime; otherwise the height glides.
 */
#include "games/racing/RaceDrive.h"

#include <algorithm>
#include <utility>

namespace App {

namespace {

constexpr float JumpLength = 5.4f;  // seconds
constexpr float RoadHeight = -3.1f;
constexpr float CarriedHeight = 0;

// The lanes: the nearer one is for LEFT.
constexpr float NearLane = -3.7f;
constexpr float FarLane = -2.8f;

float EaseOut(float t) {
    return 1 - (1 - t) * (1 - t);
}

// Goes from one value to the next between two moments.
struct Move {
    float Begin;
    float Length;
    float Goal;
    float (*Ease)(float);
};

float Linear(float t) {
    return t;
}
float InCubic(float t) {
    return t * t * t;
}

// A finished move leaves the value on its goal, where the next one starts; between moves it rests.
// The moves must be sorted by Begin, since the first that has not begun ends the loop. JumpHeights
// at 3 seconds: two moves are done, the third begins at 3.9, so the result is 2.75.
template <std::size_t Count>
float Follow(const Move (&moves)[Count], float start, float time) {
    float value = start;
    for (const Move& move : moves) {
        if (time <= move.Begin) break;
        value += (move.Goal - value) * move.Ease(std::min(1.0f, (time - move.Begin) / move.Length));
    }
    return value;
}

// The first second brings the car to the road from whatever height it had. The last move ends at
// 3.9 + 1.5 = 5.4, which is JumpLength; if it ended later, the jump would stop above the road.
constexpr Move JumpHeights[] = {
    {0, 1, RoadHeight, EaseOut}, {1, 1.7f, 2.75f, InCubic}, {3.9f, 1.5f, RoadHeight, EaseOut}};
constexpr Move JumpAngles[] = {{1, 1.7f, 60, Linear}, {2.7f, 1.2f, -30, EaseOut}, {4.5f, 0.5f, 0, EaseOut}};
constexpr Move JumpCamera[] = {{1, 1.7f, 1.5f, InCubic}, {4, 1, -1, InCubic}};

}  // namespace

void RaceDrive::Glide::GoTo(float goal, float seconds) {
    // Advance asks for the same lane frame after frame; without this line the glide would start
    // afresh each time.
    if (goal == Goal) return;
    *this = {.Now = Now, .Start = Now, .Goal = goal, .Time = 0, .Length = seconds};
}

void RaceDrive::Glide::Step(float seconds) {
    if (Now == Goal) return;
    Time += seconds;
    Now = Time >= Length ? Goal : Start + (Goal - Start) * EaseOut(Time / Length);
}

float RaceDrive::GetLane(Direction side, int player) {
    if (side != Direction::LEFT && side != Direction::RIGHT) return RoadHeight;
    // LEFT is -3.7 for the first player and -2.8 for the second.
    return (side == Direction::LEFT) == (player == 0) ? NearLane : FarLane;
}

float RaceDrive::GetHeightInJump(float seconds) {
    return Follow(JumpHeights, RoadHeight, seconds);
}

Direction RaceDrive::GetWantedSide() const {
    const bool isMirrored = player == 1;
    switch (task) {
        case Task::OBSTACLE:
            return Direction::DOWN;
        case Task::LEFT:
            return isMirrored ? Direction::RIGHT : Direction::LEFT;
        case Task::RIGHT:
            return isMirrored ? Direction::LEFT : Direction::RIGHT;
        default:
            return Direction::UP;
    }
}

void RaceDrive::Step(Input input, float seconds) {
    if (hasFallen) {
        isBrushing = false;
        // The fall first runs to the end of its curve in Advance. Input counts for nothing until
        // Enter clears hasFallen.
        if (jumpTime >= JumpLength) Recover(seconds);
    } else {
        isBrushing = input != Input::IDLE && Try(input, seconds);
        if (!isBrushing) Stall(seconds);
    }
    Advance(seconds);
}

// False when the car does not move on by that.
bool RaceDrive::Try(Input input, float seconds) {
    // Compares the bare numbers of two enums, so a side must have the same number in Input as in
    // Direction.
    const bool isRight = static_cast<int>(input) == static_cast<int>(GetWantedSide());
    rollsBack = false;
    switch (task) {
        case Task::JUMP:
            speed = jumpSpeed = isRight ? 1 : 0.5f;
            return isRight || !IsWrongForTooLong(seconds);
        case Task::OBSTACLE:
            if (!isRight) return false;
            speed = 0;
            obstacleSeconds += seconds;
            if (obstacleSeconds < ObstacleSeconds) return true;
            obstacleSeconds = ObstacleSeconds;
            // Takes on the next chunk's side while still in this one, so the player can already
            // brush for it; Enter sets the task again at the border.
            switch (chunk + 1 < track.GetCount() ? track.GetSide(chunk + 1) : Direction::UP) {
                case Direction::LEFT:
                    task = Task::LEFT;
                    break;
                case Direction::RIGHT:
                    task = Task::RIGHT;
                    break;
                default:
                    task = Task::FORWARD;
            }
            ObstacleCleared.Raise();
            return true;
        default:
            if (isRight) {
                speed = 1;
                wrongSeconds = 0;
                return true;
            }
            if (IsWrongForTooLong(seconds)) return false;
            speed = 0.5f;
            return true;
    }
}

void RaceDrive::Stall(float seconds) {
    if (speed == 0) return;
    if (task == Task::OBSTACLE) {
        speed = 0;
        return;
    }
    if (task != Task::JUMP) {
        // With frames of 0.1 seconds, 1 becomes 0.8 and then 0.64. Such shrinking only creeps
        // towards 0, so the next line makes it a real stop.
        speed -= speed * std::min(1.0f, 2 * seconds);
        if (speed < 0.01f) speed = 0;
        return;
    }
    // Of the 5.4 seconds, a car that stalls before 1.08 stands still, one before 2.7 rolls back
    // until it gets there, and a later one falls. The fall keeps jumpSpeed at 1 so that the curve
    // runs out.
    const float share = jumpTime / JumpLength;
    if (share < 0.2f) {
        speed = jumpSpeed = 0;
        rollsBack = false;
    } else if (share < 0.5f) {
        speed = jumpSpeed = 1;
        rollsBack = true;
    } else {
        hasFallen = true;
        rollsBack = false;
        jumpSpeed = 1;
        speed = share < 0.6f ? 0.4f : 0;
        recoverTime = 0;
    }
}

// The magnet comes down, takes the car, and carries it on whatever the player does.
void RaceDrive::Recover(float seconds) {
    speed = isCarried ? 1 : 0;
    if (recoverTime == 0) {
        height = {.Now = y};
        magnet.GoTo(magnetReach, 1);
    }
    recoverTime += seconds;
    // The exchange is reached only after the magnet's first second. It lets a single call through
    // to start the lift, and from the next frame on the car moves at full speed.
    if (recoverTime < 1 || std::exchange(isCarried, true)) return;
    height.GoTo(CarriedHeight, 1);
}

void RaceDrive::Advance(float seconds) {
    x += RaceTrack::UnitsPerSecond * speed * (rollsBack ? -seconds : seconds);
    magnet.Step(seconds);
    const int next = chunk + 1;
    if (next < track.GetCount() && x >= track.GetBegin(next)) Enter(next);

    // A jump that is still under way goes on after the next chunk has changed the task.
    const bool isJumping = task == Task::JUMP || jumpTime > 0;
    if (isJumping && jumpTime < JumpLength) {
        jumpTime = std::clamp(jumpTime + jumpSpeed * (rollsBack ? -seconds : seconds), 0.0f, JumpLength);
        ShowJump();
        return;
    }
    // After a fall the height belongs to the magnet, so no lane may set another goal.
    if (!hasFallen) {
        if (task != Task::JUMP) jumpTime = 0;  // ready for the next one
        if (task == Task::LEFT) height.GoTo(GetLane(Direction::LEFT, player), 1);
        if (task == Task::RIGHT) height.GoTo(GetLane(Direction::RIGHT, player), 1);
    }
    height.Step(seconds);
    y = height.Now;
}

void RaceDrive::ShowJump() {
    y = Follow(JumpHeights, height.Now, jumpTime);
    angle = Follow(JumpAngles, 0, jumpTime);
    cameraY = Follow(JumpCamera, -1, jumpTime);
    // The glide stood still during the jump and has to take over the height here, or the car would
    // snap back to the one it started from.
    if (jumpTime >= JumpLength) height = {.Now = y};
}

void RaceDrive::Enter(int next) {
    const bool wasJump = task == Task::JUMP;
    chunk = next;
    obstacleSeconds = 0;
    switch (track.GetSide(chunk)) {
        case Direction::UP:
            task = Task::JUMP;
            break;
        case Direction::DOWN:
            task = Task::OBSTACLE;
            break;
        case Direction::LEFT:
            task = Task::LEFT;
            break;
        default:
            task = Task::RIGHT;
    }
    if (task == Task::JUMP) jumpTime = 0;
    // The border ends the carrying: the car sinks to the road and the magnet leaves. For LEFT or
    // RIGHT, Advance replaces that goal with the lane in the same frame.
    if (std::exchange(hasFallen, false)) {
        isCarried = false;
        jumpTime = 0;
        height.GoTo(RoadHeight, 1);
        magnet.GoTo(MagnetAway, 1.5f);
    }
    // Raised after a fallen jump too. Chunk and task are already the new ones when the handlers
    // run.
    if (wasJump) JumpPassed.Raise();
    EnteredChunk.Raise();
}

}  // namespace App
