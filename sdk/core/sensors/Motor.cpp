/*
 * Reads the motor's state, current and power from each packet, and raises an event when the packet
 * names another mode than the configuration. It never stores that mode itself.
 */
#include "sdk/core/sensors/Motor.h"

#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

void Motor::Initialise(const DeviceConfiguration& deviceConfiguration) {
    configuration = &deviceConfiguration.Peripherals.Motor;
}

void Motor::ProcessMeasurement(Engine::ByteView packet) {
    // The highest index of this block, so the check covers the flags and the current as well.
    if (packet.size() <= PacketByte::MotorPower) return;
    state = (packet[PacketByte::Flags] & 0x10) != 0 ? MotorState::Running : MotorState::Stopped;
    currentRaw = packet[PacketByte::MotorCurrent];
    // A fifth of each new value: a steady 100 after 0 gives 20, then 36.
    currentFiltered = currentRaw * (1 - 0.8f) + currentFiltered * 0.8f;
    powerLevel = packet[PacketByte::MotorPower];

    if (packet.size() <= PacketByte::MotorMode) return;
    const auto mode = static_cast<MotorMode>(packet[PacketByte::MotorMode]);
    // The byte may hold any number, so the cast alone doesn't make it a mode.
    const bool isMode = mode > MotorMode::None && mode <= MotorMode::UltraSensitive;
    if (isMode && mode != GetMode()) MotorModeChangedByButton.Raise(mode);
}

MotorMode Motor::GetMode() const {
    return configuration != nullptr ? configuration->TargetMotorMode : MotorMode::None;
}

int Motor::GetTargetPowerLevel() const {
    return configuration != nullptr ? configuration->TargetPowerLevel : 0;
}

}  // namespace Molarix::Mobile::SDK::Core
