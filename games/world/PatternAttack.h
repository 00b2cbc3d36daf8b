#pragma once

#include <deque>

#include "engine/core/Random.h"
#include "games/shooter/Attack.h"

namespace App {

// An enemy every 2.5 s, four in a row from one side, all at a steady walk whatever happens.
//
// A pattern says which side is next: rounds in which every side comes once, shuffled at the start.
// Sides that are nearly done are put off, and those that are done give way to the least brushed one.
class PatternAttack final : public Attack {
public:
    // Of a session, as a multiple of two minutes.
    PatternAttack(Random& random, int level, float stretch);

    const std::deque<Direction>& GetPattern() const { return pattern; }

private:
    using SideSeconds = std::array<float, SideCount>;

    void Advance(const Moment& moment) override;
    void Send(const Moment& moment);
    void Shoot(const Moment& moment);
    void BeginNextEntry(const Moment& moment);
    void Correct(const Moment& moment);
    Direction LeastBrushed(const SideSeconds& brushed);

    Random& random;
    std::deque<Direction> pattern;  // the first one is that of the moment
    int sent = 0;                   // in this entry, also when nobody was free to come
    float untilNext = 0;
    int order;
};

}  // namespace App
