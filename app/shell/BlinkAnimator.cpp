#include "app/shell/BlinkAnimator.h"

#include <string>

#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr float ShortestPause = 2;
constexpr float LongestPause = 6;
constexpr float HoldTime = 0.15f;

}  // namespace

void BlinkAnimator::OnFrame() {
    untilNext -= FrameSeconds();
    if (untilNext > 0) return;
    Image& image = *Object().Get<Image>();
    if (closed) {
        if (image.Sprite == closed) image.Sprite = open;
        closed = {};
        untilNext = Loop::Current().GetRandom().Range(ShortestPause, LongestPause);
    } else if (image.Sprite) {
        open = image.Sprite;
        closed = GetPicture(open->Name + "-blink");
        image.Sprite = closed;
        untilNext = HoldTime;
    }
}

Image& PutNubo(Ground ground, const Place& at, std::string_view feeling) {
    Image& nubo = ground.Put<Image>(at, GetPicture("nubo/" + std::string(feeling)));
    nubo.KeepsAspect = true;
    nubo.Object().Add<BlinkAnimator>();
    return nubo;
}

}  // namespace App
