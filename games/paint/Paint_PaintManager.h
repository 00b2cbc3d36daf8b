#pragma once

#include <array>

#include "engine/audio/SoundSource.h"
#include "engine/core/Random.h"
#include "engine/graphics/Camera.h"
#include "engine/graphics/TrailRenderer.h"
#include "engine/motion/SpriteSequence.h"
#include "games/paint/Paint_PaintController.h"

namespace App {

// The toothbrush that paints: it strokes along the edge of the colour, shakes off it with a coloured
// trail when the child brushes too fast, and rests below the picture when there is nothing to do.
class Paint_PaintManager final : public Component {
public:
    enum class ToolState { Resting, Painting, OverBrushing };

    Paint_PaintManager(const Camera& camera, Paint_PaintController& picture,
                       const Paint_PaintController::Colours& colours)
        : camera(camera), picture(picture), colours(colours) {}

    // One frame. `side` may be none, `sideSeconds` is how long it has been brushed so far.
    void Step(Direction side, bool isTooFast, float seconds, float sideSeconds);
    // Silent and at rest, while a question is asked or when the level is over.
    void Pause();
    ToolState GetState() const { return state; }

    Vector2 GetPosition() const { return position; }

    void OnCreated() override;

private:
    using ToolPlaces = Paint_PaintObjectController::ToolPlaces;

    void SetState(ToolState wanted);
    // The side's colour on the tip, and on what flies off it.
    void TakeColour(Direction side);
    // Both ends of the stroke swing away from the edge, again and again.
    ToolPlaces Shaken(ToolPlaces places, float seconds);
    void Stroke(ToolPlaces places, float seconds, bool isQuick);

    const Camera& camera;
    Paint_PaintController& picture;
    const Paint_PaintController::Colours colours;
    Random dice{0};

    GameObject* base = nullptr;
    GameObject* tip = nullptr;
    SpriteSequence* baseFrames = nullptr;
    std::vector<Sprite> idleFrames;
    std::vector<Sprite> busyFrames;
    TrailRenderer* trail = nullptr;
    SoundSource* sound = nullptr;

    Vector2 position;
    ToolState state = ToolState::Resting;
    Direction colouredFor = Direction::NONE;
    float trailSeconds = 0;  // until nothing flies off any more
    float strokeSeconds = 0;
    int strokeEnd = 1;  // which of the places it moves to
    float swing = 0;
    bool isSwingingBack = false;
    float swingStrength = 1;
};

}  // namespace App
