#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/SpriteRenderer.h"

namespace App {

// The frog in the middle of the pond: eyes that follow an insect, a tongue, and a belly that grows
// with everything it eats. Its mouth lies on its object's place.
class FrogFigure final : public Component {
public:
    enum class Face { Calm, Open, Dizzy, Chewing };

    void SetFace(Face wanted) { face = wanted; }
    // From the mouth, in its own units.
    void LookAt(Vector2 place) { lookedAt = place; }
    void StretchTongueTo(Vector2 tip);
    void Swallow();
    void PutOnHat();

    void OnCreated() override;
    void OnFrame() override;

private:
    void ShowFace();
    void MovePupils(bool areSeen);

    SpriteRenderer* body = nullptr;
    std::array<SpriteRenderer*, 2> pupils{};
    SpriteRenderer* tongue = nullptr;
    SpriteRenderer* tongueTip = nullptr;

    Face face = Face::Calm;
    Vector2 lookedAt;
    Vector2 gaze;  // of the pupils, from the middle of the eyes
    float time = 0;
    float nextBlink = 2;
    float belly = 1;
};

}  // namespace App
