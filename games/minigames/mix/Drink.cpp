/*
 * Draws the drink as a mesh that is built anew in each frame, with bubbles as a child object.
 * Fill, Tint and IsStirred are set from outside; OnFrame lets the shown level and the waves follow
 * them gradually, and then shapes both bubbles and mesh from the result.
 */
#include "games/minigames/mix/Drink.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/GameObject.h"
#include "engine/ui/Shapes.h"

namespace App {

namespace {

constexpr int Strips = 16;
constexpr float CornerRadius = 0.45f;  // of the glass
constexpr float LowestLevel = 0.5f;    // a sip stays
constexpr float StripeHeight = 0.22f;
constexpr float Fade = 0.0075f;  // to either side of an edge: together about a pixel
constexpr float Calm = 0.05f;
constexpr float Stirred = 0.22f;

}  // namespace

void Drink::OnCreated() {
    shape = &Object().Add<MeshRenderer>();
    // Starts at the level that is set, or the drink would be seen running there from full.
    shownFill = Fill;
    bubbles = &Object().AddChild().Add<ParticleSystem>();
    bubbles->Sprite = Shapes::Circle();
    bubbles->PlaysOnStart = false;
    bubbles->Rate = 18;
    bubbles->Direction = {85, 95};
    bubbles->Size = {0.08f, 0.3f};
}

// In a glass 4 high, a shown fill of 0.5 gives 0.5 + 3.5 * 0.5 = 2.25, and an empty one 0.5.
float Drink::Level() const {
    return LowestLevel + (glass.Y - LowestLevel) * shownFill;
}

// Two waves that run against each other, at most 1.5 times the swell together.
float Drink::WaveAt(float x) const {
    return swell * (std::sin(2.2f * x + 7 * time) + 0.5f * std::sin(4.1f * x - 5 * time));
}

void Drink::OnFrame() {
    time += FrameSeconds();
    // The limit of 1 keeps a frame longer than an eighth of a second from overshooting.
    shownFill += (Fill - shownFill) * std::min(1.0f, 8 * FrameSeconds());
    swell += ((IsStirred ? Stirred : Calm) - swell) * std::min(1.0f, 5 * FrameSeconds());

    // They burst before they reach the surface.
    bubbles->Object().Transform.Position = {0, 0.2f * Level()};
    bubbles->BirthArea = {0.8f * glass.X, 0.3f * Level()};
    bubbles->Speed = {0.3f * Level(), 0.55f * Level()};
    bubbles->StartColor = Mix(Tint, Colors::White, 0.55f);
    if (IsStirred && !bubbles->IsPlaying()) bubbles->Play();
    if (!IsStirred) bubbles->Stop();

    // From left to right: the round bottom, a lighter stripe, and the surface above that.
    Mesh& mesh = shape->Mesh;
    mesh.Clear();
    mesh.IsSoft = true;
    const Color light = Mix(Tint, Colors::White, 0.45f);
    for (int i = 0; i <= Strips; ++i) {
        const float x = glass.X * (static_cast<float>(i) / Strips - 0.5f);
        const float inCorner = std::max(0.0f, std::abs(x) - (glass.X / 2 - CornerRadius));
        // The height of a quarter circle: 0 where the corner begins, and 0.45 at the wall.
        const float bottom = CornerRadius - std::sqrt(CornerRadius * CornerRadius - inCorner * inCorner);
        const float surface = std::clamp(Level() + WaveAt(x), 0.2f, glass.Y);
        const float low = std::min(bottom, surface);
        const float stripe = std::max(bottom, surface - StripeHeight);
        // Five points from bottom to top. None may lie below the lowest, or the strip would fold
        // over itself where the drink is shallow.
        for (const float y : {low, stripe - Fade, stripe + Fade, surface - Fade, surface + Fade}) {
            mesh.Vertices.emplace_back(x, std::max(low, y));
        }
        mesh.Colors.insert(mesh.Colors.end(), {Tint, Tint, light, light, light.WithAlpha(0)});
        if (i == 0) continue;
        // Columns have five points each, so the one before starts 5 earlier. Four rows of two
        // triangles join them: for column 1, rows 5 to 8 with 0 to 4.
        const auto now = static_cast<std::uint32_t>(5 * i);
        for (std::uint32_t row = now; row < now + 4; ++row) {
            mesh.Triangles.insert(mesh.Triangles.end(), {row - 5, row, row + 1, row - 5, row + 1, row - 4});
        }
    }
}

}  // namespace App
