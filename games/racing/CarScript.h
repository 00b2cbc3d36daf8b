#pragma once

#include <array>
#include <vector>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/racing/RaceLoadout.h"

namespace App {

// A car as its player has decorated it, with its driver. Its object stands in the middle of the
// car's body.
class CarScript final : public Component {
public:
    static constexpr float GroundBelow = 0.98f;

    // The shade colours all of it.
    void Dress(const RaceLoadout& loadout, Color shade = {});

    // Cars with a higher order cover the others.
    void SetOrder(int order);
    void SetLayer(int layer);
    void Spin(float degrees);  // the wheels, or the propeller
    void ShowFlames(bool show) const;
    // For a moment; Dress brings its own colour back.
    void SetColor(Color color) const { body->Tint = color.WithAlpha(body->Tint.A); }
    Color GetColor() const { return body->Tint; }

    void OnCreated() override;

private:
    SpriteRenderer& AddPart(Sprite picture = {}, Vector2 position = {});

    SpriteRenderer* driver = nullptr;
    SpriteRenderer* body = nullptr;
    SpriteRenderer* details = nullptr;
    SpriteRenderer* sticker = nullptr;
    SpriteRenderer* propeller = nullptr;
    std::array<SpriteRenderer*, 2> wheels{};
    std::array<SpriteRenderer*, 2> flames{};
    std::vector<SpriteRenderer*> parts;  // from the back to the front
    float angle = 0;
};

// Lets the SpriteSequence beside a picture show them.
void PlayFrames(const SpriteRenderer& picture, const std::string& name, int count);

}  // namespace App
