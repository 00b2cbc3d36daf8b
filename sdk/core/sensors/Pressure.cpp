/*
 * Judges the pressure packet by packet. ProcessMeasurement smooths the brush's own estimate, waits
 * until calibration, battery and mode are known, disables the stage if it can't judge, and
 * otherwise takes a reading, renews the limit and counts the readings beyond it. Initialise has to
 * come before the first packet, because the configuration is used without a check there.
 */
#include "sdk/core/sensors/Pressure.h"

#include <algorithm>
#include <cmath>

#include "sdk/core/logging/Logger.h"
#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

namespace {

// What the motor of an adults' brush is taken to draw until it is measured.
constexpr float CurrentAtStart = 80;

// Of what a brush itself takes for the force.
constexpr int LimitOfForceEstimate = 180;

// Cuts the fraction. Calibrations come from outside and may lead to anything.
int ToCurrent(double value) {
    // Casting a double beyond the range of int is undefined, hence the clamp. NaN would pass
    // through the clamp and needs its own case.
    constexpr double most = 1'000'000;
    return std::isnan(value) ? 0 : static_cast<int>(std::clamp(value, -most, most));
}

}  // namespace

void Pressure::Initialise(const DeviceConfiguration& deviceConfiguration) {
    configuration = &deviceConfiguration;
    Enable();
}

void Pressure::Enable() {
    if (enabled) return;
    LogDebug("Enabling pressure sensor.");
    // Starts with an empty window, so readings from before a pause don't count. Its size is fixed
    // here until the next Enable.
    readings = Engine::RingBuffer<float>(configuration->IsAdults() ? coefficients.PastSamplesCount : 20);
    filteredCurrent = CurrentAtStart;
    enabled = true;
}

void Pressure::Disable() {
    if (!enabled) return;
    LogDebug("Disabling pressure sensor.", {{"calibrationDataValid", calibration && calibration->IsValid},
                                            {"batteryLevel", battery.GetLevel()},
                                            {"motorMode", motor.GetMode()}});
    pressure = BrushingPressure::None;
    enabled = false;
}

void Pressure::Mute() {
    if (muted) return;
    LogDebug("Muting pressure sensor.");
    muted = true;
}

void Pressure::Unmute() {
    if (!muted) return;
    LogDebug("Unmuting pressure sensor.");
    muted = false;
}

void Pressure::ProcessMeasurement(Engine::ByteView packet) {
    if (!configuration->IsElectric() || packet.size() <= PacketByte::ForceEstimate) return;
    forceEstimateFiltered = packet[PacketByte::ForceEstimate] * (1 - 0.9f) + forceEstimateFiltered * 0.9f;

    // While one of these is missing the stage just waits. Going on would dereference an empty
    // calibration or disable the stage before it had a chance to judge.
    const bool isKnown = calibration && battery.GetLevel() != BatteryLevel::None && motor.GetMode() != MotorMode::None;
    if (!isKnown) return;
    DisableIfUnfit();
    if (enabled) Evaluate();
}

// From the third generation on, a kids' brush without calibration is judged by its own estimate.
bool Pressure::IsJudgedByCurrent() const {
    return configuration->IsAdults() || configuration->DeviceGeneration <= DeviceGeneration::Gen2 ||
           calibration->IsValid;
}

bool Pressure::CanJudge() const {
    // May be asked before Initialise, hence the null check. The calibration has to be there before
    // IsJudgedByCurrent looks into it.
    return configuration != nullptr && configuration->IsElectric() && calibration &&
           (!IsJudgedByCurrent() || calibration->IsValid);
}

void Pressure::DisableIfUnfit() {
    const bool isBatteryWeak = battery.GetLevel() <= BatteryLevel::Low;
    const bool isWrongMode = configuration->IsAdults() && motor.GetMode() != MotorMode::Power;
    if (isBatteryWeak || !CanJudge() || isWrongMode) Disable();
}

void Pressure::Evaluate() {
    TakeReading();
    UpdateLimit();
    if (motor.GetState() != MotorState::Running) {
        pressure = BrushingPressure::None;
    } else {
        pressure = IsTooHard() ? BrushingPressure::High : BrushingPressure::Good;
    }
}

void Pressure::TakeReading() {
    if (!configuration->IsAdults()) {
        readings.Push(IsJudgedByCurrent() ? motor.GetCurrentFiltered() : forceEstimateFiltered);
    } else if (motor.GetState() == MotorState::Running) {
        // Pushed before this packet's current is mixed in, so the first reading after a start is
        // CurrentAtStart.
        readings.Push(filteredCurrent);
        const float alpha = coefficients.FilterAlpha;
        filteredCurrent = alpha * filteredCurrent + (1 - alpha) * motor.GetCurrentRaw();
    } else {  // a resting motor draws nothing, which would pass for a pressed one at the next start
        readings.Clear();
        filteredCurrent = CurrentAtStart;
    }
}

