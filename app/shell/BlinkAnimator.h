#pragma once

#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Lets the figure on the same object, an Image or a SpriteRenderer, close its eyes for a moment, now
// and then. The picture may change in every frame; each needs another with its name and "-blink".
class BlinkAnimator final : public Component {
public:
    void OnLateFrame() override;  // when whoever moves the figure has chosen the picture

private:
    Sprite& Shown() const;

    float untilNext = 0;  // seconds
    bool isClosed = false;
    Sprite open;  // what shows again after a blink
    Sprite closed;
};

// The mascot in one of its feelings: PutNubo(page, Fill(), "waving").
Image& PutNubo(Ground ground, const Place& at, std::string_view feeling = "happy");

}  // namespace App
