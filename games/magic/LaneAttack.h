#pragma once

#include "engine/core/Random.h"
#include "games/shooter/Attack.h"

namespace App {

// One enemy on each side, and the next one at once when it is gone, until the side is done.
//
// While the child brushes one side well, everybody who has entered the screen stands still: the one
// on that side is hit, the others are stunned. The last one of a side lives exactly as long as the
// side still has to be brushed.
class LaneAttack final : public Attack {
public:
    LaneAttack(Random& random, int level);

private:
    void Advance(const Moment& moment) override;
    void Fill(Direction side, const Moment& moment);
    bool Shoot(const Moment& moment);
    static void Walk(Enemy& enemy, bool mayMove, float seconds);

    Random& random;
    const float lastSeconds;  // of brushing left, below which the next enemy is the last one
    std::array<bool, SideCount> isShut{};
};

}  // namespace App
