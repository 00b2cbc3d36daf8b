#pragma once

#include "engine/core/Loop.h"
#include "sim/brush/BrushModel.h"

namespace Sim {

// Empties while the motor runs and fills on the charger.
class Battery {
public:
    Battery(const ModelFacts& model, float charge) : model(model), charge(charge) {}

    float GetCharge() const;  // from 0 to 1
    void SetCharge(float share);
    float GetVoltage() const;  // as the sensor counts, unloaded

    bool IsCharging() const { return isCharging; }
    void SetCharging(bool charging);
    void SetLoaded(bool loaded);

    int GetStatus() const;  // as the brush reports it

private:
    const ModelFacts& model;
    float charge;
    Engine::SteadyTime since = Engine::Loop::Current().Now();
    bool isCharging = false;
    bool isLoaded = false;
};

}  // namespace Sim
