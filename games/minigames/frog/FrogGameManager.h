#pragma once

#include <array>
#include <optional>
#include <vector>

#include "games/minigames/MiniGame.h"
#include "games/minigames/Playground.h"
#include "games/minigames/frog/FrogFigure.h"
#include "games/minigames/frog/FrogHunt.h"

namespace App {

// A hungry frog with an insect on each side: it catches the one on the side being brushed. In the
// evening the insects glow, and at Christmas they are glowing snowflakes.
class FrogGameManager final : public MiniGame {
public:
    static void Build(GameObject& root);

    FrogGameManager(Playground& ground, bool isNight, bool isWinter)
        : ground(ground), isNight(isNight), isWinter(isWinter) {}

    void OnStart() override;

protected:
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Cheer() override;

private:
    struct Insect {
        GameObject* Object;
        SpriteRenderer* Body;
        SpriteRenderer* Bubble;
        SpriteRenderer* Glow;
    };
    // A leaf or a fish that drifts about its place.
    struct Drifter {
        GameObject* Object;
        Vector2 Home;
        Vector2 Range;
        float Phase;
    };

    void PutPond();
    void LetItSnow();
    void ShowTimeOfDay() const;
    void MoveFrog();
    void PutInsect(Direction side);
    void MoveInsect(Direction side);
    void Splash(Direction side) const;
    void OnCaught(Direction side);
    void OnSwallowed(Direction side);

    Playground& ground;
    const bool isNight;
    const bool isWinter;
    std::optional<FrogHunt> hunt;
    bool isHunting = false;  // in this frame
    FrogFigure* frog = nullptr;
    std::array<Insect, SideCount> insects{};
    std::vector<Drifter> drifters;
    std::array<SpriteRenderer*, SideCount> lilies{};  // one opens while its side is brushed
    ParticleSystem* fireflies = nullptr;
    int pointsPerInsect = 0;
    float untilToken = 20;
    float time = 0;
};

void AddFrogGame(AppScenes& app);

}  // namespace App
