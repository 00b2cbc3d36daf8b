/*
 * Draws a row of bars, one for each side, and keeps them in step with the seconds brushed.
 * OnCreated builds every bar from nested images; later calls change only their size, colour,
 * picture or scale. OnEnabled, ShowBrushed and PointAt all animate the scale of the same Ground
 * object.
 */
#include "app/session/SideBars.h"

#include <algorithm>
#include <utility>

#include "app/session/SharedUI.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/CorporateColors.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"

namespace App {

namespace {

constexpr float Height = 64;
constexpr float Edge = 6;

}  // namespace

void SideBars::OnCreated() {
    for (int place = 0; place < SideCount; ++place) PutBar(SharedUI::BarOrder[place], place);
}

void SideBars::OnEnabled() {
    for (const Bar& bar : bars) {
        // A bar that PutBar hasn't filled in yet has nothing to scale.
        if (bar.Ground == nullptr) continue;
        bar.Ground->Object().Transform.SetScale(0.6f);
        Tween::Scale(bar.Ground->Object(), 1, 1).SetCurve(Curve::OutBack);
    }
}

void SideBars::PutBar(Direction side, int place) {
    constexpr float Margin = 16;
    const auto count = static_cast<float>(place);
    const float inner = count / (SideCount - 1);  // a bar that grows stays within the row
    // Each column leaves 16 free on both sides, and the offset makes up for the pivot: 16 at pivot
    // 0, about 5.3 at a third, -16 at 1.
    const Place column{.AnchorMin = {count / SideCount, 0},
                       .AnchorMax = {(count + 1) / SideCount, 1},
                       .Pivot = {inner, 0.5f},
                       .Position = {Margin * (1 - 2 * inner), 0},
                       .Size = {-2 * Margin, 0}};
    Image& ground = Put<Image>(column, Shapes::Rounded(Height / 2), Palette::Ink);
    Image& hollow = ground.Put<Image>(Fill(Edge), Shapes::Rounded(Height / 2 - Edge), Palette::Paper);
    Image& filled = hollow.Put<Image>(Fill(), hollow.Sprite, AppSystem::DirectionColor(side));
    Image& sign = ground.Put<Image>(At(Anchor::Center, {0, 0}, {56, 56}), SharedUI::SignOf(side));
    for (Image* image : {&ground, &hollow, &filled, &sign}) image->CatchesTouches = false;
    // Stored by Direction and not by place, because ShowBrushed and PointAt turn the index back
    // into a side.
    ForSide(bars, side) = {&ground, &filled, &sign};
}

void SideBars::ShowBrushed(const std::array<float, SideCount>& seconds, float sideSeconds) {
    if (sideSeconds <= 0) sideSeconds = Chronos::GetSidesTime();
    for (std::size_t i = 0; i < bars.size(); ++i) {
        Bar& bar = bars[i];
        const auto side = static_cast<Direction>(i);
        const float left = 1 - std::clamp(seconds[i] / sideSeconds, 0.0f, 1.0f);
        const bool isDone = left == 0;
        const float width = bar.Ground->GetBox().GetSize().X - 2 * Edge;
        // A bar never gets narrower than its height of 52, which its round ends need: with a width
        // of 200 and a tenth left it shows 52, not 20. A finished one fills the whole width in
        // grey.
        const float shown = isDone ? width : std::max(left * width, Height - 2 * Edge);
        bar.Filled->GetBox().SetPlace(
            {.AnchorMin = {0, 0}, .AnchorMax = {0, 1}, .Pivot = Anchor::Left, .Size = {shown, 0}});
        // Colour, sign and punch follow only when the state changes, also back from done.
        if (isDone == bar.IsDone) continue;
        bar.IsDone = isDone;
        bar.Filled->Tint = isDone ? CorporateColors::molarixLightGrey : AppSystem::DirectionColor(side);
        bar.Sign->Sprite = isDone ? GetPicture("icons/check") : SharedUI::SignOf(side);
        if (isDone) Tween::PunchScale(bar.Ground->Object(), {0.25f, 0.25f, 0}, 0.6f, 4);
    }
}

void SideBars::PointAt(Direction side) {
    // Pointing at the same side again must not restart its pulse.
    if (std::exchange(pointedAt, side) == side) return;
    for (std::size_t i = 0; i < bars.size(); ++i) {
        GameObject& bar = bars[i].Ground->Object();
        // The pulse runs forever, so it has to be stopped before another scale begins.
        Tweens::Current().KillAllOf(bar);
        if (static_cast<Direction>(i) == side) {
            // At 1.5 times its size the bar overlaps its neighbours.
            bar.MoveToFront();
            Tween::Scale(bar, 1.5f, 1).SetLoops(Tween::Forever, LoopKind::BackAndForth);
        } else {
            Tween::Scale(bar, 1, 1);
        }
    }
}

}  // namespace App
