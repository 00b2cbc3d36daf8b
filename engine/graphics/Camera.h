#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/Geometry.h"
#include "engine/graphics/Color.h"
#include "engine/graphics/Picture.h"
#include "engine/scene/Component.h"

namespace Engine {

// Shows the world from its object's place, looking along z: what has a smaller z is nearer.
class Camera final : public Component {
public:
    // What is seen at least from the middle to the top and to the side, in world units, whatever the
    // screen's shape. A camera with perspective has an angle instead.
    float HalfHeight = 5;
    float HalfWidth = 0;
    bool HasPerspective = false;
    float FieldOfView = 60;  // degrees from top to bottom
    float Near = 0.3f;
    float Far = 1000;

    int Depth = 0;                  // cameras with a lower one draw first
    Rect Viewport{{0, 0}, {1, 1}};  // share of the screen
    bool Clears = true;             // otherwise what lies below stays visible
    Color ClearColor = Colors::Black;
    std::uint32_t LayerMask = ~0u;        // bit n: sees objects of layer n
    std::shared_ptr<SeenPicture> Target;  // nothing: the screen

    bool Sees(int layer) const { return (LayerMask >> (layer & 31) & 1) != 0; }

    // Screen points are in pixels from the lower left corner, depths in world units from the camera.
    Vector2 WorldToScreen(Vector3 point) const;
    Vector3 ScreenToWorld(Vector2 point, float depth) const;

    // What it sees of the world, at that distance from it.
    Rect SeenArea(float depth = 0) const;

    Rect PixelViewport() const;
    Matrix WorldToClip() const;

private:
    Matrix Projection() const;
};

}  // namespace Engine
