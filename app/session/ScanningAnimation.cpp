/*
 * Lays three circles across its box and in each frame lights one of them, by the time gone by. The
 * colours depend on whether this is the app for adults.
 */
#include "app/session/ScanningAnimation.h"

#include "app/shell/AppStartHook.h"
#include "app/shell/CorporateColors.h"

namespace App {

void ScanningAnimation::OnCreated() {
    for (std::size_t i = 0; i < dots.size(); ++i) {
        // The middle of each third: 1/6, 1/2 and 5/6 of the width.
        const float place = (static_cast<float>(i) + 0.5f) / static_cast<float>(dots.size());
        const float side = GetBox().GetSize().Y;
        dots[i] = &Put<Image>(At({place, 0.5f}, {0, 0}, {side, side}), Shapes::Circle());
        dots[i]->CatchesTouches = false;
    }
}

void ScanningAnimation::OnFrame() {
    constexpr float StepsASecond = 3;
    // The middle dot comes twice, so the light runs back instead of jumping. A full run takes 4/3
    // seconds.
    constexpr std::array<std::size_t, 4> way{0, 1, 2, 1};
    time += FrameSeconds();
    const std::size_t lit = way[static_cast<std::size_t>(time * StepsASecond) % way.size()];
    const bool isAdult = IsAdultApp();
    const Color dark = isAdult ? CorporateColors::RebrandColours::lightBlue : CorporateColors::brivonBlue;
    const Color light = isAdult ? Palette::Ink : Palette::Paper;
    for (std::size_t i = 0; i < dots.size(); ++i) dots[i]->Tint = i == lit ? light : dark;
}

}  // namespace App
