#pragma once

#include "engine/ui/TouchArea.h"

namespace Engine {

// Pages side by side, of which one is seen; a swipe brings the next.
class PageStrip final : public TouchArea {
public:
    // Each is as large as the strip.
    Box& AddPage();
    int PageCount() const { return pageCount; }

    int GetPage() const { return page; }
    void SetPage(int number);   // at once
    void GoToPage(int number);  // with a slide

    // Of the slide: at 10 it takes about half a second.
    float Speed = 10;

    Event<int> ChangeBegan;  // with the page that it goes to
    Event<int> ChangeEnded;
    Event<> SwipedOut;  // past the last page

    void OnCreated() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    Box& Strip();
    void Hold() { isHeld = true; }
    void Drag(const Finger& finger);
    void LetGo();

    Box* strip = nullptr;
    int pageCount = 0;
    int page = 0;
    bool isHeld = false;
    bool isChanging = false;
    float position = 0;  // in pages
    float speed = 0;     // of the finger, in pages per second
};

}  // namespace Engine
