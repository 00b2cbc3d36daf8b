#pragma once

#include <optional>

#include "engine/core/Bytes.h"
#include "engine/core/RingBuffer.h"
#include "sdk/core/device/CalibrationData.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/sensors/Battery.h"
#include "sdk/core/sensors/Direction.h"
#include "sdk/core/sensors/Motor.h"

namespace Molarix::Mobile::SDK::Core {

// Whether the brush is pressed too hard onto the teeth.
//
// Only electric brushes can tell, by the current of their motor: it rises in a kids' brush
// that is pressed and falls in an adults' one. The current that is too much depends on the
// calibration of the individual brush, its battery and its motor's power. Several of the last
// readings have to be beyond it.
//
// A weak battery, a missing calibration or, for adults, any mode but Power disables the stage
// until somebody enables it again.
class Pressure {
public:
    Pressure(const Battery& battery, const Motor& motor, const Direction& direction)
        : battery(battery), motor(motor), direction(direction) {}

    void Initialise(const DeviceConfiguration& deviceConfiguration);
    void ProcessMeasurement(Engine::ByteView packet);

    Core::BrushingPressure GetBrushingPressure() const { return pressure; }
    // What the brush itself takes for the force, without unit.
    float GetForceEstimateFiltered() const { return forceEstimateFiltered; }

    // Nothing until the calibration is known, and then nothing is judged.
    const std::optional<PressureCalibrationData>& GetCalibrationData() const { return calibration; }
    void SetCalibrationData(const PressureCalibrationData& data) { calibration = data; }
    const PressureCoefficients& GetCoefficients() const { return coefficients; }
    // Those of a stored record, which has to be usable.
    void SetCoefficients(const PressureCoefficients& newCoefficients) { coefficients = newCoefficients; }

    // Whether the brush is of a kind, and calibrated, so that it can be judged at all.
    bool CanJudge() const;
    bool IsEnabled() const { return enabled; }
    void Enable();
    void Disable();

    // A muted stage goes on judging; nobody should be warned about it.
    bool IsMuted() const { return muted; }
    void Mute();
    void Unmute();

private:
    bool IsJudgedByCurrent() const;
    void DisableIfUnfit();
    void Evaluate();
    void TakeReading();
    void UpdateLimit();  // the old one stays where none can be computed
    bool IsTooHard() const;

    // The current beyond which the pressure is too high; nothing where it can't be computed.
    std::optional<int> LimitOfKidsBrush() const;
    std::optional<int> LimitOfAdultsBrush() const;

    const Battery& battery;
    const Motor& motor;
    const Direction& direction;
    const DeviceConfiguration* configuration = nullptr;
    std::optional<PressureCalibrationData> calibration;
    PressureCoefficients coefficients;
    bool enabled = false;
    bool muted = false;
    float forceEstimateFiltered = 0;
    float filteredCurrent = 0;
    Engine::RingBuffer<float> readings{0};
    std::optional<int> limit;
    Core::BrushingPressure pressure = BrushingPressure::None;
};

}  // namespace Molarix::Mobile::SDK::Core
