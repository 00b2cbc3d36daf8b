/*
 * Lays out rows of arrow sprites along the top, bottom, left and right of an area and switches
 * their pictures. OnCreated fills the rows in that order, and SetValues reads its values in the
 * same order. SetValues reaches into the rows by index, so it may only be called once OnCreated
 * has filled them.
 */
#include "games/shooter/SideArrows.h"

#include "engine/graphics/Pictures.h"

namespace App {

namespace {

constexpr int Count = 5;
constexpr float Spacing = 0.95f;
constexpr float Edge = 0.5f;
constexpr float BelowTheClock = 1.6f;
constexpr int ArrowOrder = 10;

}  // namespace

void SideArrows::OnCreated() {
    const Vector2 half = area.Size / 2;
    const std::array middles{Vector2(0, half.Y - BelowTheClock), Vector2(0, -half.Y + Edge), Vector2(-half.X + Edge, 0),
                             Vector2(half.X - Edge, 0)};
    constexpr std::array angles{0.0f, 180.0f, 90.0f, 270.0f};
    for (std::size_t side = 0; side < rows.size(); ++side) {
        const bool isLevel = middles[side].X == 0;
        for (int i = 0; i < Count; ++i) {
            // Centres the row on its middle: offsets run from -1.9 over 0 to 1.9.
            const float place = Spacing * (static_cast<float>(i) - 0.5f * (Count - 1));
            GameObject& object = Object().AddChild("Arrow");
            object.Transform.Position = middles[side] + (isLevel ? Vector2(place, 0) : Vector2(0, -place));
            object.Transform.SetAngle(angles[side]);
            object.Transform.SetScale(0.8f);
            rows[side].push_back(&object.Add<SpriteRenderer>());
            rows[side].back()->OrderInLayer = ArrowOrder;
            rows[side].back()->Tint = tint;
        }
    }
    SetValues({1, 1, 1, 1});
}

void SideArrows::SetValues(const std::array<float, SideCount>& values) {
    const Sprite on = GetPicture("shooter/arrow");
    const Sprite off = GetPicture("shooter/arrow-off");
    for (std::size_t side = 0; side < rows.size(); ++side) {
        for (int i = 0; i < Count; ++i) {
            // At 0.5 arrows 0, 1 and 2 are lit (0, 0.2, 0.4); at 0 none is.
            rows[side][static_cast<std::size_t>(i)]->Sprite = static_cast<float>(i) / Count < values[side] ? on : off;
        }
    }
}

}  // namespace App
