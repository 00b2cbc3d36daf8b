/*
 * Turns touch events into a stroke signal once a frame: the callbacks only keep the finger's
 * state, and OnFrame lets Rubbing compare places and raises Stroked.
 */
#include "games/pet/StrokeArea.h"

#include "engine/ui/TouchArea.h"

namespace App {

void StrokeArea::OnCreated() {
    TouchArea& touch = Object().Add<TouchArea>();
    touch.Pressed.Add(this, [this](const Finger& finger) {
        isTouched = true;
        place = finger.Position;
        rubbing.Begin(place);
    });
    touch.Dragged.Add(this, [this](const Finger& finger) { place = finger.Position; });
    touch.Released.Add(this, [this](const Finger&) { isTouched = false; });
}

void StrokeArea::OnFrame() {
    // A finger that is up never reaches Move, so the memory runs down only during a touch.
    isStroked = isTouched && rubbing.Move(place, FrameSeconds());
    if (isStroked) Stroked.Raise(FrameSeconds());
}

}  // namespace App
