#pragma once

#include <span>

#include "games/sky/SkyWorld.h"
#include "games/sky/TerrainRow.h"

namespace Engine {
class Collider;
}

namespace App {

class Sky_TerrainManager;

// The ground under the vehicle, or the hills behind it.
//
// Below each strip of ground lies an edge that nobody should ever touch: who does has fallen
// through.
class Sky_TerrainGenerator final : public TerrainRow {
public:
    // The manager hears of each strip of ground.
    Sky_TerrainGenerator(Modes mode, const SkyWorld& world, Template terrainTemplate,
                         Sky_TerrainManager* terrainManager = nullptr)
        : mode(mode), world(world), terrainTemplate(std::move(terrainTemplate)), terrainManager(terrainManager) {}

    // The point of the surface that is nearest to another.
    Vector3 GetGroundZero(Vector3 origin) const;
    // The highest surface between two places.
    float GetHeight(float from, float to) const;

    void OnCreated() override;
    void OnFrame() override;

private:
    static constexpr float UndergroundDepth = 0.25f;

    Hills NextHills() override;
    void Placed(Sky_TerrainEditor2D& strip) override;
    void Retired(Sky_TerrainEditor2D& strip) override;

    const Modes mode;
    const SkyWorld& world;
    const Template terrainTemplate;
    Sky_TerrainManager* const terrainManager;
    bool flatGround = false;
    std::vector<Collider*> createdUnderground;  // one for each created strip
    std::vector<Collider*> reservedUnderground;
};

// The one nearest to the target; of equally near ones the last.
Vector3 FindNearest(std::span<const Vector3> points, Vector3 target);

}  // namespace App
