#pragma once

#include "engine/core/Event.h"
#include "engine/ui/Input.h"
#include "engine/ui/Widget.h"

namespace Engine {

// Makes a box feel fingers, on itself and on everything below it that has no area of its own.
//
// A drag goes to the nearest area above the finger that listens to drags; a button in a list
// lets go when the finger starts to scroll.
class TouchArea : public Widget {
public:
    // Whether it answers. One that does not still keeps touches from what lies below.
    bool IsInteractable = true;

    Event<Finger> Pressed;
    Event<Finger> Released;   // wherever the finger is then
    Event<> Clicked;          // released on the area, and not dragged away
    Event<Finger> Exited;     // the finger, still down, has left
    Event<Finger> DragBegan;  // the finger as it was when it went down
    Event<Finger> Dragged;
    Event<Finger> DragEnded;

    // Where a finger is, and which way it has moved, in the coordinates of the box.
    Vector2 ToBox(const Finger& finger) const { return GetBox().FromScreen(finger.Position); }
    Vector2 WayOf(const Finger& finger) const;

    // Together with the groups around it.
    bool CanBeUsed() const;
    virtual bool TakesDrags() const { return !Dragged.IsEmpty() || !DragBegan.IsEmpty() || !DragEnded.IsEmpty(); }
};

}  // namespace Engine
