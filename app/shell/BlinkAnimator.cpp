/*
 * Makes a figure blink by swapping its picture after everything else in the frame has had its
 * turn. A countdown switches between open and closed, and the picture is then brought in line with
 * that.
 */
#include "app/shell/BlinkAnimator.h"

#include <string>
#include <vector>

#include "app/shell/Seasons.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"

namespace App {

namespace {

constexpr float ShortestPause = 2;
constexpr float LongestPause = 6;
constexpr float HoldTime = 0.15f;

// Who greets people wears a hat as long as snow falls.
void DressForWinter(const Image& nubo) {
    const Sprite warm = GetPicture("nubo/waving-winter");
    // Day before month: 1 November to 31 December, then 1 to 7 January.
    nubo.Object().Add<SeasonGraphicSwitch>(
        std::vector<SeasonGraphicSwitch::GraphicSwitch>{{warm, {1, 11}, {31, 12}}, {warm, {1, 1}, {7, 1}}});
}

}  // namespace

Sprite& BlinkAnimator::Shown() const {
    Image* image = Object().Get<Image>();
    return image != nullptr ? image->Sprite : Object().Get<SpriteRenderer>()->Sprite;
}

void BlinkAnimator::OnLateFrame() {
    Sprite& shown = Shown();
    if (!shown) return;
    untilNext -= FrameSeconds();
    // The countdown starts at zero, so the first frame with a picture begins a blink of 0.15
    // seconds; a pause of 2 to 6 seconds follows.
    if (untilNext <= 0) {
        isClosed = !isClosed;
        untilNext = isClosed ? HoldTime : Loop::Current().GetRandom().Range(ShortestPause, LongestPause);
    }
    // False also when somebody has changed the picture during a blink. The new one is then
    // remembered and closed in its turn, or left alone if the blink is over.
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
    if (feeling == "waving") DressForWinter(nubo);
    nubo.Object().Add<BlinkAnimator>();
    return nubo;
}

}  // namespace App
