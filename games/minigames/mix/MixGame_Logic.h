#pragma once

#include <array>
#include <optional>

#include "games/minigames/MiniGame.h"
#include "games/minigames/Playground.h"
#include "games/minigames/mix/Drink.h"
#include "games/minigames/mix/MixBars.h"

namespace App {

// Four drinks, one for each side. Nubo surfs on the one that is being brushed.
class MixGame_Logic final : public MiniGame {
public:
    static void Build(GameObject& root);

    explicit MixGame_Logic(Playground& ground) : ground(ground) {}

    void OnStart() override;

protected:
    void OnSessionStarted() override { bars->Start(); }
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Cheer() override;

private:
    struct Glass {
        Vector2 Bottom;
        App::Drink* Drink;
        SpriteRenderer* Star;
        std::array<SpriteRenderer*, 3> Garnishes;
        bool IsDone = false;
    };

    void AddGlass(Direction side);
    Vector2 StarPlace(Direction side) const { return ForSide(glasses, side).Bottom + Vector2(0, 13); }
    void OnStarShown(Direction side);
    void OnStarWon(Direction side);
    void OnDone(Direction side);
    void OnTokenWon(Direction side);
    void MoveSurfer(float seconds);
    void ServeGarnishes() const;

    Playground& ground;
    bool isSpring = false;
    std::optional<MixBars> bars;
    std::array<Glass, SideCount> glasses{};
    ParticleSystem* sparkles = nullptr;  // in all of them, at the end
    SpriteRenderer* surfer = nullptr;
    SpriteRenderer* token = nullptr;
    Direction surfedSide = Direction::NONE;
    Vector2 jumpedFrom;
    float jump = 1;  // share of the way to another glass
    float score = 0;
    float time = 0;
    float untilGlint = 0;
};

void AddMixGame(AppScenes& app);

}  // namespace App
