/*
 * Draws a limb as a mesh in the units of its own object. Draw brings the hand's world place into
 * these units, and Build finds the elbow and lays rings of four points along the bent line, with a
 * round cap at either end. The outline is the same shape made wider and drawn first, so that the
 * limb covers its middle. Both share one mesh, so the outline has to be drawn before Build fills
 * the mesh anew.
 */
#include "engine/motion/Limb.h"

#include <algorithm>
#include <cmath>

#include "engine/graphics/Painter.h"

namespace Engine {

namespace {

constexpr int Steps = 12;      // around the elbow
constexpr int CapSteps = 5;    // of each round end
constexpr float Joint = 0.6f;  // share of upper and lower arm that bends with the elbow
// 0.2 here: shares up to 0.2 and from 0.8 on are straight, and the elbow's curve takes all
// between.
constexpr float Straight = (1 - Joint) / 2;

Vector2 Mix(Vector2 from, Vector2 to, float share) {
    return from + (to - from) * share;
}

// Along upper arm, rounded elbow and lower arm.
Vector2 PointAt(Vector2 elbow, Vector2 hand, float share) {
    // The curve leaves the upper arm after 40% of it and meets the lower arm at 60% of that one.
    const Vector2 begin = elbow * (1 - Joint);
    const Vector2 end = Mix(elbow, hand, Joint);
    if (share < Straight) return begin * (share / Straight);
    if (share > 1 - Straight) return Mix(hand, end, (1 - share) / Straight);
    const float bend = (share - Straight) / (1 - 2 * Straight);
    // A quadratic Bézier curve drawn towards the elbow. It sets out and arrives in the directions
    // of the two arms, so there is no kink where it meets them.
    return Mix(Mix(begin, elbow, bend), Mix(elbow, end, bend), bend);
}

Vector2 Perpendicular(Vector2 way) {
    const float length = way.Length();
    // A way of no length has no direction, and dividing by it would spoil the mesh.
    return length > 0 ? Vector2(-way.Y, way.X) / length : Vector2(0, 1);
}

}  // namespace

void Limb::Draw(Painter& painter) {
    if (!End) return;
    const Matrix place = Object().ToWorld();
    const Vector2 hand = (place.AffineInverse() * End->WorldPosition()).Flat();
    // Half a pixel in the object's units, whatever the zoom: 0.05 at 10 pixels a unit. The lower
    // bound prevents a division by zero.
    const float fade = 0.5f / std::max(painter.PixelsPerUnit(place), 1e-6f);
    if (Outline > 0) {
        // Doubled, as Build shares the extra width between both sides.
        Build(hand, 2 * Outline, fade);
        painter.Draw(place, mesh, nullptr, OutlineColor.WithAlpha(OutlineColor.A * Tint.A), Material);
    }
    Build(hand, 0, fade);
    painter.Draw(place, mesh, nullptr, Tint, Material);
}

// Upper and lower arm are equally long.
Vector2 Limb::Elbow(Vector2 hand) const {
    const float distance = hand.Length();
    // Pythagoras on half the limb: with Length 3 and a hand 2 away, √5 / 2 or about 1.12. A hand
    // beyond Length gives 0, and the limb is drawn straight and longer than Length.
    const float height = std::sqrt(std::max(0.0f, Length * Length - distance * distance)) / 2;
    return hand / 2 + Perpendicular(hand) * (BendsLeft ? height : -height);
}

void Limb::Build(Vector2 hand, float extraWidth, float fade) {
    mesh.Clear();
    mesh.IsSoft = true;
    const Vector2 elbow = Elbow(hand);
    const auto halfWidth = [&](float share) { return (StartWidth + (EndWidth - StartWidth) * share + extraWidth) / 2; };
    const auto sideAt = [&](float share) {
        // The direction is taken from two points close by on either side, and at the ends from one
        // side only.
        const float before = std::max(0.0f, share - 0.01f);
        const float after = std::min(1.0f, share + 0.01f);
        return Perpendicular(PointAt(elbow, hand, after) - PointAt(elbow, hand, before));
    };
    // From left to right, with a clear point beyond each edge.
    const auto addRing = [&](Vector2 middle, Vector2 outwards, Vector2 side, float radius) {
        const float clear = radius + fade;
        const float full = std::max(0.0f, radius - fade);
        for (const Vector2 point : {(outwards + side) * clear, (outwards + side) * full, (outwards - side) * full,
                                    (outwards - side) * clear}) {
            mesh.Vertices.push_back(middle + point);
        }
        mesh.Colors.insert(mesh.Colors.end(), {Colors::White.WithAlpha(0), {}, {}, Colors::White.WithAlpha(0)});
        const auto next = static_cast<std::uint32_t>(mesh.Vertices.size());
        // The first ring has none before it to be joined to.
        if (next == 4) return;
        // Three strips lie between the four points of two rings, each made of two triangles.
        for (std::uint32_t i = next - 4; i < next - 1; ++i) {
            mesh.Triangles.insert(mesh.Triangles.end(), {i - 4, i - 3, i, i, i - 3, i + 1});
        }
    };
    // A round end is made of rings that grow narrower outwards.
    const auto addCap = [&](Vector2 middle, Vector2 side, float radius, int from, int to) {
        // A quarter turn back from side, which points along the limb towards the hand.
        const Vector2 forwards{side.Y, -side.X};
        for (int i = from; i != to; i += from < to ? 1 : -1) {
            const float angle = Pi / 2 * static_cast<float>(i) / CapSteps;
            const float outwards = from < to ? 1.0f : -1.0f;
            addRing(middle, forwards * (outwards * std::sin(angle)), side * std::cos(angle), radius);
        }
    };
    // Runs from the tip, where the ring has no width, inwards. Ring 0 is left out, since addAt(0)
    // makes it, as addAt(1) does for the other cap.
    addCap({}, sideAt(0), halfWidth(0), CapSteps, 0);
    const auto addAt = [&](float share) { addRing(PointAt(elbow, hand, share), {}, sideAt(share), halfWidth(share)); };
    addAt(0);
    for (int i = 0; i <= Steps; ++i) addAt(Straight + Joint * static_cast<float>(i) / Steps);
    addAt(1);
    addCap(hand, sideAt(1), halfWidth(1), 1, CapSteps + 1);
}

}  // namespace Engine
