/*
 * Sends one enemy at a time down the lane of each side and ties their lives to the brushing time
 * that the side still needs. In each frame Advance first fills or shuts the sides, then lets the
 * hero shoot, and moves whoever may walk last. Fill has to come before Shoot: it deals the final
 * hit to a side it shuts, and Shoot then passes that side over, so no frame counts twice.
 */
#include "games/magic/LaneAttack.h"

#include <algorithm>
#include <utility>

namespace App {

namespace {

constexpr float Damage = 100;  // a second
constexpr float DyingSeconds = 0.75f;
constexpr float Spread = 0.05f;
constexpr float SwellingSeconds = 1.2f;
constexpr std::array Orders{50, 100, 75, 75};

// Shares of the whole way's square, which is how the lanes measure it.
constexpr float ScreenEntered = 0.66f;
constexpr float SlowestWalk = 0.66f;

// Level 1 gives 140, which is 1.4 seconds of hitting; from level 10 on it stays at 50.
float LifeAt(int level) {
    return std::max(150.0f - 10 * static_cast<float>(level), 50.0f);
}

}  // namespace

// The time for two enemies. At level 1 that is 2.8 seconds.
LaneAttack::LaneAttack(Random& random, int level)
    : Attack(SideCount, LifeAt(level), DyingSeconds), random(random), lastSeconds(2 * LifeAt(level) / Damage) {}

void LaneAttack::Advance(const Moment& moment) {
    for (const Direction side : AllSides) Fill(side, moment);
    const bool areHeld = Shoot(moment);
    for (Enemy& enemy : enemies) {
        const bool isHit = areHeld && enemy.Side == moment.Side;
        // Takes 1.2 seconds of hits to go from 0 to 1, and as long to go back.
        enemy.Swelling =
            std::clamp(enemy.Swelling + (isHit ? 1.0f : -1.0f) * moment.Seconds / SwellingSeconds, 0.0f, 1.0f);
    }
    EndWhoIsDone();
    for (Enemy& enemy : enemies) {
        if (enemy.State == Enemy::State::Walking) Walk(enemy, !areHeld, moment.Seconds);
    }
}

void LaneAttack::Fill(Direction side, const Moment& moment) {
    Enemy& enemy = ForSide(enemies, side);
    const float left = moment.SideSeconds - ForSide(moment.Brushed, side);
    if (left > 0) {
        if (enemy.IsThere()) return;
        Respawn(enemy, side, random.Range(-Spread, Spread), ForSide(Orders, side));
        enemy.IsLast = left < lastSeconds;
        // The last one lives exactly as long as the side needs: with 2.5 seconds left it gets 250,
        // where one of 140 would leave too little time for another.
        if (enemy.IsLast) enemy.Life = Damage * left;
        return;
    }
    // From here on runs once for each side, in the first frame in which its time is up.
    if (std::exchange(ForSide(isShut, side), true)) return;
    if (enemy.State != Enemy::State::Walking) return;
    // The frame in which the time is up still counts for who was hit all along.
    const bool wasHit = moment.IsGood && moment.IsHeroReady && moment.Side == side;
    if (wasHit) Hit(enemy, Damage * moment.Seconds);
    // A hundredth of a second's damage, so that sums of frame times which miss zero by a little
    // still count as beaten.
    constexpr float rounding = 1;
    End(enemy, wasHit && enemy.Life <= rounding ? Fate::Beaten : Fate::Landed);
}

// Whether everybody stands still for it.
bool LaneAttack::Shoot(const Moment& moment) {
    if (!moment.IsGood || !moment.IsHeroReady || moment.Side == Direction::NONE) return false;
    // Brushing on where the time is up holds nobody back.
    if (ForSide(isShut, moment.Side)) return false;
    for (Enemy& enemy : enemies) {
        if (enemy.State != Enemy::State::Walking) continue;
        if (enemy.Side == moment.Side) {
            Hit(enemy, Damage * moment.Seconds);
        } else {
            enemy.IsStunned = true;
        }
    }
    return true;
}

void LaneAttack::Walk(Enemy& enemy, bool mayMove, float seconds) {
    const float left = (1 - enemy.Way) * (1 - enemy.Way);
    // While the others are held, whoever is still in about the first 19 percent of the way walks
    // on, since 0.81 squared is about 0.66.
    if (left < ScreenEntered && !mayMove) return;
    // The pace falls from 1.66 at the start to 0.66 at the end, so the added share keeps an enemy
    // from slowing to a halt before it arrives.
    enemy.Way = std::min(1.0f, enemy.Way + seconds / WalkSeconds * (left + SlowestWalk));
}

}  // namespace App
