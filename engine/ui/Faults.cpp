/*
 * Looks over what is on the screen and describes in words what is wrong with the layout: texts too
 * large for their box or too small to read, things cut off by the screen, and texts or buttons
 * that run into each other. FindFaults checks each seen object alone and then against those after
 * it. Sprites of the world are handled last, through the cameras that show them. An empty result
 * means that none of these checks found anything.
 */
#include <fmt/format.h>

#include <algorithm>
#include <optional>

#include "engine/graphics/Camera.h"
#include "engine/graphics/MayLeaveScreen.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/IsBelow.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sight.h"
#include "engine/ui/TouchArea.h"
#include "engine/ui/Visitor.h"

namespace Engine {

namespace {

constexpr float Hair = 2;           // pixels
constexpr float SmallestText = 28;  // on the canvas
// That pictures may have around them; figures may also be turned, and reach farther with their corners.
constexpr float EmptyRoom = 0.14f;
constexpr float TurnedRoom = 0.25f;

// Whether the inner one leaves the outer.
bool Leaves(const Rect& inner, const Rect& outer) {
    // Both areas have to be in the same space, and up to 2 on each side is let pass as rounding.
    return inner.Position.X < outer.Position.X - Hair || inner.Position.Y < outer.Position.Y - Hair ||
           inner.End().X > outer.End().X + Hair || inner.End().Y > outer.End().Y + Hair;
}

// Takes the room off at each side: 0.25 of an area 100 wide leaves the 50 in the middle.
Rect Without(float room, const Rect& area) {
    return {area.Position + area.Size * room, area.Size * (1 - 2 * room)};
}

// A picture that is cut off at one side; what reaches from side to side is a ground.
bool IsCut(const Rect& shown, const Rect& screen) {
    // Exactly one end may be outside for this to hold. On a screen from 0 to 1000, -50 to 500 is
    // cut, while -50 to 1050 is a ground.
    const auto isCut = [](float from, float to, float low, float high) {
        return (from < low - Hair) != (to > high + Hair);
    };
    return shown.Overlaps(screen) && (isCut(shown.Position.X, shown.End().X, screen.Position.X, screen.End().X) ||
                                      isCut(shown.Position.Y, shown.End().Y, screen.Position.Y, screen.End().Y));
}

// Whether two texts overlap in more than the room that letters keep around them.
bool Collide(const Rect& a, const Rect& b) {
    const Vector2 common = Common(a, b).Size;
    return common.X > Hair && common.Y > 0.2f * std::min(a.Size.Y, b.Size.Y);
}

// Goes from the name to the first text below the object and then to the sprite's name, so that a
// message nearly always points at something.
std::string NameOf(const GameObject& object) {
    if (!object.Name.empty()) return object.Name;
    for (const Label* label : object.GetBelow<Label>()) {
        if (!label->GetText().empty()) return label->GetText();
    }
    const auto* sprite = object.Get<SpriteRenderer>();
    const auto* image = object.Get<Image>();
    if (sprite != nullptr && sprite->Sprite) return sprite->Sprite->Name;
    if (image != nullptr && image->Sprite) return image->Sprite->Name;
    return "something without a name";
}

// A button or the like. Those that can be dragged or hold others may well lie below them.
const TouchArea* TargetOf(const SeenObject& thing) {
    // One that takes drags, such as a list, is left out, since the buttons on it would all seem to
    // run into it.
    const auto* area = thing.Object->Get<TouchArea>();
    return area != nullptr && !area->TakesDrags() ? area : nullptr;
}

void FindCutSprites(const Rect& screen, std::vector<std::string>& faults) {
    Input::Current().GetScene().ForEachRoot([&](const GameObject& root) {
        root.ForEachActive<Camera>([&](const Camera& camera) {
            // What a camera with perspective sees is a world that goes by.
            if (camera.Target != nullptr || camera.HasPerspective) return;
            Input::Current().GetScene().ForEachRoot([&](const GameObject& other) {
                other.ForEachActive<SpriteRenderer>([&](const SpriteRenderer& sprite) {
                    const GameObject& object = sprite.Object();
                    const bool isLight = sprite.Material.IsAdditive;  // which has no edge
                    const bool mayLeave = isLight || object.GetAbove<MayLeaveScreen>() != nullptr;
                    // Also left out is what nobody sees through this camera: clear sprites and
                    // those on a layer it does not show.
                    if (mayLeave || sprite.IsOverScreen || sprite.Tint.A <= 0 || !camera.Sees(object.Layer)) return;
                    const Rect bounds = sprite.Bounds();
                    const float z = object.WorldPosition().Z;
                    // Both corners are projected at the depth of the sprite, as the screen is
                    // measured in pixels and the bounds in the world.
                    const Vector2 low = camera.WorldToScreen(Vector3(bounds.Position, z));
                    const Vector2 high = camera.WorldToScreen(Vector3(bounds.End(), z));
                    if (IsCut(Without(TurnedRoom, {low, high - low}), screen))
                        faults.push_back(fmt::format("\"{}\" is cut off by the screen", NameOf(object)));
                });
            });
        });
    });
}

}  // namespace

std::vector<std::string> FindFaults() {
    const Rect screen{{}, Screen::Current().Size()};
    std::vector<std::string> faults;
    const std::vector<SeenObject> things = LookAt();
    for (std::size_t i = 0; i < things.size(); ++i) {
        const SeenObject& thing = things[i];
        // A label without text is treated like any other object, so its size and box are not
        // judged.
        const auto* label = thing.Text.empty() ? nullptr : thing.Object->Get<Label>();
        const TouchArea* target = TargetOf(thing);
        const std::string name = label != nullptr ? thing.Text : NameOf(*thing.Object);
        if (label != nullptr && Leaves(label->TextArea(), label->GetBox().Area())) {
            faults.push_back(fmt::format("\"{}\" leaves its box", name));
        }
        if (label != nullptr && label->GetTextSize() < SmallestText) {
            faults.push_back(fmt::format("\"{}\" is too small to read", name));
        }
        const bool isNeeded = label != nullptr || target != nullptr;
        // Texts and buttons must be on the screen as a whole, while a picture may reach across it
        // from side to side. The else keeps one object from being reported twice.
        if (!thing.IsInMask && isNeeded && Leaves(thing.Area, screen)) {
            faults.push_back(fmt::format("\"{}\" leaves the screen", name));
        } else if (const auto* image = thing.Object->Get<Image>(); !thing.IsInMask && image != nullptr &&
                                                                   image->Tint.A > 0 &&
                                                                   IsCut(Without(EmptyRoom, thing.Area), screen)) {
            faults.push_back(fmt::format("\"{}\" is cut off by the screen", name));
        }
        // Starts after the current one, so each pair is looked at once.
        for (std::size_t j = i + 1; j < things.size(); ++j) {
            const SeenObject& other = things[j];
            if (thing.IsInMask != other.IsInMask) continue;  // what is scrolled away may lie anywhere
            if (label != nullptr && !other.Text.empty() && Collide(thing.Area, other.Area)) {
                faults.push_back(fmt::format("\"{}\" runs into \"{}\"", name, other.Text));
            }
            const Vector2 common = Common(thing.Area, other.Area).Size;
            // A button may lie on another if it is below it in the tree. Otherwise they must not
            // share more than 2 pixels both across and up; touching along an edge is fine.
            if (target != nullptr && TargetOf(other) != nullptr && !IsBelow(other.Object, *thing.Object) &&
                std::min(common.X, common.Y) > Hair) {
                faults.push_back(fmt::format("\"{}\" runs into \"{}\"", name, NameOf(*other.Object)));
            }
        }
    }
    FindCutSprites(screen, faults);
    return faults;
}

}  // namespace Engine
