#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/graphics/Camera.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/racing/LevelSettings.h"

namespace App {

// What one player's camera sees around the track: the sky, strips of land that go by the slower the
// farther they are, and the weather. While the children race, evening comes, and guests cross the sky.
class RaceScenery final : public Component {
public:
    // Only cameras that see the layer see it.
    RaceScenery(std::string_view level, const LevelSettings& settings, const Camera& camera, int layer)
        : pictures("race-tracks/" + std::string(level) + "/"), settings(settings), camera(camera), layer(layer) {}

    void OnCreated() override;
    void OnLateFrame() override;  // after the camera has moved

private:
    struct Strip {
        std::array<GameObject*, 3> Tiles;
        float Y;
        float Nearness;  // 1: as the road
    };

    SpriteRenderer& AddThing(const std::string& picture, int order);
    void AddStrip(const char* name, float y, float nearness, int order);
    ParticleSystem& AddWeather(const char* picture);
    void AddSeaLife();
    void ShowLight(float progress);
    void MoveWeather(const Rect& seen) const;
    void MoveGuest(const Rect& seen, float progress);

    const std::string pictures;
    const LevelSettings& settings;
    const Camera& camera;
    const int layer;
    SpriteRenderer* sky = nullptr;
    std::vector<SpriteRenderer*> land;  // with the sky
    SpriteRenderer* rays = nullptr;     // of light, under water
    SpriteRenderer* guest = nullptr;
    std::vector<Strip> strips;
    ParticleSystem* weather = nullptr;
    float overcast = 0;
    float seconds = 0;
    float guestsWay = 0;  // across the picture, from 0 to 1
};

}  // namespace App
