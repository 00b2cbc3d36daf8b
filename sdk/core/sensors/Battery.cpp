/*
 * Turns the voltage byte of a packet into a steady battery level. ProcessMeasurement smooths the
 * voltage, sorts it into a level and counts sightings until that level takes over; status and
 * charger chip come from other bytes of the packet. Initialise has to come first, since Classify
 * reads the limits from the configuration.
 */
#include "sdk/core/sensors/Battery.h"

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

void Battery::ProcessMeasurement(Engine::ByteView packet) {
    if (packet.size() <= PacketByte::Voltage || packet.size() <= byteLocation) return;
    FilterVoltage(packet[byteLocation]);
    // A voltage in a gap is skipped: it neither adds to the count nor resets it.
    if (const BatteryLevel seen = Classify(); seen != BatteryLevel::None) CountLevel(seen);
    if (packet.size() > PacketByte::Flags) status = static_cast<BatteryStatus>(packet[PacketByte::Flags] & 0x0F);
    if (packet.size() > PacketByte::Chips) ReadChargerType(packet[PacketByte::Chips]);
}

void Battery::FilterVoltage(int voltage) {
    voltageRaw = voltage;
    // 0 means no value yet. The first voltage is taken whole, so the average need not climb from
    // 0.
    if (voltageFiltered == 0) voltageFiltered = voltage;
    voltageFiltered = voltageFiltered * 0.8f + voltage * (1 - 0.8f);
}

BatteryLevel Battery::Classify() const {
    float voltage = voltageFiltered;
    if (configuration->IsElectric() && Has(configuration->DeviceType, DeviceType::Kids)) {
        // Makes up for the drop under load: a filtered current of 100 adds 7.5.
        voltage += motor.GetCurrentFiltered() * 0.06f * 1.25f;
    }
    const BatteryConfiguration& limits = configuration->Peripherals.Battery;
    // Say the limits are 80, 100 and 120 and the hysteresis is 10: then 99 is Low, 105 is in a gap
    // and 110 is Good. Before the first level there are no gaps, and 105 is Good.
    const int hysteresis = level == BatteryLevel::None ? 0 : limits.Hysteresis;
    if (voltage < limits.CriticalLevel) return BatteryLevel::Critical;
    if (voltage >= limits.CriticalLevel + hysteresis && voltage < limits.LowLevel) return BatteryLevel::Low;
    if (voltage >= limits.LowLevel + hysteresis && voltage < limits.HighLevel) return BatteryLevel::Good;
    if (voltage >= limits.HighLevel + hysteresis) return BatteryLevel::High;
    return BatteryLevel::None;
}

void Battery::CountLevel(BatteryLevel seen) {
    if (seen != countedLevel) {
        countedLevel = seen;
        count = 0;
    }
    // Fifteen sightings raise the count to 15, and the sixteenth makes the level current.
    if (count < 15) {
        ++count;
    } else if (seen != level) {
        level = seen;
        LogDebug("Battery level changed.", {{"newLevel", level}});
    }
}

void Battery::ReadChargerType(int chips) {
    // The two bits above these belong to the accelerometer's type.
    const int chip = chips & 0x3F;
    const Core::ChargerType chargerTypeRead = chip == 10 || chip == 20   ? ChargerType::TI
                                              : chip == 11 || chip == 21 ? ChargerType::ST
                                                                         : ChargerType::Unknown;
    if (chargerTypeRead == chargerType) return;
    LogDebug("Charger IC type read.", {{"chargerTypeRead", chargerTypeRead}});
    chargerType = chargerTypeRead;
}

}  // namespace Molarix::Mobile::SDK::Core
