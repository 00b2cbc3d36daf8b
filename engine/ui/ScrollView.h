#pragma once

#include "engine/ui/TouchArea.h"

namespace Engine {

// A window onto something larger, moved by the finger or by the program.
//
//     ScrollView& list = page.Put<ScrollView>(Fill(40));
//     list.SetContentSize({0, 2400});
//     list.Content().Put<Label>(Along(Anchor::Top, 100), "At the top");
//
// Offsets are counted from the upper left corner of the content: y grows as it is scrolled
// down. A view that is switched off rests, but can still be scrolled by the program.
class ScrollView final : public TouchArea {
public:
    // As wide as the view, and as high, but for what SetContentSize asks beyond that.
    Box& Content();
    void SetContentSize(Vector2 size);

    Vector2 GetOffset();
    void SetOffset(Vector2 offset);  // as far as there is content
    void ScrollTo(Vector2 offset, float seconds);
    // As far as it takes to see all of a box inside the content, with a margin around it.
    void ScrollTo(const Box& item, float seconds, float margin = 20);
    void Turn(float notchesUp);  // by a mouse's wheel
    Vector2 LargestOffset();
    bool IsMoving() const { return scrollSeconds > 0 || velocity != Vector2(); }

    Event<> Scrolled;

    void OnCreated() override;
    void OnDisabled() override;
    void OnFrame() override;
    void OnLateFrame() override;

private:
    void FitContent();
    void Hold();
    void Drag(const Finger& finger);
    void LetGo() { isHeld = false; }
    void Move(Vector2 offset);
    Vector2 Inside(Vector2 offset);

    Box* content = nullptr;
    Vector2 contentSize;  // as it was asked for
    Vector2 fittedTo;     // the view's size at that time
    bool isHeld = false;
    Vector2 velocity;      // of the offset, per second
    Vector2 scrollTarget;  // by the program
    float scrollSeconds = 0;
};

}  // namespace Engine
