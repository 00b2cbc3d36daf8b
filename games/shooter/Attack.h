#pragma once

#include <array>
#include <vector>

#include "app/shell/AppState.h"

namespace App {

// The enemies that come from the four sides, and what brushing does to them.
//
// Rules only: time and brushing in, news out. Each enemy walks straight from its edge of the screen
// to the hero; how far it has come counts from 0 to 1, so that nothing here knows the screen's shape.
class Attack {
public:
    static constexpr float WalkSeconds = 20;

    struct Enemy {
        enum class State { Away, Walking, Dying };

        Enemy::State State = State::Away;
        Direction Side = Direction::NONE;
        float Way = 0;
        float Offset = 0;  // across its way, as a share of the screen's width
        float Life = 0;
        float HurtSeconds = 0;  // for which it still shows that it was hit
        float DyingSeconds = 0;
        float Swelling = 0;      // from 0 to 1
        bool IsStunned = false;  // in this step
        bool IsLast = false;     // nobody comes after it on its side
        bool EndsEntry = false;  // the last of a group from one side
        int Order = 0;           // what has a higher one covers the others

        bool IsThere() const { return State != State::Away; }
    };

    // What is going on in this frame.
    struct Moment {
        float Seconds = 0;
        Direction Side = Direction::NONE;  // that the child brushes
        bool IsGood = false;               // neither too fast nor too slow
        bool IsHeroReady = true;
        std::array<float, SideCount> Brushed{};  // seconds by side, at any speed
        float SideSeconds = 30;                  // that each side needs
    };

    enum class Fate {
        Beaten,  // by brushing
        Landed,  // it has reached the hero or was left over, and hurts him
    };
    struct News {
        Attack::Fate Fate;
        std::size_t Enemy;
    };

    virtual ~Attack() = default;

    const std::vector<News>& Step(const Moment& moment);
    // After the end: nobody comes or walks any more, but who has been beaten still vanishes.
    void Rest(float seconds);

    const std::vector<Enemy>& GetEnemies() const { return enemies; }
    float GetFullLife() const { return fullLife; }
    float GetDyingSeconds() const { return dyingSeconds; }

protected:
    Attack(std::size_t count, float fullLife, float dyingSeconds)
        : enemies(count), fullLife(fullLife), dyingSeconds(dyingSeconds) {}

    // Who comes, who is hit, and who walks how far.
    virtual void Advance(const Moment& moment) = 0;

    void Respawn(Enemy& enemy, Direction side, float offset, int order) const;
    static void Hit(Enemy& enemy, float damage);
    void End(Enemy& enemy, Fate fate);
    // Sees to it that no enemy is beaten or lands twice.
    void EndWhoIsDone();

    std::vector<Enemy> enemies;

private:
    const float fullLife;
    const float dyingSeconds;
    std::vector<News> news;
};

}  // namespace App
