#pragma once

#include <array>
#include <optional>

#include "app/session/AlertLine.h"

namespace App {

// What brushing brings in the air: seconds for each side, and with them up to two boosts a side and
// words of praise.
//
// Ten seconds on a side earn the first boost, 21 the second one; in a longer round everything takes
// so much longer. A boost that is earned while another runs adds its time.
class Sky_LogicSystem {
public:
    // What has happened in a frame.
    struct News {
        int Boosts = 0;                            // that are new
        Direction SideComplete = Direction::NONE;  // has been brushed for its share of the time
        std::optional<AlertLine> Says = {};
    };

    Sky_LogicSystem() = default;
    Sky_LogicSystem(float sidesTime, float relativity) : sidesTime(sidesTime), relativity(relativity) {}

    // For the last seconds, in which only the clock speaks.
    bool SmsBool = true;

    // Counting is brushing that is neither too fast nor too hard.
    News Step(Direction side, bool counts, float seconds);

    const std::array<float, SideCount>& GetBrushTime() const { return brushTime; }
    bool IsBoosted() const { return boostValue > 0; }
    // Whose boost runs.
    Direction GetBoostedSide() const { return IsBoosted() ? boostedSide : Direction::NONE; }

private:
    static constexpr float RepeatValue = 3;  // seconds on a side that is done, between two reminders

    void UpdateLogic(Direction side, bool counts, float seconds, News& news);
    void UpdateBoost(float seconds, News& news);
    void UpdateMilestone(News& news);

    float sidesTime = 30;
    float relativity = 1;
    std::array<float, SideCount> brushTime{};
    std::array<bool, SideCount> brushSideComplete{};
    std::array<float, SideCount> repeatTimer{RepeatValue, RepeatValue, RepeatValue, RepeatValue};
    std::array<int, SideCount> boostIndex{};  // boosts that a side has earned
    std::array<int, SideCount> praised{};     // and those for which it was praised
    int praisedOnAll = 0;
    float boostValue = 0;  // seconds left
    Direction boostedSide = Direction::NONE;
};

}  // namespace App
