/*
 * Turns a row of points into a textured band of triangles. Build first measures the whole length,
 * then walks the points again and adds a left and a right vertex at each, joined to the pair
 * before. The share of the length gone so far, from 0 to 1, sets the width, the colour and the
 * place in the texture. Corners are worked out in the flat plane, and the points keep their depth.
 */
#include "engine/graphics/Ribbon.h"

#include <algorithm>
#include <cmath>

namespace Engine {

namespace {

constexpr float SharpestMiter = 2;  // how far a corner may stick out, in half widths

Vector2 Direction(Vector3 from, Vector3 to) {
    const Vector2 way = (to - from).Flat();
    const float length = way.Length();
    // Points that coincide there give a zero vector, which Side and Build take for no direction.
    return length > 0 ? way / length : Vector2();
}

// From the middle to the left edge at a point between two directions, for half a width of 1.
Vector2 Side(Vector2 before, Vector2 after) {
    // An end of the band has one direction, which then serves for both.
    if (before == Vector2()) before = after;
    if (after == Vector2()) after = before;
    const Vector2 sum = before + after;
    const float length = sum.Length();
    if (length < 0.01f) return {-before.Y, before.X};  // straight back
    const Vector2 middle = sum / length;
    // The cosine of half the turn. A right angle gives 0.71, so the corner sticks out 1.41 half
    // widths; from a turn of 120 degrees on, the limit of 2 holds.
    const float shortening = std::max(Dot(middle, before), 1 / SharpestMiter);
    return Vector2(-middle.Y, middle.X) / shortening;
}

}  // namespace

void Ribbon::Build(std::span<const Vector3> points, Mesh& mesh) const {
    mesh.Clear();
    if (points.size() < 2) return;
    float length = 0;
    for (std::size_t i = 1; i < points.size(); ++i) length += (points[i] - points[i - 1]).Length();
    // Also keeps the division by the length below from dividing by zero.
    if (!(length > 0)) return;

    float gone = 0;
    Vector2 before;
    for (std::size_t i = 0; i < points.size(); ++i) {
        if (i > 0) gone += (points[i] - points[i - 1]).Length();
        const Vector2 after = i + 1 < points.size() ? Direction(points[i], points[i + 1]) : Vector2();
        const float share = gone / length;
        const Vector2 side = Side(before, after) * ((StartWidth + (EndWidth - StartWidth) * share) / 2);
        // A repeated point leaves the last real direction in place, so the corner after it is
        // still right.
        if (after != Vector2()) before = after;
        mesh.Vertices.push_back(points[i] + side);
        mesh.Vertices.push_back(points[i] - side);
        mesh.Uv.push_back({share, 1});
        mesh.Uv.push_back({share, 0});
        const Color color = ColorAt(share);
        mesh.Colors.insert(mesh.Colors.end(), 2, color);
        if (i == 0) continue;
        const auto last = static_cast<std::uint32_t>(2 * i);
        // For i = 1 these are 0, 1, 2 and 2, 1, 3: both triangles turn the same way.
        mesh.Triangles.insert(mesh.Triangles.end(), {last - 2, last - 1, last, last, last - 1, last + 1});
    }
}

Color Ribbon::ColorAt(float share) const {
    if (Colors.empty()) return {};
    // With three colours, a share of 0.75 gives place 1.5, halfway between the second and the
    // third. At a share of 1 both indices are the last one.
    const float place = share * static_cast<float>(Colors.size() - 1);
    const std::size_t from = std::min(static_cast<std::size_t>(place), Colors.size() - 1);
    const std::size_t to = std::min(from + 1, Colors.size() - 1);
    return Mix(Colors[from], Colors[to], place - static_cast<float>(from));
}

}  // namespace Engine
