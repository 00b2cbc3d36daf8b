/*
 * Slides a pale, tilted bar across the box at constant speed and puts it back to the left at
 * regular intervals.
 */
#include "games/pet/PetShine.h"

#include "engine/ui/Image.h"
#include "engine/ui/Mask.h"

namespace App {

namespace {

constexpr float Pause = 6;
constexpr float speedofReflection = 260;

}  // namespace

void PetShine::OnCreated() {
    Object().Add<Mask>();
    Image& gleam = Put<Image>(At(Anchor::Left, {}, {34, 400}), Colors::White.WithAlpha(0.4f));
    gleam.CatchesTouches = false;
    gleam.Object().Transform.SetAngle(-25);
    reflectionObj = &gleam.GetBox();
}

void PetShine::OnFrame() {
    // Counts from start to start, crossing included: 6 seconds at 260 make 1560. It begins at
    // zero, so the first frame starts a crossing.
    waitbetweeneachreflection -= FrameSeconds();
    if (waitbetweeneachreflection <= 0) {
        waitbetweeneachreflection = Pause;
        reflectionObj->SetPosition({-120, 0});
    }
    reflectionObj->SetPosition(reflectionObj->GetPosition() + Vector2(speedofReflection * FrameSeconds(), 0));
}

}  // namespace App
