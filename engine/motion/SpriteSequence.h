#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/graphics/Sprite.h"
#include "engine/scene/Component.h"

namespace Engine {

// Pictures with the names "NAME0", "NAME1" and so on.
std::vector<Sprite> GetFrames(const std::string& name, int count, int digits = 1);

// Shows sprites one after the other, so many a second.
//
// They appear on the object's SpriteRenderer, or wherever Show puts them. It begins with the
// first sprite whenever the object is activated, and rests while nobody watches the screen.
class SpriteSequence final : public Component {
public:
    std::vector<Sprite> Sprites;
    float FramesPerSecond = 12;
    bool Loops = true;
    std::function<void(const Sprite&)> Show;

    void Play();
    void Stop() { isPlaying = false; }
    bool IsPlaying() const { return isPlaying; }

    void OnEnabled() override { Play(); }
    void OnFrame() override;

private:
    void ShowFrame(std::size_t index);

    float time = 0;
    std::size_t shown = 0;
    bool isPlaying = false;
};

}  // namespace Engine
