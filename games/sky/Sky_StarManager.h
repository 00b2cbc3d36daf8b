#pragma once

#include <array>
#include <vector>

#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace Engine {
class Collider;
}

namespace App {

class Sky_StarController;
class Sky_TerrainManager;

// The stars along the way, and today's tokens.
//
// Stars wake up just beyond the right edge of the picture. Blue ones only come to a child that has
// five stars already, red ones to one that has ten. One that wasn't there when its place came into
// view stays away.
class Sky_StarManager final : public Component {
public:
    static constexpr int MaxStar = 33;  // of each colour

    Sky_StarManager(const SkyWorld& world, const Sky_TerrainManager& terrain) : world(world), terrain(terrain) {}

    Event<> StarCollected;
    Event<Vector2> TokenCollected;

    // Yellow ones, then blue, then red.
    const std::vector<Sky_StarController*>& GetStars() const { return stars; }
    const GameObject& GetToken() const { return *token; }

    void OnStart() override;
    void OnFrame() override;

private:
    std::vector<Vector2> GetPos() const;
    void UpdateStars();
    void UpdateToken();
    void LayToken();
    void AddCoinsToDatabase(Collider& other);

    const SkyWorld& world;
    const Sky_TerrainManager& terrain;
    std::vector<Sky_StarController*> stars;
    float updateTimer = 0;
    GameObject* token = nullptr;
    float countdownToCoin = 20;  // seconds until one may lie on the way
};

}  // namespace App
