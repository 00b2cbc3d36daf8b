#pragma once

#include <array>
#include <optional>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/Event.h"
#include "engine/core/Random.h"

namespace App {

// The rules of the mix game. Each side of the mouth has a glass. Brushing fills it while the others
// are drunk; half empty, it gets a star, which is won by filling it to the brim. A side that is
// brushed for its whole time is done, and its glass stays as it is.
class MixBars : public Tracked {
public:
    // Full glasses without stars, as they are shown until the game begins.
    MixBars(float sideSeconds, Random& random);

    void Start();
    void Step(Direction side, float seconds);

    // Thirtieths of a glass in a second.
    struct Speeds {
        float Fill = 5;
        float Drain = 1.65f;
    };
    // May change during the game.
    Speeds& GetSpeeds() { return speeds; }

    struct Glass {
        float Fill = 1;     // share
        float Brushed = 0;  // seconds
        bool HasStar = false;
        bool IsDone = false;
    };
    const Glass& Get(Direction side) const { return ForSide(glasses, side); }
    float GetPointsOfStar() const;
    // Of this moment's brushing and all before it, without rounding.
    float GetScore() const { return score; }

    // A token may wait over a glass without a star.
    std::optional<Direction> GetToken() const { return token; }
    void AllowTokens(bool areAllowed) { allowsTokens = areAllowed; }

    Event<Direction> StarShown;
    Event<Direction> StarWon;
    Event<Direction> Done;
    Event<Direction> TokenWon;

private:
    Glass& At(Direction side) { return ForSide(glasses, side); }
    void Brush(Direction side, float seconds);
    void UpdateToken(float seconds);

    const float sideSeconds;
    const float stretch;  // of the session, against one of two minutes
    Random& random;
    Speeds speeds;
    std::array<Glass, SideCount> glasses;
    float score = 0;
    Direction brushed = Direction::NONE;  // last
    bool allowsTokens = true;
    std::optional<Direction> token;
    bool isEarning = false;
    float untilToken = 0;
};

}  // namespace App
