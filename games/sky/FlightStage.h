#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Component.h"
#include "games/sky/SkyWorld.h"
#include "games/sky/Sky_PlayerManager.h"
#include "games/sky/VehicleParts.h"

namespace App {

class Sky_TerrainManager;

// All that is seen of a flight: land and sky, the stars on the way, and the vehicle on its pad, which
// the camera follows. It knows no rules but those of flying.
class FlightStage final : public Component {
public:
    FlightStage(Outfit outfit, float relativity) : outfit(outfit), relativity(relativity) {}

    Event<> StarCollected;

    const SkyWorld& GetWorld() const { return world; }
    Sky_PlayerManager& GetPlayer() const { return *player; }
    // In metres, as the signs beside the way tell them.
    int GetDistance() const;
    void CountStar() { ++world.StarNum; }
    // Evening comes, from 0 to 1.
    void ShowProgress(float progress);
    Rect SeenArea() const;

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutCamera();
    void PutScenery();
    void PutPlayer();
    void Follow();
    std::vector<Color*> FindTints() const;

    const Outfit outfit;
    const float relativity;
    SkyWorld world;
    Camera* camera = nullptr;
    Sky_TerrainManager* terrain = nullptr;
    Sky_PlayerManager* player = nullptr;
    std::vector<Color*> tints;  // of all that evening darkens
};

}  // namespace App
