/*
 * Gives a brush the defaults of its model and guards the numbered access of the app, where a
 * number or value out of range changes nothing.
 */
#include "sim/brush/Settings.h"

namespace Sim {

namespace {

// The first settings take four bytes, the next two, and the rest one.
bool Fits(int number, std::int32_t value) {
    constexpr int FirstOfTwoBytes = 20;
    constexpr int FirstOfOneByte = 30;
    if (number < FirstOfTwoBytes) return true;
    // Setting 23 takes up to 65535, setting 40 only up to 255.
    return value >= 0 && value <= (number < FirstOfOneByte ? 0xffff : 0xff);
}

}  // namespace

Settings::Settings(const ModelFacts& model) {
    Set(Setting::TargetSessionDuration, 120);
    Set(Setting::OfflineActivationTime, 5);
    Set(Setting::OfflineStopTime, 200);
    Set(Setting::OfflineMode, model.OfflineMode);
    if (model.IsElectric()) {
        Set(Setting::MotorMode, static_cast<int>(MotorMode::Sensitive));
        Set(Setting::DefaultMotorPower, model.IsAdults() ? 35 : 93);
    }
    // Without this the first restart would copy the zeroed array over these defaults.
    Save();
}

std::optional<std::int32_t> Settings::Read(int number) const {
    if (number < 0 || number >= Count) return std::nullopt;
    return inUse[number];
}

bool Settings::Write(int number, std::int32_t value) {
    if (number < 0 || number >= Count || !Fits(number, value)) return false;
    inUse[number] = value;
    return true;
}

}  // namespace Sim
