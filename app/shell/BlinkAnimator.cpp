#include "app/shell/BlinkAnimator.h"

#include <string>

#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"

namespace App {

namespace {

constexpr float ShortestPause = 2;
constexpr float LongestPause = 6;
constexpr float HoldTime = 0.15f;

}  // namespace

Sprite& BlinkAnimator::Shown() const {
    Image* image = Object().Get<Image>();
    return image != nullptr ? image->Sprite : Object().Get<SpriteRenderer>()->Sprite;
}

void BlinkAnimator::OnLateFrame() {
    Sprite& shown = Shown();
    if (!shown) return;
    untilNext -= FrameSeconds();
    if (untilNext <= 0) {
        isClosed = !isClosed;
        untilNext = isClosed ? HoldTime : Loop::Current().GetRandom().Range(ShortestPause, LongestPause);
    }
    const bool showsClosed = closed && shown == closed;
    if (isClosed && !showsClosed) {
        open = shown;
        closed = GetPicture(open->Name + "-blink");
        shown = closed;
    } else if (!isClosed && showsClosed) {
        shown = open;
    }
}

Image& PutNubo(Ground ground, const Place& at, std::string_view feeling) {
    Image& nubo = ground.Put<Image>(at, GetPicture("nubo/" + std::string(feeling)));
    nubo.KeepsAspect = true;
    nubo.Object().Add<BlinkAnimator>();
    return nubo;
}

}  // namespace App
