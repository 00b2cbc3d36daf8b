/*
 * Shows the egg and lets it rock under a finger. The StrokeArea on the picture starts the hearts,
 * while OnFrame turns the picture and stops the hearts a second after the last stroke.
 */
#include "games/pet/PetEgg.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "engine/graphics/Pictures.h"
#include "games/pet/Derizoduve_HeartEffects.h"
#include "games/pet/PingPong.h"
#include "games/pet/StrokeArea.h"

namespace App {

void PetEgg::OnCreated() {
    egg = &Put<Image>(Place{.AnchorMin = {0, 0}, .AnchorMax = {1, 1}, .Pivot = {0.5f, 0.07f}});
    egg->KeepsAspect = true;
    egg->Object().Name = "NuboEgg";
    hearts = &Put<Derizoduve_HeartEffects>(Fill());
    shell = &egg->Object().Add<StrokeArea>(0.5f);
    shell->Stroked.Add(this, [this](float) { hearts->StartHearts(); });
}

void PetEgg::ShowStage(int stage) {
    egg->Sprite = GetPicture(fmt::format("pet/egg-{}", stage));
}

// It comes to rest softly; the hearts stay a little longer. Somebody stirs in it now and then.
void PetEgg::OnFrame() {
    Transform& place = egg->Object().Transform;
    if (shell->IsStroked()) {
        untilRest = 1;
        restSeconds = 0;
        return place.SetAngle(PingPong(-15, 15, 2.6f));
    }
    restSeconds += FrameSeconds();
    // In a round of 3.5 seconds beat runs from -2.5 to 1, so the egg lies still for 2.5 seconds
    // and stirs for one. The slow sine is zero at both ends of that second, so the stir starts and
    // ends without a jerk.
    const float beat = std::fmod(restSeconds, 3.5f) - 2.5f;
    const float stir = beat > 0 ? 7 * std::sin(Pi * beat) * std::sin(6 * Pi * beat) : 0;
    // Closes a part of the gap to the stir, about 13 percent a frame at 60 frames a second. The
    // max keeps a frame of over an eighth of a second from swinging it past.
    place.SetAngle(stir + (place.GetAngle() - stir) * std::max(0.0f, 1 - 8 * FrameSeconds()));
    if (untilRest <= 0) return;
    untilRest -= FrameSeconds();
    if (untilRest <= 0) hearts->StopHeartAnim();
}

}  // namespace App
