#pragma once

#include <array>
#include <vector>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/racing/LevelSettings.h"
#include "games/racing/RaceTrack.h"

namespace App {

// What stands on a chunk of the track and beside it: the signs, the ramp with its pit, or each
// player's obstacle, which wears away as that player brushes. Then its sign shows what comes next.
class ChunkInfoHolder final : public Component {
public:
    // What only the first or only the second player sees.
    static constexpr std::array PlayersLayers{13, 14};

    ChunkInfoHolder(const RaceTrack& track, int chunk, int level, int players)
        : track(track), chunk(chunk), level(level), players(players) {}

    int GetChunk() const { return chunk; }
    // Where the player can pick up coins, from the left to the right.
    std::vector<Vector2> GetCoinSpots(int player) const;
    // True when that has changed what is to be seen.
    bool ShowObstacle(int player, float gone);
    // The signs jump as long as the player doesn't brush that side.
    void Call(int player, bool isCalling);
    // Somebody who waves a flag at the roadside.
    static void AddFan(GameObject& parent, int level, float x);

    void OnCreated() override;

private:
    struct Sign {
        SpriteRenderer* Board;
        SpriteRenderer* Arrow;
    };
    static constexpr float SignsHeight = -0.65f;

    void AddSign(float x, int player);
    void ShowOnSign(Direction side, int player);
    void AddRamp();
    void AddObstacle(int player);
    void AddSpectators();

    const RaceTrack& track;
    const int chunk;
    const int level;
    const int players;
    std::array<std::vector<Sign>, 2> signs;  // by player
    std::array<SpriteRenderer*, 2> obstacles{};
    std::vector<Sprite> frames;  // of the obstacles
    std::array<int, 2> shownFrames{};
    std::array<float, 2> calling{};  // for so many seconds
};

}  // namespace App
