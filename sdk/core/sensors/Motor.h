#pragma once

#include "engine/core/Bytes.h"
#include "engine/core/Event.h"
#include "sdk/core/device/DeviceConfiguration.h"

namespace Molarix::Mobile::SDK::Core {

// What the motor does, and in which mode it should.
//
// The mode is not measured: it belongs to the model's configuration, which follows the modes
// that the app sets and that this stage reports when the button on the brush was used.
class Motor {
public:
    // Comes with every packet until the configuration has the mode.
    Engine::Event<MotorMode> MotorModeChangedByButton;

    void Initialise(const DeviceConfiguration& deviceConfiguration);
    void ProcessMeasurement(Engine::ByteView packet);

    MotorMode GetMode() const;
    int GetTargetPowerLevel() const;

    MotorState GetState() const { return state; }
    int GetCurrentRaw() const { return currentRaw; }
    float GetCurrentFiltered() const { return currentFiltered; }
    int GetPowerLevel() const { return powerLevel; }

private:
    const MotorConfiguration* configuration = nullptr;
    MotorState state = MotorState::None;
    int currentRaw = 0;
    float currentFiltered = 0;
    int powerLevel = 0;
};

}  // namespace Molarix::Mobile::SDK::Core
