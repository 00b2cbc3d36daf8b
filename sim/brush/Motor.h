#pragma once

#include <array>

#include "sim/brush/Peripheral.h"
#include "sim/brush/Settings.h"

namespace Sim {

// The motor of an electric brush. It feels how hard the bristles press: that changes its
// current, which is all that most brushes know of pressure.
class Motor {
public:
    Motor(const ModelFacts& model, const Settings& settings) : model(model), settings(settings) {}

    bool IsRunning() const { return isRunning; }
    void Switch(bool on) { isRunning = on && model.IsElectric(); }

    int GetPower() const { return settings.Get(Setting::DefaultMotorPower); }  // percent

    // What the brush's sensors feel of the motor, in thousandths of g.
    float GetShake() const;

    // In the counts of the status packet, at this force and battery voltage.
    float GetCurrent(float newtons, float voltage) const;

    // As measured at the factory: current without and with load, then the voltages at that.
    std::array<Byte, 4> GetCalibration() const;

private:
    const ModelFacts& model;
    const Settings& settings;
    bool isRunning = false;
};

}  // namespace Sim
