#pragma once

#include "engine/core/Ref.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/Box.h"

namespace Engine {

// The sheet that a part of the interface is drawn on, in the order of the tree.
//
//     Canvas& canvas = root.Add<Canvas>();
//     canvas.Put<Label>(At(Anchor::Center, {0, 0}, {600, 100}), "Hello!");
//
// It fills the screen, whatever its size. Lengths are those of a page: an upright screen is 1920
// units high, a wide one at least 1920 by 1080; or else those of a screen of the reference size.
// Which canvas lies above is decided as for every Renderer. A canvas inside another one only has
// an order and a touch switch of its own.
class Canvas final : public Renderer {
public:
    Canvas() { IsOverScreen = true; }

    Vector2 ReferenceSize;
    // Whether width (0) or height (1) keeps its reference length when the screen has another shape.
    float MatchedHeight = 0.5f;
    bool CatchesTouches = true;

    Box& GetBox() const;
    template <std::derived_from<Component> T, typename... Args>
    T& Put(const Place& at, Args&&... args) const {
        return GetBox().Put<T>(at, std::forward<Args>(args)...);
    }

    // The topmost object at that point of the screen which catches touches.
    GameObject* ObjectAt(Vector2 screenPoint) const;

    void OnCreated() override;
    void OnLateFrame() override;
    void Draw(Painter& painter) override;

private:
    struct Look;

    bool IsInner() const;
    float PixelsPerUnit(Vector2 pixels) const;
    void Fit() const;
    static void Arrange(const GameObject& object);
    void DrawBelow(Painter& painter, const GameObject& object, const Matrix& parent, Look look) const;
    GameObject* ObjectAt(GameObject& object, const Matrix& parent, Vector3 point) const;

    mutable Box* box = nullptr;
};

}  // namespace Engine
