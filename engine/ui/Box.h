#pragma once

#include <concepts>
#include <string>
#include <utility>

#include "engine/scene/GameObject.h"
#include "engine/ui/Place.h"

namespace Engine {

class Tween;

// The rectangle that an object of the interface covers. Lengths are in units of its canvas; y
// points up.
//
//     Box& panel = page.Put<Box>(At(Anchor::Center, {0, 0}, {900, 600}));
//     panel.Put<Label>(Along(Anchor::Top, 120), "Well done!");
//
// The object's own Transform stays true: a box that is moved, turned or scaled by it, by a
// tween or by physics, goes on from there.
class Box final : public Component {
public:
    explicit Box(const Place& place = Fill()) : place(place) {}

    // Makes a child with a box at that place, and the component on it.
    template <std::derived_from<Component> T, typename... Args>
    T& Put(const Place& at, Args&&... args) {
        GameObject& child = Object().AddChild();
        Box& box = child.Add<Box>(at);
        box.Follow();
        if constexpr (std::same_as<T, Box>) {
            return box;
        } else {
            return child.Add<T>(std::forward<Args>(args)...);
        }
    }

    // Of the pivot, from the anchor.
    Vector2 GetPosition() const;
    void SetPosition(Vector2 position);
    // As it is, however far the anchors stretch it.
    Vector2 GetSize() const;
    void SetSize(Vector2 size);
    Tween& MoveTo(Vector2 position, float seconds);
    // The position and what is added to the anchors' distance stay.
    void SetAnchors(Vector2 lowerLeft, Vector2 upperRight);
    void SetPivot(Vector2 pivot);
    void SetPlace(const Place& at);
    const Place& GetPlace() const;

    // In its own coordinates, in which the pivot is the origin.
    Rect Area() const;
    // The smallest upright rectangle around it in the coordinates of another box, or in pixels of the screen.
    Rect AreaIn(const Box& other) const;
    Rect AreaOnScreen() const { return ToScreen(Area()); }

    // From its own coordinates to pixels of the screen, and back.
    Vector2 ToScreen(Vector2 point) const;
    Rect ToScreen(const Rect& area) const;
    Vector2 FromScreen(Vector2 pixel) const;

    void OnCreated() override { Follow(); }
    void OnEnabled() override { Follow(); }

private:
    friend class Canvas;

    // Brings size and place up to date with the parent; the first form asks the parent itself.
    void Follow() const;
    void Follow(const Rect& parentArea) const;

    mutable Place place;
    mutable Vector2 size;
    mutable Vector2 laid;           // where the object was put last; elsewhere, somebody has moved it
    mutable bool isCanvas = false;  // which gives it size and place
};

}  // namespace Engine
