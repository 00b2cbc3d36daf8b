/*
 * Runs a row of strips as the ground or as the hills behind it, and answers where the ground's
 * surface lies. OnCreated fills the reserve and starts the first strip; from then on Placed and
 * Retired keep decoration and the underground edges in step with the strips. Those edges circulate
 * between a reserved and a created list, both used as queues. Rows that are not ground skip all of
 * this.
 */
#include "games/sky/Sky_TerrainGenerator.h"

#include <algorithm>

#include "engine/physics/Collider.h"
#include "engine/scene/Scene.h"
#include "games/sky/Sky_TerrainManager.h"

namespace App {

namespace {

constexpr TerrainRow::Hills FirstGround{{0.25f, 0.5f}, 1, 2, {3.2f, 3.3f}};
// NextHills uses the mode as the index, so the entries have to stay in the order of Modes.
constexpr std::array HillsByMode{TerrainRow::Hills{{0.5f, 1}, 4, 7, {2.75f, 3.25f}},
                                 TerrainRow::Hills{{1.5f, 2}, 6, 11, {4, 4.5f}},
                                 TerrainRow::Hills{{7, 9}, 13, 16, {4, 5}}};

}  // namespace

Vector3 FindNearest(std::span<const Vector3> points, Vector3 target) {
    // Without points the result is this default vector. Squared distances are enough, as they are
    // only compared.
    Vector3 nearest;
    float least = std::numeric_limits<float>::max();
    for (const Vector3 point : points) {
        const Vector3 way = point - target;
        const float distance = Dot(way, way);
        if (distance > least) continue;
        nearest = point;
        least = distance;
    }
    return nearest;
}

void Sky_TerrainGenerator::OnCreated() {
    flatGround = mode == Modes::Ground;
    Fill(terrainTemplate);
    if (mode == Modes::Ground) {
        // One edge for each reserved strip, so Placed finds one whenever a strip is put down. They
        // have to exist before the first strip does.
        for (Sky_TerrainEditor2D* strip : GetReservedTerrains()) {
            strip->Object().Layer = SkyWorld::GroundLayer;
            GameObject& underground = Object().AddChild("Underground");
            underground.Layer = SkyWorld::UndergroundLayer;
            reservedUnderground.push_back(&underground.Add<Collider>(EdgeShape{}));
            underground.SetActive(false);
        }
    }
    GenerateNextTerrain2D();
}

void Sky_TerrainGenerator::OnFrame() {
    Follow(world.Origin.X);
}

TerrainRow::Hills Sky_TerrainGenerator::NextHills() {
    // Only the first call on a ground row yields FirstGround; the exchange clears the flag, and
    // later calls go by mode.
    return std::exchange(flatGround, false) ? FirstGround : HillsByMode[static_cast<std::size_t>(mode)];
}

void Sky_TerrainGenerator::Placed(Sky_TerrainEditor2D& strip) {
    if (mode != Modes::Ground) return;
    if (terrainManager != nullptr) {
        const std::vector<Vector3> path = strip.GetPath(false);
        terrainManager->DecorateGround(path);
        terrainManager->SetBillboards(path);
    }
    Collider& underground = *reservedUnderground.front();
    reservedUnderground.erase(reservedUnderground.begin());
    EdgeShape edge;
    // The points are in the strip's own space because the edge's object takes over the strip's
    // position; world points would count it twice. A surface at 6 gets its edge at 5.75.
    for (const Vector3 point : strip.GetPath(true)) edge.Points.emplace_back(point.X, point.Y - UndergroundDepth);
    underground.Object().Transform.Position = strip.Object().Transform.Position;
    underground.SetShape(std::move(edge));
    underground.Object().SetActive(true);
    createdUnderground.push_back(&underground);
}

void Sky_TerrainGenerator::Retired(Sky_TerrainEditor2D& strip) {
    if (mode != Modes::Ground) return;
    // The strip must still have its old place and shape here, as its path decides which pictures
    // are taken back.
    if (terrainManager != nullptr) terrainManager->CleanGround(strip.GetPath(false));
    // The oldest edge is taken without looking at the strip, so strips have to retire in the order
    // they were placed.
    Collider& underground = *createdUnderground.front();
    createdUnderground.erase(createdUnderground.begin());
    underground.Object().SetActive(false);
    reservedUnderground.push_back(&underground);
}

Vector3 Sky_TerrainGenerator::GetGroundZero(Vector3 origin) const {
    std::vector<Vector3> surface;
    for (const Sky_TerrainEditor2D* strip : GetCreatedTerrains()) {
        const std::vector<Vector3> path = strip->GetPath(false);
        surface.insert(surface.end(), path.begin(), path.end());
    }
    // The result is one of the columns' surface points, not a spot between two of them, and a
    // default vector while no strip is out.
    return FindNearest(surface, origin);
}

float Sky_TerrainGenerator::GetHeight(float from, float to) const {
    // Starting at 0 means that a range without a column, or one lying wholly below 0, gives 0.
    float height = 0;
    for (const Sky_TerrainEditor2D* strip : GetCreatedTerrains()) {
        for (const Vector3 point : strip->GetPath(false)) {
            if (point.X >= from && point.X <= to) height = std::max(height, point.Y);
        }
    }
    return height;
}

}  // namespace App
