#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace App {

// What lies on the track to be picked up: coins, which each player sees only for itself, and one token at a
// time, for whoever comes first.
class RaceTreasure final : public Component {
public:
    void AddCoin(Vector2 position, int player);
    // Over a ramp, in place of the last one; unless today's tokens have all been won.
    void PlaceToken(float ramp);
    // Takes what a car reaches there, and says how many coins that were.
    int PickUp(Vector2 car, int player);
    // When the time is up: what still lies there goes, and nothing more comes.
    void Close();

private:
    struct Coin {
        SpriteRenderer* Picture;
        int Player;
    };

    std::vector<Coin> coins;
    SpriteRenderer* token = nullptr;
    bool isClosed = false;
};

}  // namespace App
