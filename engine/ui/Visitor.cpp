/*
 * Raises touches, keys and typed text on the current Screen and runs the Loop for some frames
 * after each, so that the scene can answer before the call returns. Things asked for by name are
 * looked up with LookAt, checked in PointOf and handed on as a pixel to HoldAt or DragFrom.
 */
#include "engine/ui/Visitor.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <stdexcept>

#include "engine/core/Loop.h"
#include "engine/ui/Input.h"
#include "engine/ui/Sight.h"
#include "engine/ui/TouchArea.h"

namespace Engine {

namespace {

// Shared by all touches put here, so that the beginning, the moves and the end belong to one
// finger.
constexpr std::int64_t ScriptedFinger = 1000;

void RunFrames(int count) {
    Loop& loop = Loop::Current();
    // Counts from the present frame: at frame 100 a count of 2 ends the run once the count reaches
    // 102.
    const std::int64_t end = loop.FrameCount() + count;
    loop.RunUntil([&] { return loop.FrameCount() >= end; });
}

void Put(TouchPhase phase, Vector2 pixel) {
    Screen::Current().Touched.Raise({ScriptedFinger, phase, pixel});
}

}  // namespace

std::vector<std::string> Visitor::Texts() const {
    std::vector<std::string> texts;
    for (const SeenObject& thing : LookAt()) {
        if (!thing.Text.empty()) texts.push_back(thing.Text);
    }
    return texts;
}

// Text or name must match as a whole, and the middle of the thing must be on the screen. Of
// several matches the last one found is taken; without a match the result is null.
GameObject* Visitor::Find(std::string_view what) const {
    const Rect screen{{}, Screen::Current().Size()};
    const std::vector<SeenObject> found = LookAt([&](const SeenObject& thing) {
        return (thing.Text == what || thing.Object->Name == what) && screen.Contains(thing.Area.Center());
    });
    return found.empty() ? nullptr : found.back().Object;
}

void Visitor::Wait(Duration time) const {
    Loop::Current().RunFor(time);
}

void Visitor::WaitFor(std::string_view what, Duration limit) const {
    if (Loop::Current().RunUntil([&] { return Sees(what); }, limit)) return;
    throw std::runtime_error(fmt::format("\"{}\" did not come; to be seen: {}", what, Texts()));
}

Vector2 Visitor::PointOf(std::string_view what) const {
    GameObject* found = Find(what);
    if (found == nullptr) throw std::runtime_error(fmt::format("There is no \"{}\"; to be seen: {}", what, Texts()));
    const Vector2 point = found->Get<Box>()->AreaOnScreen().Center();
    // The object at the point may be another than the one found, such as a label on a button. It
    // is enough that both lead up to the same TouchArea; a thing without an area above it, or one
    // covered by another area, is refused.
    const GameObject* touched = Input::Current().ObjectAt(point);
    const TouchArea* wanted = found->GetAbove<TouchArea>();
    if (touched == nullptr || wanted == nullptr || touched->GetAbove<TouchArea>() != wanted) {
        throw std::runtime_error(fmt::format("\"{}\" cannot be touched", what));
    }
    return point;
}

void Visitor::Hold(std::string_view what, Duration time) const {
    HoldAt(PointOf(what), time);
}

void Visitor::Drag(std::string_view what, Vector2 wayInPixels, Duration time) const {
    DragFrom(PointOf(what), wayInPixels, time);
}

void Visitor::HoldAt(Vector2 pixel, Duration time) const {
    Put(TouchPhase::Began, pixel);
    RunFrames(2);
    // A tap comes with no time and gets just the two frames between press and release.
    if (time > Duration()) Wait(time);
    Put(TouchPhase::Ended, pixel);
    RunFrames(2);
}

void Visitor::DragFrom(Vector2 pixel, Vector2 wayInPixels, Duration time) const {
    Loop& loop = Loop::Current();
    Put(TouchPhase::Began, pixel);
    RunFrames(2);
    // Half a second at 30 frames a second makes 15 moves, one in each frame. Two is the least, so
    // that even a drag of no time passes a point halfway.
    const int steps = std::max(2, static_cast<int>(Seconds(time) * static_cast<float>(loop.GetFrameRate())));
    for (int i = 1; i <= steps; ++i) {
        Put(TouchPhase::Moved, pixel + wayInPixels * (static_cast<float>(i) / static_cast<float>(steps)));
        RunFrames(1);
    }
    Put(TouchPhase::Ended, pixel + wayInPixels);
    RunFrames(2);
}

void Visitor::Type(const std::string& text) const {
    Screen::Current().TextTyped.Raise(text);
    RunFrames(1);
}

void Visitor::Press(KeyCode key, bool hasShift) const {
    Screen::Current().KeyPressed.Raise({key, true, hasShift});
    Screen::Current().KeyPressed.Raise({key, false, hasShift});
    RunFrames(1);
}

}  // namespace Engine
