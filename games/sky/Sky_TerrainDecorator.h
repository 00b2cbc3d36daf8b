#pragma once

#include <array>
#include <span>
#include <string>
#include <vector>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace App {

// Puts things onto each new strip of ground: trees behind it, flowers and animals on it, and who
// lives in it.
class Sky_TerrainDecorator final : public Component {
public:
    struct Group {
        std::string Name;  // of its pictures, before their number
        int SpriteCount;
        int MinGroundObj;  // places on a strip
        int MaxGroundObj;
        float ThresholdGround;  // the chance that a place gets a picture
        int GroundSortOrder;
        float GroundLine;  // where the surface lies in its pictures, from 0 (below) to 1
    };

    Sky_TerrainDecorator(const SkyWorld& world, std::vector<Group> groups) : world(world) {
        for (Group& group : groups) stores.push_back({.Settings = std::move(group)});
    }

    // Take the strip's surface in the world.
    void DecorateGround(std::span<const Vector3> path);
    void CleanGround(std::span<const Vector3> path);

    // The middles of as many equal runs of points, but at most of half of them.
    static std::vector<Vector3> GetDecorPos(std::span<const Vector3> path, int count);

    void OnCreated() override;

private:
    struct Store {
        Group Settings;
        std::vector<Sprite> Sprites;
        std::vector<SpriteRenderer*> Active;  // oldest first
        std::vector<SpriteRenderer*> Stored;
        bool TicTac = false;  // neighbours that overlap lie on different heights
    };

    const SkyWorld& world;
    std::vector<Store> stores;
};

}  // namespace App
