#pragma once

#include <map>
#include <optional>

#include "app/shell/AppScenes.h"
#include "engine/graphics/ParticleSystem.h"
#include "games/minigames/MiniGame.h"
#include "games/minigames/Playground.h"
#include "games/minigames/block/BlockField.h"

namespace App {

// Blocks: brushing lets them fall, in the colour of the side that is brushed. Until then one sees each
// of them grow.
class BlockGame_Logic final : public MiniGame {
public:
    static void Build(GameObject& root);

    explicit BlockGame_Logic(Playground& ground) : ground(ground) {}

    void OnStart() override;

protected:
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Cheer() override;

private:
    struct Shown {
        SpriteRenderer* Picture;
        SpriteRenderer* LinkToRight;
        SpriteRenderer* LinkAbove;
        bool HasLanded;
    };

    Vector2 PlaceOf(int column, float row) const;
    Shown& Show(const Block& block);
    void Follow(const Block& block, Shown& shown, float seconds) const;
    void Join(const Block& block, bool hasLanded, const Block* other, SpriteRenderer& link) const;
    void ShowNext(float seconds);
    void ShowHelper();
    void OnMarked(const BlockField::Group& group);
    void OnBursting(const BlockField::Group& group);

    Playground& ground;
    std::optional<BlockField> field;
    std::map<const Block*, Shown> blocks;
    SpriteRenderer* marker = nullptr;
    SpriteRenderer* next = nullptr;    // grows in the marker
    SpriteRenderer* helper = nullptr;  // holds it
    ParticleSystem* foam = nullptr;
    Rect area;
    float blockSize = 1;
    int pointsOfBlock = 0;

    float brushed = 0;  // seconds since the last block
    Direction side = Direction::NONE;
    bool isBrushing = false;
    float untilTick = 0;
    float time = 0;
    float cheersUntil = 0;
};

void AddBlockGame(AppScenes& app);

}  // namespace App
