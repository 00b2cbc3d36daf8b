#include "sdk/core/device/DeviceParameter.h"

#include <fmt/format.h>

namespace Molarix::Mobile::SDK::Core {

namespace {

ParameterType TypeOf(int index) {
    if (index < 20) return ParameterType::Param32bit;
    if (index < 30) return ParameterType::Param16bit;
    return ParameterType::Param8bit;
}

}  // namespace

DeviceParameter::DeviceParameter(int index) : type(TypeOf(index)) {}

void DeviceParameter::SetName(std::string_view text) {
    name = text.substr(0, 25);
}

void DeviceParameter::SetValue(int newValue) {
    value = newValue;
    valueRead = true;
}

std::string DeviceParameter::ToString() const {
    const std::string label = fmt::format("{:<29}", "(" + name + "): ");
    if (!valueRead) return label + "?";
    const int bits = 8 << static_cast<int>(type);
    return fmt::format("{}{:>12} / 0x{:0{}X} [{} bit]", label, value, static_cast<unsigned>(value), bits / 4, bits);
}

}  // namespace Molarix::Mobile::SDK::Core
