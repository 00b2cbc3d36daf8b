#pragma once

#include <cstddef>

#include "engine/core/Bytes.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/sensors/Motor.h"
#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

// How full the battery is.
//
// The voltage wavers, and a running motor pulls it down. So it is smoothed, a level has to be
// seen in 16 packets in a row, and once there is a level, the way up needs a little more
// voltage than the way down.
class Battery {
public:
    explicit Battery(const Motor& motor) : motor(motor) {}

    void Initialise(const DeviceConfiguration& deviceConfiguration) { configuration = &deviceConfiguration; }
    void ProcessMeasurement(Engine::ByteView packet);

    BatteryLevel GetLevel() const { return level; }
    int GetVoltageRaw() const { return voltageRaw; }
    float GetVoltageFiltered() const { return voltageFiltered; }
    BatteryStatus GetStatus() const { return status; }
    Core::ChargerType GetChargerType() const { return chargerType; }

    // Some old firmware puts the voltage elsewhere.
    void SetByteLocation(std::size_t location) { byteLocation = location; }

private:
    void FilterVoltage(int voltage);
    // None while the voltage is in a gap between two levels.
    BatteryLevel Classify() const;
    void CountLevel(BatteryLevel seen);
    void ReadChargerType(int chips);

    const Motor& motor;
    const DeviceConfiguration* configuration = nullptr;
    std::size_t byteLocation = PacketByte::Voltage;
    int voltageRaw = 0;
    float voltageFiltered = 0;
    BatteryLevel level = BatteryLevel::None;
    BatteryLevel countedLevel = BatteryLevel::None;
    int count = 0;
    BatteryStatus status = BatteryStatus::None;
    Core::ChargerType chargerType = ChargerType::Unknown;
};

}  // namespace Molarix::Mobile::SDK::Core
