#include <fmt/format.h>

#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sight.h"
#include "engine/ui/Visitor.h"

namespace Engine {

namespace {

// Whether the inner one leaves the outer by more than a hair.
bool Leaves(const Rect& inner, const Rect& outer) {
    constexpr float Hair = 2;
    return inner.Position.X < outer.Position.X - Hair || inner.Position.Y < outer.Position.Y - Hair ||
           inner.End().X > outer.End().X + Hair || inner.End().Y > outer.End().Y + Hair;
}

// Whether two overlap in more than the room that letters keep around them.
bool Collide(const Rect& a, const Rect& b) {
    const Vector2 common = Common(a, b).Size;
    return common.X > 2 && common.Y > 0.2f * std::min(a.Size.Y, b.Size.Y);
}

}  // namespace

std::vector<std::string> FindFaults() {
    const Rect screen{{}, Screen::Current().Size()};
    std::vector<std::string> faults;
    const std::vector<SeenObject> things = LookAt();
    for (std::size_t i = 0; i < things.size(); ++i) {
        const SeenObject& thing = things[i];
        const auto* label = thing.Text.empty() ? nullptr : thing.Object->Get<Label>();
        const bool isButton = thing.Object->Get<Button>() != nullptr;
        if (label == nullptr && !isButton) continue;
        const std::string name = label != nullptr ? thing.Text : "button " + thing.Object->Name;
        if (label != nullptr && Leaves(label->TextArea(), label->GetBox().Area())) {
            faults.push_back(fmt::format("\"{}\" leaves its box", name));
        }
        if (!thing.IsInMask && Leaves(thing.Area, screen))
            faults.push_back(fmt::format("\"{}\" leaves the screen", name));
        for (std::size_t j = i + 1; j < things.size(); ++j) {
            const SeenObject& other = things[j];
            const bool isSameKind = label != nullptr ? !other.Text.empty() : other.Object->Get<Button>() != nullptr;
            if (isSameKind && Collide(thing.Area, other.Area)) {
                faults.push_back(
                    fmt::format("\"{}\" runs into \"{}\"", name, label != nullptr ? other.Text : other.Object->Name));
            }
        }
    }
    return faults;
}

}  // namespace Engine
