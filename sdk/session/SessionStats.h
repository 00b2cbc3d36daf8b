#pragma once

#include <array>
#include <numeric>

#include "sdk/core/device/DeviceEnums.h"

namespace Molarix::Mobile::SDK {

// Every value of a reading, None first, in the order of their numbers.
template <typename Reading, Reading Last>
inline constexpr auto ReadingsUpTo = [] {
    std::array<Reading, static_cast<std::size_t>(Last) + 1> readings;
    for (std::size_t i = 0; i < readings.size(); ++i) readings[i] = static_cast<Reading>(i);
    return readings;
}();
inline constexpr auto Directions = ReadingsUpTo<Core::BrushingDirection, Core::BrushingDirection::Right>;
inline constexpr auto Speeds = ReadingsUpTo<Core::BrushingSpeed, Core::BrushingSpeed::VeryFast>;
inline constexpr auto Pressures = ReadingsUpTo<Core::BrushingPressure, Core::BrushingPressure::High>;
inline constexpr auto Regions = ReadingsUpTo<Core::BrushingRegion, Core::BrushingRegion::Transition>;

// Seconds for each value of a reading. They are summed up in double precision: a session of
// 600 packets, 50 ms apart, has to be 30 s long.
template <const auto& Readings>
class ReadingTimes {
public:
    using Reading = std::remove_cvref_t<decltype(Readings[0])>;

    float GetTime(Reading reading) const { return static_cast<float>(times[Index(reading)]); }
    float GetTotalTime() const { return static_cast<float>(std::accumulate(times.begin(), times.end(), 0.0)); }
    void UpdateTime(Reading reading, double seconds) { times[Index(reading)] += seconds; }

protected:
    static std::size_t Index(Reading reading) { return static_cast<std::size_t>(reading); }

    std::array<double, Readings.size()> times{};
};

// With a score from 0 to 100 for how well each value was brushed, the mean over its time.
template <const auto& Readings>
class ScoredTimes : public ReadingTimes<Readings> {
public:
    using typename ReadingTimes<Readings>::Reading;

    float GetTechnicalScore(Reading reading) const {
        const double time = this->times[this->Index(reading)];
        return time == 0 ? 0 : static_cast<float>(scoreTimes[this->Index(reading)] / time);
    }
    void UpdateTechnicalScore(Reading reading, double score, double seconds) {
        scoreTimes[this->Index(reading)] += score * seconds;
    }

private:
    std::array<double, Readings.size()> scoreTimes{};
};

// Over the whole session, and for each direction by itself.
template <const auto& Readings>
class TimesByDirection : public ReadingTimes<Readings> {
public:
    using typename ReadingTimes<Readings>::Reading;
    using ReadingTimes<Readings>::GetTime;
    using ReadingTimes<Readings>::UpdateTime;

    float GetTime(Core::BrushingDirection direction, Reading reading) const {
        return byDirection[static_cast<std::size_t>(direction)].GetTime(reading);
    }
    void UpdateTime(Core::BrushingDirection direction, Reading reading, double seconds) {
        UpdateTime(reading, seconds);
        byDirection[static_cast<std::size_t>(direction)].UpdateTime(reading, seconds);
    }

private:
    std::array<ReadingTimes<Readings>, Directions.size()> byDirection{};
};

// How a session was brushed. Every moment counts once in each of the four, if only as None.
struct SessionStats {
    ScoredTimes<Directions> Direction;
    TimesByDirection<Speeds> Speed;
    TimesByDirection<Pressures> Pressure;
    ScoredTimes<Regions> Region;

    float GetDuration() const { return Direction.GetTotalTime(); }
};

}  // namespace Molarix::Mobile::SDK
