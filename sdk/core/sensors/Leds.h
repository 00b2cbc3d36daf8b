#pragma once

namespace Molarix::Mobile::SDK::Core {

// Which of the brush's sector lights are on, as last told to it.
struct Leds {
    bool SectorTop = false;
    bool SectorBottom = false;
    bool SectorLeft = false;
    bool SectorRight = false;

    bool operator==(const Leds&) const = default;
};

}  // namespace Molarix::Mobile::SDK::Core
