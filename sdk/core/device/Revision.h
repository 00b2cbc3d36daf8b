#pragma once

#include <optional>
#include <string>

#include "engine/core/Version.h"
#include "sdk/core/device/DeviceInfo.h"

// Brushes of one model were built with different boards, which need different firmware. They
// are told apart by their identity and by the accelerometer that their packets name.

namespace Molarix::Mobile::SDK::Core {

enum class AvocetRevision { Original, ZendaRebranded, Kxtj };
enum class CurlewRevision { Original, RoRadod, Kxtj };

// Throws std::logic_error when no packet has named the accelerometer yet, as in the bootloader.
int CalculateRevision(const DeviceInfo& info, AccelerometerType accelerometer);

std::string GetRevisionString(DeviceModel model, int revision);

// The oldest firmware that the brush's revision accepts, if it asks for one. Throws like
// CalculateRevision.
std::optional<Engine::Version> GetMinimumRequiredFirmwareVersion(const DeviceInfo& info,
                                                                 AccelerometerType accelerometer);

}  // namespace Molarix::Mobile::SDK::Core
