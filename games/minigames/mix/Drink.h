#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/MeshRenderer.h"
#include "engine/graphics/ParticleSystem.h"

namespace App {

// What is in a glass, with a surface that makes waves when somebody brushes. Its object stands on
// the middle of the glass's bottom.
class Drink final : public Component {
public:
    explicit Drink(Vector2 glass) : glass(glass) {}

    float Fill = 1;  // share of the glass
    Color Tint;
    bool IsStirred = false;

    // The middle of the surface, from the bottom.
    float Level() const;

    void OnCreated() override;
    void OnFrame() override;

private:
    float WaveAt(float x) const;

    const Vector2 glass;
    MeshRenderer* shape = nullptr;
    ParticleSystem* bubbles = nullptr;
    float shownFill = 1;
    float swell = 0;  // height of the waves
    float time = 0;
};

}  // namespace App
