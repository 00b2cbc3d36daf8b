#pragma once

#include <array>
#include <vector>

#include "app/shell/AppState.h"

namespace App {

// The road of a race: a row of chunks, each of which asks for one side of the mouth. LEFT and
// RIGHT are lanes to drive in, UP is a jump, DOWN an obstacle that is brushed away.
//
// Whoever races alone is asked for the sides that were brushed least so far; two get a fixed
// pattern. Lengths are units of the world, of which a car drives 5 in a second.
class RaceTrack {
public:
    static constexpr float UnitsPerSecond = 5;

    RaceTrack(float seconds, int players);

    int GetCount() const { return count; }
    // What the chunk asks for; NONE while that is open.
    Direction GetSide(int chunk) const { return sides[static_cast<std::size_t>(chunk)]; }
    float GetBegin(int chunk) const;
    float GetEnd(int chunk) const { return GetBegin(chunk) + LengthOf(GetSide(chunk)); }

    // Decides what is open about a chunk, and about the next one with it, from the seconds that
    // were brushed on each side.
    void Decide(int chunk, const std::array<float, SideCount>& brushedSeconds, float secondsForEachSide);

    // A finish stands there from the start. Only two who brush well can reach it before the time is up.
    float GetFirstFinish() const { return firstFinish; }
    // Where the finish comes as the time runs out, for the car that leads.
    float GetFinishAfter(int leadersChunk) const;

private:
    static constexpr float LengthOf(Direction side) { return side == Direction::DOWN ? 5 : 25; }

    int count;
    std::vector<Direction> sides;
    float firstFinish;
};

}  // namespace App
