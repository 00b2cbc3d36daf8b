/*
 * Paints one shape by moving a slanted edge across it. The timer gives the edge's level, from
 * which come both the tool's places and a mesh that is rebuilt each frame, coloured behind the
 * edge and plain before it. The mesh stands in for the sprite only while the shape is being
 * painted; when done, the sprite returns in its final colour.
 */
#include "games/paint/Paint_PaintObjectController.h"

#include <algorithm>
#include <numbers>
#include <vector>

#include "engine/scene/GameObject.h"

namespace App {

namespace {

// How far the edge has come at a point: it runs down to the right, and lies across that way.
constexpr float Level(Vector2 point) {
    return (point.X - point.Y) / 2;
}

constexpr float Softness = 0.02f;    // of the edge, in units to each side
constexpr float StrokeShare = 0.4f;  // of the shape's diagonal, to each side

// What of a convex shape lies between two levels.
std::vector<Vector2> Between(std::vector<Vector2> corners, float low, float high) {
    // Cuts twice: first away what is below low, then, with the sign turned, what is above high. An
    // empty shape stays empty.
    for (const float sign : {1.0f, -1.0f}) {
        const float limit = sign > 0 ? low : -high;
        std::vector<Vector2> kept;
        for (std::size_t i = 0; i < corners.size(); ++i) {
            const Vector2 a = corners[i];
            const Vector2 b = corners[(i + 1) % corners.size()];
            const float before = sign * Level(a) - limit;
            const float after = sign * Level(b) - limit;
            if (before >= 0) kept.push_back(a);
            // The side crosses the limit between a and b. With before = 1 and after = -3 the cut
            // lies 1 / 4 of the way to b.
            if ((before >= 0) != (after >= 0)) kept.push_back(a + (b - a) * (before / (before - after)));
        }
        corners = std::move(kept);
    }
    return corners;
}

}  // namespace

void Paint_PaintObjectController::OnCreated() {
    Object().Transform.Position = shape.Area.Center();
    look = &Object().Add<SpriteRenderer>(shape.Sprite);
    work = &Object().Add<MeshRenderer>();
    work->Picture = shape.Sprite->Picture;
    work->Mesh.IsSoft = true;
    work->SetEnabled(false);
}

float Paint_PaintObjectController::EdgeLevel() const {
    const Vector2 half = shape.Area.Size / 2;
    const float end = Level({half.X, -half.Y});
    // A shape of 4 by 2 has its corners at levels -1.5 and 1.5; after a quarter of paintTime the
    // edge is at -1.5 + 3 * 0.25 = -0.75.
    return -end + 2 * end * std::clamp(paintTimer / paintTime, 0.0f, 1.0f);
}

Paint_PaintObjectController::ToolPlaces Paint_PaintObjectController::GetToolPosition() const {
    const float level = EdgeLevel();
    // Added to X and Y alike, which leaves the level unchanged, so both ends lie on the edge. The
    // root of two makes up for the slant: in a shape of 4 by 3 each end is 0.4 * 5 = 2 units from
    // the middle.
    const float reach = shape.Area.Size.Length() * StrokeShare / std::numbers::sqrt2_v<float>;
    ToolPlaces places{Vector2(level, -level), Vector2(level - reach, -level - reach),
                      Vector2(level + reach, -level + reach)};
    const Matrix toWorld = Object().ToWorld();
    for (Vector2& place : places) place = (toWorld * place).Flat();
    return places;
}

bool Paint_PaintObjectController::Paint(float seconds, bool isSideDone) {
    paintTimer += seconds;
    const bool isDone = isSideDone || paintTimer >= paintTime;
    work->SetEnabled(!isDone);
    look->SetEnabled(isDone);
    if (isDone) {
        // Not before the shape is done, because BuildMesh takes the plain colour from this tint.
        look->Tint = colour;
    } else {
        BuildMesh();
    }
    return isDone;
}

void Paint_PaintObjectController::BuildMesh() {
    const Vector2 half = shape.Area.Size / 2;
    const std::vector<Vector2> corners{{-half.X, half.Y}, half, {half.X, -half.Y}, -half};
    const float edge = EdgeLevel();
    const float farthest = half.X + half.Y;
    const Rect part = shape.Sprite->Part;
    const Vector2 whole = shape.Sprite->Picture->Size();

    Mesh& mesh = work->Mesh;
    mesh.Clear();
    // The outer levels lie beyond every corner. The stripes share no vertices, so the blend from
    // one colour to the other stays within the narrow middle one.
    const std::array levels{-farthest, edge - Softness, edge + Softness, farthest};
    for (std::size_t stripe = 0; stripe < 3; ++stripe) {
        const auto first = static_cast<std::uint32_t>(mesh.Vertices.size());
        const std::vector<Vector2> area = Between(corners, levels[stripe], levels[stripe + 1]);
        for (const Vector2 point : area) {
            const float share = (Level(point) - edge + Softness) / (2 * Softness);
            mesh.Vertices.emplace_back(point);
            mesh.Uv.push_back((part.Position + (point + half) / shape.Area.Size * part.Size) / whole);
            mesh.Colors.push_back(Mix(colour, look->Tint, std::clamp(share, 0.0f, 1.0f)));
        }
        // A fan around the first corner, which is enough as the area is convex; fewer than three
        // corners give no triangle.
        for (std::uint32_t i = 2; i < area.size(); ++i) {
            mesh.Triangles.insert(mesh.Triangles.end(), {first, first + i - 1, first + i});
        }
    }
}

}  // namespace App
