/*
 * Declares a star that runs from twinkling through touched to dead, without a way back. Whoever
 * owns it switches it on with Glow and asks IsAlive before doing so again.
 */
#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace Engine {
class Collider;
}

namespace App {

// A star in the sky. It twinkles, and bursts when the vehicle touches it.
class Sky_StarController final : public Component {
public:
    // Only the pointer to the colour is kept, so the text has to outlive the star, as a literal
    // does.
    Sky_StarController(const char* colour, float height) : colour(colour), height(height) {}

    Event<> Touched;  // once

    // Still true while the star bursts.
    bool IsAlive() const { return isAlive; }
    void Glow();

    void OnCreated() override;
    void OnFrame() override;

private:
    void Touch(Collider& other);
    void NextIdleSprite();
    void Burst();
    void DeadStar();

    const char* const colour;
    const float height;
    SpriteRenderer* picture = nullptr;
    std::vector<Sprite> idleSprites;
    std::vector<Sprite> actSprites;
    std::size_t index = 0;
    float timer = 0;
    float idleFrameDelay = 0.09f;
    bool isIdle = true;
    bool isTouched = false;
    bool isAlive = true;
};

}  // namespace App
