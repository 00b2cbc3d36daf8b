/*
 * Sends enemies at a fixed beat, four to an entry, from the side at the front of a queue. Each
 * step first sends, then hits the nearest enemy of the brushed side, ends those that are done, and
 * moves the walkers last. Brushing times change the queue at the start of an entry, and can also
 * cut a running entry short.
 */
#include "games/world/PatternAttack.h"

#include <algorithm>
#include <cmath>

namespace App {

namespace {

constexpr float Damage = 75;  // a second
constexpr float DyingSeconds = 1;
constexpr float Spread = 0.05f;
constexpr float SecondsBetween = 2.5f;
constexpr int EnemiesOfEntry = 4;
constexpr float SecondsOfEntry = EnemiesOfEntry * SecondsBetween;
constexpr float MostEnemies = 20;  // in two minutes
constexpr float Rounds = 3;        // likewise
constexpr int FirstOrder = 100;
constexpr int LastOrder = 10;

}  // namespace

PatternAttack::PatternAttack(Random& random, int level, float stretch)
    : Attack(static_cast<std::size_t>(std::nearbyint(MostEnemies * stretch)), 30 + 10 * static_cast<float>(level),
             DyingSeconds),
      random(random),
      order(FirstOrder) {
    std::array sides = AllSides;
    random.Shuffle(sides);
    // This side closes each round and the other three are shuffled before it, so no side comes
    // twice running where two rounds meet.
    const Direction last = sides.back();
    std::array others{sides[0], sides[1], sides[2]};
    // A stretch of 1 gives 3 rounds or 12 entries; 1.5 gives 4.5, rounded up to 5 rounds or 20
    // entries.
    for (int round = 0; round < static_cast<int>(std::ceil(Rounds * stretch)); ++round) {
        random.Shuffle(others);
        pattern.insert(pattern.end(), others.begin(), others.end());
        pattern.push_back(last);
    }
}

void PatternAttack::Advance(const Moment& moment) {
    untilNext -= moment.Seconds;
    if (untilNext <= 0) {
        // Added, not set, so that the overshoot of a step does not slow the beat. It starts at 0,
        // so the first enemy comes with the first step.
        untilNext += SecondsBetween;
        if (sent == EnemiesOfEntry) {
            sent = 0;
            BeginNextEntry(moment);
        }
        Send(moment);
        ++sent;
    }
    Shoot(moment);
    EndWhoIsDone();
    for (Enemy& enemy : enemies) {
        if (enemy.State != Enemy::State::Walking) continue;
        enemy.Way = std::min(1.0f, enemy.Way + moment.Seconds / WalkSeconds);
    }
}

void PatternAttack::Send(const Moment& moment) {
    const auto free = std::ranges::find(enemies, Enemy::State::Away, &Enemy::State);
    if (free == enemies.end()) return;
    // A side that was finished meanwhile gives way at once; who takes over also gets its own time.
    for (const Direction side : AllSides) {
        if (pattern.front() != side || ForSide(moment.Brushed, side) <= moment.SideSeconds) continue;
        // With 2 sent this leaves -2, so six come from the new side: the two still due and its own
        // four.
        sent -= EnemiesOfEntry;
        BeginNextEntry(moment);
    }
    const Direction side = pattern.front();
    Respawn(*free, side, random.Range(-Spread, Spread), order);
    free->EndsEntry = sent == EnemiesOfEntry - 1;
    // Who comes from below walks in front of those before it, everybody else behind.
    order += side == Direction::DOWN ? 1 : -1;
    if (order < LastOrder) order = FirstOrder;
}

// Only the nearest one of the side is hit.
void PatternAttack::Shoot(const Moment& moment) {
    if (!moment.IsGood || moment.Side == Direction::NONE) return;
    Enemy* nearest = nullptr;
    for (Enemy& enemy : enemies) {
        if (enemy.State != Enemy::State::Walking || enemy.Side != moment.Side) continue;
        if (nearest == nullptr || enemy.Way > nearest->Way) nearest = &enemy;
    }
    if (nearest != nullptr) Hit(*nearest, Damage * moment.Seconds);
}

void PatternAttack::BeginNextEntry(const Moment& moment) {
    pattern.pop_front();
    // The queue must not stay empty, as its front is read without a check.
    if (pattern.empty()) pattern.push_back(LeastBrushed(moment.Brushed));
    Correct(moment);
    order = FirstOrder;
}

// Looks once at each side, so that a new first entry only meets the sides after its predecessor's.
void PatternAttack::Correct(const Moment& moment) {
    for (const Direction side : AllSides) {
        const float brushed = ForSide(moment.Brushed, side);
        // An entry lasts 10 s. With a goal of 30 s, a side with 20 stays, one with 25 goes to the
        // back, and one with 31 is replaced there by the least brushed. Pushing before popping
        // keeps the queue filled.
        if (pattern.front() != side || brushed <= moment.SideSeconds - SecondsOfEntry) continue;
        pattern.push_back(brushed > moment.SideSeconds ? LeastBrushed(moment.Brushed) : side);
        pattern.pop_front();
    }
}

Direction PatternAttack::LeastBrushed(const SideSeconds& brushed) {
    std::size_t least = 0;
    for (std::size_t i = 1; i < brushed.size(); ++i) {
        // Between equals a coin decides.
        if (brushed[i] < brushed[least] || (brushed[i] == brushed[least] && random.Chance(0.5f))) least = i;
    }
    // Relies on the times being stored in the order of the Direction values.
    return static_cast<Direction>(least);
}

}  // namespace App
