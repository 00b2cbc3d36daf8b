/*
 * Chains strips of terrain end to end out of a fixed pool. A strip waits inactive in the reserve,
 * is shaped and placed at the end of the newest one, and returns to the back of the reserve once
 * four are out. Fill has to come first, and one strip must be out before Follow passes its mark,
 * because Follow reads the newest one's width.
 */
#include "games/sky/TerrainRow.h"

#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"

namespace App {

void TerrainRow::Fill(const Template& make) {
    for (int i = 0; i < PoolSize; ++i) {
        GameObject& object = GetScene().Build(&Object(), make);
        object.Transform.Position = nextTerrainPos;
        object.SetActive(false);
        reservedTerrains.push_back(object.Get<Sky_TerrainEditor2D>());
    }
}

void TerrainRow::GenerateNextTerrain2D() {
    Sky_TerrainEditor2D& strip = *reservedTerrains.front();
    reservedTerrains.erase(reservedTerrains.begin());
    strip.Object().SetActive(true);

    const Hills hills = NextHills();
    Random& random = Loop::Current().GetRandom();
    strip.RndAmplitude = random.Range(hills.Amplitude.X, hills.Amplitude.Y);
    strip.RndHillsCount = random.Range(hills.LeastCount, hills.MostCount + 1);
    strip.RndHeight = random.Range(hills.Height.X, hills.Height.Y);
    if (createdTerrains.empty()) {
        strip.RandomizeTerrain();
    } else {
        const Vector3 end = createdTerrains.back()->GetLastVertexPos();
        strip.RandomizeTerrain(end.Y);
        // The end is added to the offset, not put in its place: from 40, an end at 20 leads to 60.
        // Together with the start height end.Y this keeps the ground without a gap.
        Offset.X += end.X;
    }
    strip.Object().Transform.Position = Offset;
    createdTerrains.push_back(&strip);
    Placed(strip);
}

void TerrainRow::Follow(float x) {
    if (x > nextTerrainPos.X) {
        nextTerrainPos.X += static_cast<float>(createdTerrains.back()->Width);
        GenerateNextTerrain2D();
    }
    if (createdTerrains.size() < 4) return;
    Sky_TerrainEditor2D& oldest = *createdTerrains.front();
    createdTerrains.erase(createdTerrains.begin());
    oldest.Object().SetActive(false);
    reservedTerrains.push_back(&oldest);
    Retired(oldest);
}

}  // namespace App
