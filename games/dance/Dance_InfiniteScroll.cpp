/*
 * Slides between names by means of one number, way: ScrollUp sets it to 1 or -1, OnFrame brings it
 * back to 0, and a new press counts only at 0. During the slide currentIndex already means the new
 * name, while the label shown still holds the old one. The list needs at least one name.
 */
#include "games/dance/Dance_InfiniteScroll.h"

#include <cmath>

#include "app/shell/GlobalSoundManager.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr float ScrollSeconds = 0.25f;

}  // namespace

void Dance_InfiniteScroll::OnCreated() {
    Put<Image>(Fill({.Left = 110, .Right = 110}), Shapes::Rounded(30), Palette::Mist);
    window = &Put<Box>(Fill({.Left = 120, .Right = 120}));
    for (Label** label : {&shown, &coming}) {
        *label = &window->Put<Label>(Fill(), names[static_cast<std::size_t>(currentIndex)], Texts::Heading);
        (*label)->FitBetween(28, Texts::Heading.Size);
    }
    coming->Object().SetActive(false);
    PutArrow(Anchor::Left, "icons/back", false);
    PutArrow(Anchor::Right, "icons/forward", true);
}

void Dance_InfiniteScroll::PutArrow(Vector2 side, const char* picture, bool positive) {
    Button& arrow = PutIconButton(*this, At(side, {}, {96, 96}), GetPicture(picture));
    arrow.Object().Name = positive ? "Next" : "Previous";
    arrow.Clicked.Add(this, [this, positive] { ScrollUp(positive); });
}

void Dance_InfiniteScroll::ScrollUp(bool positive) {
    if (way != 0) return;
    GlobalSoundManager::PlayButtonSound(true);
    const int count = static_cast<int>(names.size());
    // Adding count - 1 steps back without a negative remainder: with three names, 0 goes to (0 +
    // 2) % 3 = 2.
    currentIndex = (currentIndex + (positive ? 1 : count - 1)) % count;
    coming->SetText(names[static_cast<std::size_t>(currentIndex)]);
    way = positive ? 1 : -1;
}

// The old name fades as the new one comes in.
void Dance_InfiniteScroll::OnFrame() {
    if (way == 0) return;
    const float step = FrameSeconds() / ScrollSeconds;
    // Lands on exactly 0 instead of passing it. A frame of 0.05 seconds takes off 0.2, so 1
    // becomes 0.8.
    way = std::abs(way) <= step ? 0 : way - std::copysign(step, way);
    const float width = window->GetSize().X * 0.3f;
    coming->Object().SetActive(way != 0);
    coming->GetBox().SetPosition({way * width, 0});
    coming->Tint.A = 1 - std::abs(way);
    shown->GetBox().SetPosition({(way - std::copysign(1.0f, way)) * width, 0});
    shown->Tint.A = std::abs(way);
    if (way != 0) return;
    // The label shown takes over the new name in the middle, just as coming is hidden. Chosen
    // follows last, when way is 0 and ScrollUp works again.
    shown->SetText(names[static_cast<std::size_t>(currentIndex)]);
    shown->GetBox().SetPosition({0, 0});
    shown->Tint.A = 1;
    Chosen.Raise(currentIndex);
}

}  // namespace App
