#pragma once

#include "engine/core/Event.h"

namespace App {

// Rewards driving well: its meter fills while the car drives at full speed, and empties during the
// boost that follows.
class RaceBooster final : public Engine::Tracked {
public:
    void Step(bool isAtFullSpeed, float seconds);

    float GetMeter() const { return meter; }  // from 0 to 1
    bool IsActive() const { return isActive; }
    Engine::Event<> Began;
    Engine::Event<> Ended;

private:
    static constexpr int ChargeSeconds = 20;
    static constexpr int ActiveSeconds = 5;

    void FinishSecond();

    bool isActive = false;
    bool isCounting = false;  // a second that has begun goes on, however slow the car is
    int count = 0;
    float second = 0;
    float start = 0;
    float meter = 0;
};

}  // namespace App
