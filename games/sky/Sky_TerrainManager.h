#pragma once

#include <array>
#include <span>

#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace App {

class Sky_TerrainDecorator;
class Sky_TerrainGenerator;

// All the land: the ground with what stands on it, the hills behind it, the mountains behind those,
// and a sign for every ten metres.
class Sky_TerrainManager final : public Component {
public:
    static constexpr int BillboardCount = 100;

    explicit Sky_TerrainManager(const SkyWorld& world) : world(world) {}

    Sky_TerrainGenerator& GetGround() const { return *groundGenerator; }
    Vector3 GetGroundZero(Vector3 origin) const;
    // The same, but high enough for something as long as the vehicle to stand there on a slope.
    Vector3 GetLandingPlace(Vector3 origin) const;

    // For the generator: the surface of a strip that comes or goes.
    void DecorateGround(std::span<const Vector3> path);
    void CleanGround(std::span<const Vector3> path);
    void SetBillboards(std::span<const Vector3> path);

    const std::array<GameObject*, BillboardCount>& GetBillboards() const { return billboards; }

    void OnCreated() override;

private:
    void PutBillboards();

    const SkyWorld& world;
    Sky_TerrainGenerator* groundGenerator = nullptr;
    Sky_TerrainDecorator* decorator = nullptr;
    std::array<GameObject*, BillboardCount> billboards{};
};

}  // namespace App
