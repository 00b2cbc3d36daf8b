/*
 * Keeps a row of land going around a followed object, with hills chosen by the mode. OnCreated
 * fills the template before it asks for the first piece. Walking and the camera run in the fixed
 * step and in ground mode only.
 */
#include "games/sky/Sky_Terrain2DGenerator.h"

#include <algorithm>
#include <array>

#include "engine/graphics/Screen.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

// Looked up by the number of the mode, so the order has to match Modes.
constexpr std::array HillsByMode{TerrainRow::Hills{{0.5f, 1}, 4, 7, {1.5f, 2}},
                                 TerrainRow::Hills{{1.5f, 2}, 10, 14, {3.5f, 5}},
                                 TerrainRow::Hills{{3.5f, 7}, 20, 24, {5, 9}}};
constexpr float WalkingSpeed = 5;
constexpr float CameraHaste = 25;

}  // namespace

void Sky_Terrain2DGenerator::OnCreated() {
    Screen::Current().KeyPressed.Add(this, [this](const KeyPress& press) {
        if (press.Key == KeyCode::Space) isWalking = press.IsDown;
    });
    Fill(terrainTemplate);
    GenerateNextTerrain2D();
}

void Sky_Terrain2DGenerator::OnFrame() {
    Follow(player.WorldPosition().X);
}

void Sky_Terrain2DGenerator::OnFixedStep() {
    if (mode != Modes::Ground) return;
    if (isWalking) {
        player.Transform.Position += player.Transform.Rotation * Vector3(WalkingSpeed * FixedSeconds(), 0);
    }
    float& x = camera.Object().Transform.Position.X;
    // Closes a share of the gap in each step: half of it at 0.02 seconds. The limit of 1 keeps the
    // camera from overshooting in long steps.
    x += (player.WorldPosition().X - x) * std::min(FixedSeconds() * CameraHaste, 1.0f);
}

TerrainRow::Hills Sky_Terrain2DGenerator::NextHills() {
    return HillsByMode[static_cast<std::size_t>(mode)];
}

}  // namespace App