void Pressure::UpdateLimit() {
    const std::optional<int> newLimit = configuration->IsAdults() ? LimitOfAdultsBrush()
                                        : IsJudgedByCurrent()     ? LimitOfKidsBrush()
                                                                  : LimitOfForceEstimate;
    // Renewed with each evaluated packet, since voltage, mode and direction change, but logged
    // only when the number differs.
    if (!newLimit || newLimit == limit) return;
    limit = newLimit;
    if (!IsLogged(LogLevel::Trace)) return;
    LogTrace("Pressure limit set.", {{"CurrentRaw", motor.GetCurrentRaw()},
                                     {"CurrentFiltered", motor.GetCurrentFiltered()},
                                     {"pressureLimit", *limit}});
}

bool Pressure::IsTooHard() const {
    if (!limit) return false;
    const bool isAdults = configuration->IsAdults();
    const auto beyond = std::ranges::count_if(
        readings, [isAdults, limit = *limit](float reading) { return isAdults ? reading < limit : reading > limit; });
    // A kids' brush needs 10 of its 20 readings; they need not be consecutive.
    return beyond >= (isAdults ? coefficients.PastSamplesThreshold : 10);
}

std::optional<int> Pressure::LimitOfKidsBrush() const {
    constexpr float currentPerVoltage = 0.328f;
    const MotorMode mode = motor.GetMode();
    const bool isGentle = mode == MotorMode::Massage || mode == MotorMode::Sensitive;
    if (!isGentle && mode != MotorMode::Power) return std::nullopt;
    // Written as a negation so that NaN is turned away together with zero, by which the slope
    // below would be divided.
    if (!(calibration->CalibrationForce > 0)) return std::nullopt;

    const PressureConfiguration& thresholds = configuration->Peripherals.Pressure;
    const float force = isGentle ? thresholds.SensitiveModeThresholdForce : thresholds.CleanModeThresholdForce;
    const float duty = motor.GetTargetPowerLevel() / 100.0f;
    const float loaded = calibration->LoadedCurrent * duty;
    const float unloaded = calibration->UnloadedCurrent * duty;
    const float currentPerForce = (loaded - unloaded) / calibration->CalibrationForce;
    // With 60 unloaded, 100 loaded at 5 N and full power, 1.5 N gives 60 + 1.5 * 8 = 72.
    // Calibrated at voltage 200 and now at 210, this becomes 75.28, cut to 75, and in Power 77.25,
    // cut to 77.
    const int scaledByForce = ToCurrent(unloaded + force * currentPerForce);
    const float atNoVoltage = scaledByForce - calibration->LoadedVoltage * currentPerVoltage;
    const int scaledByVoltage = ToCurrent(battery.GetVoltageRaw() * currentPerVoltage + atNoVoltage);

    if (!isGentle) return ToCurrent(scaledByVoltage * 1.03);
    const int current = ToCurrent(scaledByVoltage * 0.9);
    // Each step cuts its fraction, so the factors can't be merged: 75 becomes 67 and then 56,
    // while 75 * 0.9 * 0.85 would give 57.
    return calibration->LoadedCurrent > 90 ? ToCurrent(current * 0.85) : current;
}

std::optional<int> Pressure::LimitOfAdultsBrush() const {
    if (!(calibration->CalibrationForce > 0)) return std::nullopt;
    const float modifier = coefficients.DirectionModifiers[direction.GetBrushingDirection()];
    // A limit of 0 replaces the old one, unlike nothing, and no current of 0 or more is below it,
    // so this direction does not count as pressed too hard.
    if (modifier == 0) return 0;

    const float unloaded = calibration->UnloadedCurrent;
    const float currentPerForce = (calibration->LoadedCurrent - unloaded) / calibration->CalibrationForce;
    // The slope is negative, as the loaded current is the smaller one: 120 unloaded, 80 at 3 N,
    // 3.2 N, a modifier of 1 and 10 more voltage give 5 - 42.67 + 120, cut to 82.
    return ToCurrent((battery.GetVoltageFiltered() - calibration->LoadedVoltage) * 0.5f +
                     modifier * (coefficients.ThresholdForce * currentPerForce) + unloaded);
}

}  // namespace Molarix::Mobile::SDK::Core
