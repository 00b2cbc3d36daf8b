#include "games/minigames/mix/MixBars.h"

#include <algorithm>

namespace App {

namespace {

constexpr float Whole = 30;  // glass, as speeds count it
constexpr float StarBelow = 0.5f;

// In a session of two minutes; a longer one gives as much in all.
constexpr float PointsPerSecond = 20;
constexpr float PointsPerStar = 500;

constexpr float SecondsBetweenTokens = 15;  // of good brushing

}  // namespace

MixBars::MixBars(float sideSeconds, Random& random)
    : sideSeconds(sideSeconds), stretch(sideSeconds / 30), random(random), untilToken(SecondsBetweenTokens) {}

float MixBars::GetPointsOfStar() const {
    return PointsPerStar / stretch;
}

void MixBars::Start() {
    for (Glass& glass : glasses) glass = {.Fill = random.Unit()};
    // One at least is thirsty, so that there is a star to be won at once; never the last one, where
    // hardly anybody begins.
    glasses[random.Range(0, SideCount - 1)].Fill = random.Range(0.0f, 0.49999f);
}

void MixBars::Step(Direction side, float seconds) {
    if (side == Direction::NONE) {
        isEarning = false;
    } else {
        Brush(side, seconds);
    }
    for (const Direction each : AllSides) {
        Glass& glass = At(each);
        if (glass.IsDone) continue;
        if (each != side) glass.Fill = std::max(0.0f, glass.Fill - speeds.Drain / Whole * seconds);
        if (glass.Fill < StarBelow && !glass.HasStar) {
            glass.HasStar = true;
            StarShown.Raise(each);
        } else if (glass.Fill >= 1 && glass.HasStar) {
            glass.HasStar = false;
            score += GetPointsOfStar();
            StarWon.Raise(each);
        }
    }
    UpdateToken(seconds);
}

void MixBars::Brush(Direction side, float seconds) {
    brushed = side;
    Glass& glass = At(side);
    if (glass.IsDone) return;
    glass.Brushed += seconds;
    score += PointsPerSecond / stretch * seconds;
    if (glass.Fill < 1) {
        glass.Fill = std::min(1.0f, glass.Fill + speeds.Fill / Whole * seconds);
        isEarning = true;
    }
    if (glass.Brushed < sideSeconds) return;
    glass.IsDone = true;
    glass.HasStar = false;
    Done.Raise(side);
}

void MixBars::UpdateToken(float seconds) {
    if (token && allowsTokens && *token == brushed && At(*token).Fill >= 1) {
        const Direction won = *token;
        token.reset();
        untilToken = SecondsBetweenTokens;
        TokenWon.Raise(won);
    }
    // Over a glass that will not be filled again nobody could win it.
    if (token && (!allowsTokens || (At(*token).IsDone && At(*token).Fill < 1))) token.reset();
    if (token || !allowsTokens) return;

    if (isEarning) untilToken -= seconds;
    if (untilToken > 0) return;
    std::vector<Direction> free;
    for (const Direction side : AllSides) {
        if (!At(side).HasStar && !At(side).IsDone) free.push_back(side);
    }
    if (!free.empty()) token = free[random.Range(0, static_cast<int>(free.size()))];
}

}  // namespace App
