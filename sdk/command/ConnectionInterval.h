#pragma once

#include <cstdint>

#include "sdk/core/device/DeviceEnums.h"

namespace Molarix::Mobile::SDK {

// Between two meetings of phone and brush on the air, in the radio's units of 1.25 ms. Fast for long
// transfers; the default spares the brush's battery.
inline constexpr std::uint16_t FastInterval = 12;
inline constexpr std::uint16_t DefaultInterval = 40;
inline constexpr std::uint16_t SlowInterval = 100;

// Whether a brush can write its flash only while it is met at the slow interval.
constexpr bool NeedsSlownessToSave(Core::DeviceModel model) {
    return model == Core::DeviceModel::Dunlin;
}

// After how much silence a link ends, in units of 10 ms.
inline constexpr std::uint16_t UsualTimeout = 400;
inline constexpr std::uint16_t TimeoutBeforeLeaving = 200;

}  // namespace Molarix::Mobile::SDK
