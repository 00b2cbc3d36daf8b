#pragma once

#include <array>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"

namespace App {

// Clouds that drift by in three depths: before the vehicle, behind it and far away.
class Sky_CloudManager final : public Component {
public:
    struct Layer {
        float Z;
        int SortOrder;
        float Scale;
        float Alpha;  // what passes before the vehicle must not hide it
    };

    Sky_CloudManager(const SkyWorld& world, const Camera& camera) : world(world), camera(camera) {}

    Vector3 CloudVelocity{-0.35f, 0, 0};
    int MinActiveClouds = 8;
    int MaxActiveClouds = 12;
    float Interval = 8;  // seconds between two numbers of clouds
    std::array<Layer, 3> Layers{{{-4, 85, 0.6f, 0.75f}, {9, 36, 1.3f, 1}, {26, 20, 1.9f, 1}}};

    void UpdateActiveCloudNumber();

    void OnStart() override;
    void OnFrame() override;

private:
    struct Bounds {
        Vector2 DownLeftNear;
        Vector2 DownLeftFar;
        Vector2 UpRightFar;
        Vector2 UpRightFarWide;
    };

    Bounds FindBounds() const;
    void Release(Vector2 rangeX, const Bounds& bounds, bool isWarmUp);

    const SkyWorld& world;
    const Camera& camera;
    std::vector<Sprite> cloudSprites;
    std::vector<SpriteRenderer*> cloudActive;
    std::vector<SpriteRenderer*> cloudStore;
    int orderIndex = 0;  // neighbours in a layer never share an order
    int activeNumber = 0;
    float timer = 0;
};

}  // namespace App
