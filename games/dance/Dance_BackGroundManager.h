#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Task.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace App {

// A stage of the dance game, and the camera before it. A unit is 100 of the pages' units; who dances
// stands with its feet at FloorHeight.
class Dance_BackGroundManager final : public Component {
public:
    static constexpr int StageCount = 17;
    static constexpr int ChristmasStage = 11;  // the only one while that season is on
    static constexpr float FloorHeight = -4.6f;

    static std::string GetSong(int stage);

    // Puts it in place of the present one as soon as its pictures are there. Of several the last one
    // counts.
    Task<> ShowStage(int stage);
    // The lights take it within a moment.
    void SetLightColor(Color color) { wantedColor = color; }
    // The sun of the stages outdoors crosses the sky: from 0 to 1.
    void SetProgress(float share);

    Rect SeenArea() const { return camera->SeenArea(); }

    void OnCreated() override;
    void OnFrame() override;

private:
    Camera* camera = nullptr;
    SpriteRenderer* far = nullptr;
    SpriteRenderer* near = nullptr;
    SpriteRenderer* lights = nullptr;
    SpriteRenderer* sun = nullptr;
    std::array<SpriteRenderer*, 2> turning{};
    std::vector<SpriteRenderer*> beams;
    PictureGroup pictures;
    int wantedStage = -1;
    float seconds = 0;
    Color color;
    Color wantedColor;
};

}  // namespace App
