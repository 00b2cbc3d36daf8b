#pragma once

#include <vector>

#include "app/shell/AppState.h"
#include "engine/audio/SoundSource.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace App {

// The beam that leaves the hero on the side that is brushed. It flickers: brightly while the child
// brushes well, else it is dim.
class HeroBeam final : public Component {
public:
    explicit HeroBeam(std::string pictures) : pictures(std::move(pictures)) {}

    void Shine(Vector2 from, Direction side, bool isStrong, Color color);
    // Heard, but not seen.
    void Hum();
    void Stop();

    void OnCreated() override;

private:
    const std::string pictures;
    SpriteRenderer* beam = nullptr;
    SoundSource* sound = nullptr;
};

}  // namespace App
