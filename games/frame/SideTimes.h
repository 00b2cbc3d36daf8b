#pragma once

#include <algorithm>
#include <array>
#include <numeric>

#include "app/shell/AppState.h"

namespace App {

// More whole seconds than that make a side a well brushed one; likewise, where all sides have them.
inline constexpr int LongSide = 24;
inline constexpr int LongEverySide = 19;

// How long each side of the mouth has been brushed in a round: at all, and as the game wants it.
class SideTimes {
public:
    using Seconds = std::array<float, SideCount>;

    void Add(Direction side, float seconds, bool isValid) {
        if (side == Direction::NONE) return;
        ForSide(all, side) += seconds;
        if (isValid) ForSide(valid, side) += seconds;
    }

    const Seconds& GetAll() const { return all; }
    const Seconds& GetValid() const { return valid; }

    // No side counts for more than its share of the time.
    static Seconds Capped(Seconds seconds, float most) {
        for (float& side : seconds) side = std::min(side, most);
        return seconds;
    }
    // In whole seconds, as the goals count.
    static std::array<int, SideCount> Whole(const Seconds& seconds) {
        std::array<int, SideCount> whole{};
        std::ranges::transform(seconds, whole.begin(), [](float side) { return static_cast<int>(side); });
        return whole;
    }
    static float Sum(const Seconds& seconds) { return std::accumulate(seconds.begin(), seconds.end(), 0.0f); }

private:
    Seconds all{};
    Seconds valid{};
};

}  // namespace App
