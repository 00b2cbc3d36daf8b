/*
 * Keeps the pages in one wide row inside a mask and moves the row sideways; position is counted in
 * pages, so page 2 fills the view at position 2. A held finger changes position directly, LetGo
 * picks a page through GoToPage, and OnFrame then glides there and raises ChangeEnded. SetPage
 * drops a running glide and raises nothing.
 */
#include "engine/ui/PageStrip.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Mask.h"

namespace Engine {

namespace {

constexpr float ShareBeyond = 0.4f;  // of the finger's way, where there is no page any more

}  // namespace

Box& PageStrip::Strip() {
    if (strip == nullptr) {
        if (Object().Get<Mask>() == nullptr) Object().Add<Mask>();
        strip = &Put<Box>(Fill());
    }
    return *strip;
}

Box& PageStrip::AddPage() {
    return Strip().Put<Box>(Part({{static_cast<float>(pageCount++), 0}, {1, 1}}));
}

void PageStrip::SetPage(int number) {
    page = std::clamp(number, 0, std::max(pageCount - 1, 0));
    position = static_cast<float>(page);
    isChanging = false;
    // At position 1.5 the strip spans -1.5 to -0.5, which shows the right half of page 1 and the
    // left half of page 2.
    Strip().SetAnchors({-position, 0}, {1 - position, 1});
}

void PageStrip::GoToPage(int number) {
    number = std::clamp(number, 0, std::max(pageCount - 1, 0));
    // The same number still starts a glide when the strip is off its place, as after a short drag.
    if (number == page && position == static_cast<float>(page)) return;
    page = number;
    isChanging = true;
    ChangeBegan.Raise(page);
}

void PageStrip::OnCreated() {
    DragBegan.Add(this, &PageStrip::Hold);
    Dragged.Add(this, &PageStrip::Drag);
    DragEnded.Add(this, &PageStrip::LetGo);
}

void PageStrip::Drag(const Finger& finger) {
    const float width = GetBox().GetSize().X;
    if (width <= 0 || !isHeld) return;
    const bool isBeyond = position < 0 || position > static_cast<float>(pageCount - 1);
    const float change = -WayOf(finger).X / width * (isBeyond ? ShareBeyond : 1);
    position += change;
    if (FrameSeconds() > 0) speed = speed * 0.4f + change / FrameSeconds() * 0.6f;
    Strip().SetAnchors({-position, 0}, {1 - position, 1});
}

void PageStrip::OnDisabled() {
    // Being switched off takes the strip from the finger, so it has to glide back to its page
    // later.
    isChanging |= std::exchange(isHeld, false);
    speed = 0;
}

// A flick counts as much as a long way.
void PageStrip::LetGo() {
    if (!isHeld) return;
    isHeld = false;
    // At 2 pages per second a flick adds 0.5; the limit of 0.6 lets it turn one page from rest.
    const float wanted = position + std::clamp(std::exchange(speed, 0) * 0.25f, -0.6f, 0.6f);
    // Read before GoToPage changes page, or a swipe onto the last page could count as one past it.
    const bool wasAtEnd = page == pageCount - 1;
    GoToPage(std::clamp(static_cast<int>(std::lround(wanted)), page - 1, page + 1));
    if (wasAtEnd && wanted > static_cast<float>(page) + ShareBeyond / 2) SwipedOut.Raise();
}

void PageStrip::OnFrame() {
    if (isHeld || !isChanging) return;
    const auto end = static_cast<float>(page);
    // The exponential makes the glide take as long at any frame rate.
    position = end + (position - end) * std::exp(-Speed * FrameSeconds());
    const bool isThere = std::abs(position - end) * GetBox().GetSize().X < 0.5f;
    if (isThere) position = end;
    Strip().SetAnchors({-position, 0}, {1 - position, 1});
    if (!isThere) return;
    isChanging = false;
    ChangeEnded.Raise(page);
}

}  // namespace Engine
