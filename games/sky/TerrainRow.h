#pragma once

#include <functional>
#include <vector>

#include "games/sky/Sky_TerrainEditor2D.h"

namespace App {

// Strips of ground, each beginning where the last one ends, so that whoever goes on to the right
// never comes to an end. What lies far behind is used again.
class TerrainRow : public Component {
public:
    enum class Modes { Ground, Hill, Mountain };
    using Template = std::function<void(GameObject& root)>;

    struct Hills {
        Vector2 Amplitude;  // from, to
        int LeastCount;
        int MostCount;
        Vector2 Height;
    };

    // Where the next strip is put, and the place whose passing asks for it.
    Vector3 Offset;
    Vector3 nextTerrainPos;

    const std::vector<Sky_TerrainEditor2D*>& GetCreatedTerrains() const { return createdTerrains; }
    const std::vector<Sky_TerrainEditor2D*>& GetReservedTerrains() const { return reservedTerrains; }

protected:
    static constexpr int PoolSize = 5;

    void Fill(const Template& make);
    void GenerateNextTerrain2D();
    // At most one strip comes and one goes.
    void Follow(float x);

    virtual Hills NextHills() = 0;
    virtual void Placed(Sky_TerrainEditor2D& /*strip*/) {}
    virtual void Retired(Sky_TerrainEditor2D& /*strip*/) {}

private:
    std::vector<Sky_TerrainEditor2D*> createdTerrains;  // oldest first
    std::vector<Sky_TerrainEditor2D*> reservedTerrains;
};

}  // namespace App
