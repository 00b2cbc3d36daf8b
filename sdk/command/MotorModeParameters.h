#pragma once

#include <vector>

#include "sdk/command/Memory.h"
#include "sdk/core/device/DeviceConfiguration.h"

namespace Molarix::Mobile::SDK {

struct ParameterValue {
    PersistentParameter Id;
    int Value = 0;

    bool operator==(const ParameterValue&) const = default;
};

// What has to stand in a brush of that model for it to run in a motor mode, in the order in
// which it is written. Empty for None.
std::vector<ParameterValue> GetMotorModeParameters(const Core::DeviceConfiguration& configuration,
                                                   Core::MotorMode mode);

}  // namespace Molarix::Mobile::SDK
