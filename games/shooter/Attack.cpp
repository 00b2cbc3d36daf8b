/*
 * Takes the enemies one step further: drops the last news, ages those hurt or dying, then leaves
 * coming, hitting and walking to Advance. End turns an enemy into a dying one and reports it, and
 * Rest empties its place once it has vanished.
 */
#include "games/shooter/Attack.h"

#include <algorithm>

namespace App {

const std::vector<Attack::News>& Attack::Step(const Moment& moment) {
    news.clear();
    Rest(moment.Seconds);
    Advance(moment);
    return news;
}

void Attack::Rest(float seconds) {
    for (Enemy& enemy : enemies) {
        enemy.IsStunned = false;
        enemy.HurtSeconds = std::max(0.0f, enemy.HurtSeconds - seconds);
        if (enemy.State != Enemy::State::Dying) continue;
        enemy.DyingSeconds += seconds;
        if (enemy.DyingSeconds >= dyingSeconds) enemy = {};
    }
}

void Attack::Respawn(Enemy& enemy, Direction side, float offset, int order) const {
    enemy = {.State = Enemy::State::Walking, .Side = side, .Offset = offset, .Life = fullLife, .Order = order};
}

void Attack::Hit(Enemy& enemy, float damage) {
    enemy.Life -= damage;
    enemy.HurtSeconds = 1;
}

void Attack::End(Enemy& enemy, Fate fate) {
    enemy.State = Enemy::State::Dying;
    enemy.DyingSeconds = 0;
    news.push_back({fate, static_cast<std::size_t>(&enemy - enemies.data())});
}

// Only walking enemies are looked at, so one that is already dying isn't reported again. Life is
// checked first: who has none left at the hero's feet is beaten and doesn't land.
void Attack::EndWhoIsDone() {
    for (Enemy& enemy : enemies) {
        if (enemy.State != Enemy::State::Walking) continue;
        if (enemy.Life <= 0) {
            End(enemy, Fate::Beaten);
        } else if (enemy.Way >= 1) {
            End(enemy, Fate::Landed);
        }
    }
}

}  // namespace App
