#pragma once

#include <chrono>
#include <cstdint>

#include "engine/core/Time.h"

namespace Molarix::Mobile::SDK::Core {

// What a brush's clock counts its seconds from, once it has been set.
inline constexpr Engine::Instant MolarixReferenceTime = std::chrono::sys_days(std::chrono::year(2017) / 1 / 1);

constexpr std::uint32_t ToDeviceTime(Engine::Instant utc) {
    return static_cast<std::uint32_t>(std::chrono::floor<std::chrono::seconds>(utc - MolarixReferenceTime).count());
}

}  // namespace Molarix::Mobile::SDK::Core
