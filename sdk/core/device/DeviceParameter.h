#pragma once

#include <string>
#include <string_view>

namespace Molarix::Mobile::SDK::Core {

// How much room a parameter has in the brush; it always travels as 32 bits.
enum class ParameterType { Param8bit, Param16bit, Param32bit };

// One numbered setting of a brush, as far as the phone knows it.
class DeviceParameter {
public:
    explicit DeviceParameter(int index);

    ParameterType GetParameterType() const { return type; }

    const std::string& GetName() const { return name; }
    void SetName(std::string_view text);  // keeps the first 25 characters

    int GetValue() const { return value; }
    void SetValue(int newValue);
    bool IsValueRead() const { return valueRead; }

    bool ValueChanged = false;  // written to the brush and not yet read back

    std::string ToString() const;

private:
    ParameterType type;
    std::string name;
    int value = 0;
    bool valueRead = false;
};

}  // namespace Molarix::Mobile::SDK::Core
