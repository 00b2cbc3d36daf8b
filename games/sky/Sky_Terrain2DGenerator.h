#pragma once

#include "engine/graphics/Camera.h"
#include "games/sky/TerrainRow.h"

namespace App {

// Endless land for trying things out: whoever is followed walks on while the space key is held, and
// the camera comes along. No page uses it: the flight's land comes from Sky_TerrainGenerator.
class Sky_Terrain2DGenerator final : public TerrainRow {
public:
    Sky_Terrain2DGenerator(Modes mode, GameObject& player, Camera& camera, Template terrainTemplate)
        : mode(mode), player(player), camera(camera), terrainTemplate(std::move(terrainTemplate)) {}

    void OnCreated() override;
    void OnFrame() override;
    void OnFixedStep() override;

private:
    Hills NextHills() override;

    const Modes mode;
    GameObject& player;
    Camera& camera;
    const Template terrainTemplate;
    bool isWalking = false;
};

}  // namespace App
