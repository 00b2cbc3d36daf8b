/*
 * Works out from the settings and the model's facts what a running motor adds to the sensors and
 * to the status packet. GetCurrent and GetCalibration share one load table and one voltage, so
 * that a reading fits the calibration it is compared with.
 */
#include "sim/brush/Motor.h"

#include <algorithm>

namespace Sim {

namespace {

// The kids' motor works harder under load, the adults' is slowed down and takes less.
struct Load {
    float Free;
    float Pressed;
    float Newtons;
    float CurrentPerVoltage;
};
constexpr Load KidsLoad = {45, 85, 5, 0.328f};
constexpr Load AdultsLoad = {100, 70, 3, 0.5f};

const Load& LoadOf(const ModelFacts& model) {
    return model.IsAdults() ? AdultsLoad : KidsLoad;
}

float CalibrationVoltage(const ModelFacts& model) {
    return model.Voltage.At(0.9f);
}

}  // namespace

float Motor::GetShake() const {
    const bool isStrong = settings.Get(Setting::MotorMode) == static_cast<int>(MotorMode::Power);
    return isRunning && isStrong && model.Model == Model::Plover ? 18.5f : 0;
}

float Motor::GetCurrent(float newtons, float voltage) const {
    if (!isRunning) return 0;
    const Load& load = LoadOf(model);
    const float share = model.IsAdults() ? 1 : static_cast<float>(GetPower()) / 100;
    // A straight line through both loads, going on beyond them: for kids, 2.5 N gives 45 + 40 / 2
    // = 65, which at 80 percent power and the calibration voltage makes 52.
    const float pressed = load.Free + (load.Pressed - load.Free) * newtons / load.Newtons;
    const float current = pressed * share + (voltage - CalibrationVoltage(model)) * load.CurrentPerVoltage;
    // A running motor never reads 0, and the result fits into a byte.
    return std::clamp(current, 1.0f, 255.0f);
}

std::array<Byte, 4> Motor::GetCalibration() const {
    const Load& load = LoadOf(model);
    const Byte voltage = static_cast<Byte>(CalibrationVoltage(model));
    return {static_cast<Byte>(load.Free), static_cast<Byte>(load.Pressed), voltage, voltage};
}

}  // namespace Sim
