/*
 * Adds a share for brushing and a share for points, each measured against the maximum. The play
 * time must be above zero, as both are divided by it.
 */
#include "app/session/ScoreFormula.h"

#include <algorithm>
#include <cmath>

namespace App {

int ScoreFormula::CalculateScore(const std::array<float, SideCount>& secondsBrushed, int points, int playTime) const {
    const auto playSeconds = static_cast<float>(playTime);
    float brushed = 0;
    // Each side counts up to its equal part of the time, so brushing one longer does not make up
    // for another.
    for (const float seconds : secondsBrushed) brushed += std::clamp(seconds, 0.0f, playSeconds / SideCount);
    const float brushedShare = brushed / playSeconds;
    const auto maximum = static_cast<float>(MaximumPossibleScore);

    float score = 0;
    if (PointsOfAGoodGame == 0) {
        score = std::nearbyint(brushedShare * maximum);
    } else {
        const float inTwoMinutes =
            PointsGrowWithTime ? std::nearbyint(static_cast<float>(points) * Chronos::DEFAULT_PLAY_TIME / playSeconds)
                               : static_cast<float>(points);
        const float pointsShare = inTwoMinutes / static_cast<float>(PointsOfAGoodGame);
        score = std::nearbyint(brushedShare * ((1 - ShareOfPoints) * maximum)) +
                std::nearbyint(pointsShare * (ShareOfPoints * maximum));
    }
    // Cut down to full tens, 8437 to 8430, and capped, because the share of points may exceed 1.
    return std::min(static_cast<int>(score) / 10 * 10, MaximumPossibleScore);
}

}  // namespace App
