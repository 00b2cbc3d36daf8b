#pragma once

#include "app/shell/AppState.h"
#include "engine/core/Event.h"
#include "games/racing/RaceTrack.h"

namespace App {

// How one car drives while its player brushes.
//
// Brushing the side that the road asks for drives at full speed; brushing another one crawls for
// a while, and then stops. A jump succeeds only while the player brushes up: who stops early rolls
// back, who stops late falls, and a magnet carries the car to the next chunk. The second player's
// lanes are the other way round, so that two cars seldom cover each other.
class RaceDrive final : public Tracked {
public:
    enum class Input { UP, DOWN, LEFT, RIGHT, FAST, IDLE };
    // What is to be done now. After an obstacle comes a piece of road that belongs to the next chunk:
    // before a jump that is FORWARD, brushed as UP.
    enum class Task { JUMP, OBSTACLE, LEFT, RIGHT, FORWARD };

    static constexpr float ObstacleSeconds = 5;
    static constexpr float MagnetAway = 10;  // above the car

    // The magnet holds each car at another height, so that its driver is seen.
    RaceDrive(const RaceTrack& track, int player, float magnetReach)
        : track(track), player(player), magnetReach(magnetReach) {}

    // How high a car is on a chunk that asks for that side, and so long after a jump has begun.
    static float GetLane(Direction side, int player);
    static float GetHeightInJump(float seconds);

    void Step(Input input, float seconds);
    void Stop() { speed = 0; }  // at the end of the race

    int GetChunk() const { return chunk; }
    Task GetTask() const { return task; }
    // The side that is brushed for that, as this player sees the road.
    Direction GetWantedSide() const;
    bool IsBrushingWell() const { return isBrushing; }

    // 1: as fast as it goes.
    float GetSpeed() const { return speed; }
    float GetX() const { return x; }
    float GetY() const { return y; }
    float GetAngle() const { return angle; }  // degrees, counter-clockwise
    float GetCameraY() const { return cameraY; }
    float GetMagnetHeight() const { return magnet.Now; }
    bool IsMagnetPulling() const { return isCarried; }
    // From 0 to 1.
    float GetObstacleGone() const { return obstacleSeconds / ObstacleSeconds; }

    Event<> EnteredChunk;  // the task is the new one by then
    Event<> JumpPassed;    // with or without the magnet's help
    Event<> ObstacleCleared;

private:
    // A value on its way to another one, fast at first.
    struct Glide {
        float Now;
        float Start = Now;
        float Goal = Now;
        float Time = 0;
        float Length = 0;

        void GoTo(float goal, float seconds);
        void Step(float seconds);
    };

    bool Try(Input input, float seconds);
    bool IsWrongForTooLong(float seconds) { return (wrongSeconds += seconds) > 2.5f; }
    void Stall(float seconds);
    void Recover(float seconds);
    void Advance(float seconds);
    void ShowJump();
    void Enter(int next);

    const RaceTrack& track;
    const int player;
    const float magnetReach;
    int chunk = 0;
    Task task = Task::LEFT;
    bool isBrushing = false;
    float wrongSeconds = 0;
    float obstacleSeconds = 0;

    float x = 0;
    float speed = 0;
    bool rollsBack = false;
    float y = GetLane(Direction::LEFT, player);
    float angle = 0;
    float cameraY = -1;
    Glide height{y};

    float jumpTime = 0;
    float jumpSpeed = 0;
    bool hasFallen = false;
    bool isCarried = false;
    float recoverTime = 0;
    Glide magnet{MagnetAway};
};

}  // namespace App
