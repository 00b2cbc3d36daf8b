/*
 * Sets a growing row of heads along an ellipse over the upper jaw and moves them every frame. Join
 * adds a head at the next free angle; OnFrame lets it rise, and hop when cheering, and lifts or
 * lowers the whole row with the side of the jaws that is shown.
 */
#include "games/minigames/coach/CoachAudience.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/graphics/Pictures.h"
#include "games/minigames/Playground.h"

namespace App {

namespace {

// In the picture of the jaws.
constexpr Vector2 ArchMiddle{0, 0.85f};
constexpr Vector2 ArchRadius{2.96f, 3.18f};
constexpr float FrontEdge = 1.18f;
constexpr float BackEdge = 0.58f;

constexpr float HeadSize = 0.8f;
constexpr int AudienceOrder = -60;  // behind the jaws

// From the middle outwards they close up.
constexpr std::array Angles{60.0f,  120.0f, 90.0f,  45.0f, 135.0f, 75.0f, 105.0f, 30.0f,
                            150.0f, 52.0f,  128.0f, 82.0f, 98.0f,  67.0f, 113.0f};

}  // namespace

void CoachAudience::Join(std::size_t number) {
    // Numbers have to come in order from 0, so one below the size is there already. Angles has 15
    // entries, which is the most that can join.
    if (number < fans.size()) return;  // an extra lesson has the same friends
    const Sprite picture = GetPicture(fmt::format("coach/friend-{:02}", number));
    const SpriteRenderer& head = AddPicture(Object(), picture, {}, AudienceOrder);
    fans.push_back({&head.Object(), ToRadians(Angles[fans.size()]), static_cast<float>(number)});
}

void CoachAudience::OnFrame() {
    const float seconds = FrameSeconds();
    time += seconds;
    // The limit of 1 keeps a long frame from overshooting the edge.
    height += ((jaws.IsFrontShown() ? FrontEdge : BackEdge) - height) * std::min(1.0f, 8 * seconds);
    for (Fan& fan : fans) {
        fan.Rise = std::min(1.0f, fan.Rise + 2 * seconds);
        const float hop =
            isCheering ? 0.6f * std::abs(std::sin(7 * time + fan.Phase)) : 0.06f * std::sin(2 * time + fan.Phase);
        // With the front shown, a head starts at 1.18 - 0.6 = 0.58 beyond the arch and ends at
        // 1.53 after half a second, hop aside.
        const float out = height - 0.6f + 0.95f * fan.Rise + hop;
        const Vector2 way{std::cos(fan.Angle), std::sin(fan.Angle)};
        fan.Object->Transform.Position = ArchMiddle + way * (ArchRadius + Vector2(out, out));
        fan.Object->Transform.SetScale(HeadSize);
        fan.Object->Transform.SetAngle(0.4f * (ToDegrees(fan.Angle) - 90) + 6 * std::sin(1.5f * time + fan.Phase));
    }
}

}  // namespace App
