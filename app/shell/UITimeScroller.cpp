/*
 * Turns a drum of time labels whose whole state is one angle, 45 degrees to a side, from 0 to 180.
 * Grasp, Turn and LetGo take the finger's part; OnFrame lets the drum run on while it is fast and
 * then draws it to the nearest or the tapped side. GetSide derives the chosen side from the tap or
 * the angle, and the value, the tick and the colours all follow from it. Show places the labels by
 * that angle.
 */
#include "app/shell/UITimeScroller.h"

#include <algorithm>
#include <cmath>

#include "app/shell/Chronos.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/SoundManager.h"
#include "app/shell/TimeTexts.h"
#include "engine/audio/Sounds.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

// One side of 45 degrees is thus 225 units of finger movement.
constexpr float DegreesPerUnit = 0.2f;
constexpr float FastestTurn = 360;  // degrees in a second
constexpr float SlowestRun = 10;
constexpr float StopSpeed = 5;  // shares of the speed that are lost in a second
constexpr float SettlingSpeed = 8;

}  // namespace

void UITimeScroller::OnCreated() {
    const float height = GetBox().GetSize().Y * 0.3f;
    Put<Image>(Along(Anchor::Center, height), Shapes::Rounded(height / 3), Palette::Mist);
    for (int i = 0; i < TotalSides; ++i) {
        const int seconds = StartValue + ValueToIncrementBy * i;
        Label& side =
            Put<Label>(At(Anchor::Center, {}, {GetBox().GetSize().X, GetBox().GetSize().Y / 3}), ClockText(seconds),
                       TextStyle{.Size = 96, .IsBold = true, .Alignment = TextAlignment::Center});
        side.FitBetween(36, 96);
        side.Object().Add<TouchArea>().Clicked.Add(this, [this, i] { picked = i; });
        sides.push_back(&side);
    }
    Pressed.Add(this, &UITimeScroller::Grasp);
    DragBegan.Add(this, &UITimeScroller::Grasp);
    Dragged.Add(this, &UITimeScroller::Turn);
    Released.Add(this, &UITimeScroller::LetGo);
    DragEnded.Add(this, &UITimeScroller::LetGo);
}

void UITimeScroller::OnEnabled() {
    isHeld = false;
    speed = 0;
    picked.reset();
    // A play time of 180 gives (180 - 120) / 30 = 2, an angle of 90. Times off the drum land on
    // its first or last side.
    const float wanted = static_cast<float>(Chronos::GetPlayTime() - StartValue) / ValueToIncrementBy;
    angle = std::clamp(wanted, 0.0f, TotalSides - 1.0f) * AngleStep;
    // Noted here so that opening the drum makes no tick.
    shownSide = GetSide();
    Show();
}

int UITimeScroller::GetSide() const {
    // A tap wins over the angle, so the value is the new one at once, while the drum is still
    // turning. Otherwise the nearest side counts: 100 degrees is 2.2 sides, so side 2.
    return picked.value_or(std::clamp(static_cast<int>(std::lround(angle / AngleStep)), 0, TotalSides - 1));
}

void UITimeScroller::Grasp(const Finger& /*finger*/) {
    isHeld = true;
    speed = 0;
    picked.reset();
}

void UITimeScroller::Turn(const Finger& finger) {
    const float way = WayOf(finger).Y * DegreesPerUnit;
    angle = std::clamp(angle + way, 0.0f, (TotalSides - 1) * AngleStep);
    // The speed with which it runs on after release: 25 units in a sixtieth of a second are 5
    // degrees, so 300 a second. The lower limit on the time avoids a division by zero.
    speed = std::clamp(way / std::max(FrameSeconds(), 0.001f), -FastestTurn, FastestTurn);
}

void UITimeScroller::OnFrame() {
    const float seconds = FrameSeconds();
    if (!isHeld && !picked && std::abs(speed) > SlowestRun) {
        angle = std::clamp(angle + speed * seconds, 0.0f, (TotalSides - 1) * AngleStep);
        // The limit of 1 keeps a long frame from turning the speed round; below, it keeps the drum
        // from swinging past its goal.
        speed *= 1 - std::min(StopSpeed * seconds, 1.0f);
    } else if (!isHeld) {
        const float goal = static_cast<float>(GetSide()) * AngleStep;
        angle += (goal - angle) * std::min(SettlingSpeed * seconds, 1.0f);
    }
    // Compares the side of the last frame with the present one, whatever moved it. Several sides
    // passed in one frame make one tick.
    if (std::exchange(shownSide, GetSide()) != GetSide()) SoundManager::ContinueSound(GetSound("effects/Tick"));
    Show();
}

// What is on the far side of the drum is not seen.
void UITimeScroller::Show() {
    const float radius = GetBox().GetSize().Y * 0.42f;
    for (int i = 0; i < TotalSides; ++i) {
        Label& side = *sides[static_cast<std::size_t>(i)];
        // Zero for the side in front. A side 45 degrees away has a cosine of 0.71: it stands 0.71
        // of the radius off the middle, at 0.71 of its height and 0.88 of its width.
        const float turned = ToRadians(angle - AngleStep * static_cast<float>(i));
        const float height = std::cos(turned);
        side.Object().SetActive(height > 0.05f);
        side.GetBox().SetPosition({0, radius * std::sin(turned)});
        side.Object().Transform.Scale = {0.6f + 0.4f * height, height, 1};
        side.Tint = i == GetSide() && !isHeld ? CorporateColors::ZendaRebrandColours::green
                                              : CorporateColors::ZendaRebrandColours::lightGrey;
        // Comes after the colour, which would overwrite the alpha.
        side.Tint.A = std::clamp(height * 1.3f, 0.0f, 1.0f);
    }
}

}  // namespace App
