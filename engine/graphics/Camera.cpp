/*
 * Converts between world, camera and screen. WorldToClip undoes the camera's placement and then
 * applies the projection; WorldToScreen goes on to pixels, and ScreenToWorld takes the same way
 * back for a given depth. Since PixelViewport measures the target or else the screen, results
 * change with its size.
 */
#include "engine/graphics/Camera.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Screen.h"
#include "engine/scene/GameObject.h"

namespace Engine {

namespace {

// The object's size must not matter, only where it is and how it is turned.
Matrix WithoutScale(Matrix matrix) {
    // The first three columns are the axes. One of length 0 stays as it is, to avoid dividing by
    // it.
    for (int column = 0; column < 3; ++column) {
        float* axis = &matrix.Values[column * 4];
        const float length = Vector3(axis[0], axis[1], axis[2]).Length();
        for (int i = 0; i < 3 && length > 0; ++i) axis[i] /= length;
    }
    return matrix;
}

}  // namespace

Rect Camera::PixelViewport() const {
    const Vector2 size = Target != nullptr ? Target->Size() : Screen::Current().Size();
    return {Viewport.Position * size, Viewport.Size * size};
}

Matrix Camera::Projection() const {
    const Vector2 pixels = PixelViewport().Size;
    const float aspect = pixels.X / pixels.Y;
    const float depth = Far - Near;
    if (!HasPerspective) {
        // The larger need wins. With HalfHeight 5, HalfWidth 4 and an aspect of 0.5 the height
        // becomes 8, so that 4 units fit to the side.
        const float height = std::max(HalfHeight, HalfWidth / aspect);
        return {
            {1 / (height * aspect), 0, 0, 0, 0, 1 / height, 0, 0, 0, 0, 2 / depth, 0, 0, 0, -(Far + Near) / depth, 1}};
    }
    const float height = std::tan(ToRadians(FieldOfView) / 2);
    // The 1 copies the depth into w, and dividing by w makes far things small. Near ends up at -1
    // and Far at 1.
    return {{1 / (height * aspect), 0, 0, 0, 0, 1 / height, 0, 0, 0, 0, (Far + Near) / depth, 1, 0, 0,
             -2 * Far * Near / depth, 0}};
}

Matrix Camera::WorldToClip() const {
    return Projection() * WithoutScale(Object().ToWorld()).AffineInverse();
}

Vector2 Camera::WorldToScreen(Vector3 point) const {
    const Matrix matrix = WorldToClip();
    const Vector3 clip = matrix * point;
    // The product above has no w, so the fourth row is worked out here. It is 1 without
    // perspective.
    const float w = matrix.At(3, 0) * point.X + matrix.At(3, 1) * point.Y + matrix.At(3, 2) * point.Z + matrix.At(3, 3);
    const Rect viewport = PixelViewport();
    return viewport.Position + viewport.Size * (clip.Flat() / w + Vector2(1, 1)) * 0.5f;
}

Vector3 Camera::ScreenToWorld(Vector2 point, float depth) const {
    const Rect viewport = PixelViewport();
    const Vector2 clip = (point - viewport.Position) / viewport.Size * 2.0f - Vector2(1, 1);
    const Matrix projection = Projection();
    // Undoes the division by w, which with perspective was the depth.
    const float spread = HasPerspective ? depth : 1;
    const Vector3 seen(clip.X * spread / projection.At(0, 0), clip.Y * spread / projection.At(1, 1), depth);
    return WithoutScale(Object().ToWorld()) * seen;
}

Rect Camera::SeenArea(float depth) const {
    const Rect pixels = PixelViewport();
    const Vector2 a = ScreenToWorld(pixels.Position, depth).Flat();
    const Vector2 b = ScreenToWorld(pixels.End(), depth).Flat();
    // A turned camera can swap the corners, so they are sorted first.
    const Vector2 low{std::min(a.X, b.X), std::min(a.Y, b.Y)};
    return {low, Vector2(std::max(a.X, b.X), std::max(a.Y, b.Y)) - low};
}

}  // namespace Engine
