#pragma once

#include <array>

#include "app/shell/AppState.h"
#include "app/shell/Chronos.h"

namespace App {

// How a game turns a session into points: most of them for playing, the rest for brushing every
// side for its time.
struct ScoreFormula {
    int PointsOfAGoodGame = 0;  // in two minutes; 0 when brushing alone decides
    bool PointsGrowWithTime = true;
    float ShareOfPoints = 0.7f;
    int MaximumPossibleScore = 10000;

    // For a round of that many seconds: what parents have chosen may have changed since it began.
    int CalculateScore(const std::array<float, SideCount>& secondsBrushed, int points,
                       int playTime = Chronos::GetPlayTime()) const;
};

}  // namespace App
