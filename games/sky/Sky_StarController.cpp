/*
 * Plays a star's two picture sequences and turns a touch into a burst. A touch is reported at
 * once, but the twinkling runs on to the end of its round before the burst begins. After the last
 * burst picture the star is marked dead and switched off.
 */
#include "games/sky/Sky_StarController.h"

#include <fmt/format.h>

#include "engine/motion/SpriteSequence.h"
#include "engine/physics/Collider.h"
#include "engine/scene/GameObject.h"

namespace App {

namespace {

constexpr int FrameCount = 8;
constexpr float ActFrameDelay = 0.05f;
constexpr int Order = 58;

}  // namespace

void Sky_StarController::OnCreated() {
    idleSprites = GetFrames(fmt::format("sky/star-{}-", colour), FrameCount);
    actSprites = GetFrames(fmt::format("sky/star-{}-burst-", colour), FrameCount);
    picture = &Object().Add<SpriteRenderer>(idleSprites.front());
    picture->OrderInLayer = Order;
    const float size = picture->Sprite.Size().Y;
    // Makes the star as tall as asked, whatever the size of its picture: a picture 2 high and a
    // height of 1 give a scale of 0.5.
    Object().Transform.SetScale(height / size);
    Object().Add<Collider>(CircleShape{size * 0.42f}, true).Entered.Add(this, &Sky_StarController::Touch);
}

void Sky_StarController::Glow() {
    Object().SetActive(true);
}

void Sky_StarController::Touch(Collider& /*other*/) {
    if (isTouched) return;
    isTouched = true;
    // The rest of the round runs twice as fast, 0.045 instead of 0.09 seconds a picture, so the
    // burst follows within about 0.4 seconds.
    idleFrameDelay /= 2;
    Touched.Raise();
}

void Sky_StarController::OnFrame() {
    timer += FrameSeconds();
    if (isIdle) {
        NextIdleSprite();
    } else {
        Burst();
    }
}

void Sky_StarController::NextIdleSprite() {
    if (timer <= idleFrameDelay) return;
    timer -= idleFrameDelay;
    index = (index + 1) % idleSprites.size();
    if (index == 0 && isTouched) isIdle = false;
    picture->Sprite = idleSprites[index];
}

void Sky_StarController::Burst() {
    // Grows with the time passed, not by frames. Over the 8 steps of 0.05 seconds it gets about
    // 2.2 times as large.
    Object().Transform.Scale = Object().Transform.Scale * (1 + 2 * FrameSeconds());
    if (timer <= ActFrameDelay) return;
    timer -= ActFrameDelay;
    if (++index < actSprites.size()) {
        picture->Sprite = actSprites[index];
    } else {
        DeadStar();
    }
}

void Sky_StarController::DeadStar() {
    isAlive = false;
    Object().SetActive(false);
}

}  // namespace App
