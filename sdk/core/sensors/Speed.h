#pragma once

#include "engine/core/Bytes.h"
#include "sdk/core/device/DeviceConfiguration.h"
#include "sdk/core/sensors/Direction.h"

namespace Molarix::Mobile::SDK::Core {

// How vigorously the brush is being moved. The first brushes leave the computing to the phone;
// the later ones send the dynamics themselves.
class Speed {
public:
    explicit Speed(const Direction& direction) : direction(direction) {}

    void Initialise(const DeviceConfiguration& deviceConfiguration) { configuration = &deviceConfiguration; }
    void ProcessMeasurement(Engine::ByteView packet);

    Core::BrushingSpeed GetBrushingSpeed() const { return speed; }
    float GetDynamicsFiltered() const { return dynamicsFiltered; }

    // How good the technique is, from 50 to 100: best at a calm, steady pace.
    float GetCurrentTechnicalScore() const;

private:
    Core::BrushingSpeed Classify() const;
    int Dynamics() const { return static_cast<int>(dynamicsFiltered * 1000); }

    const Direction& direction;
    const DeviceConfiguration* configuration = nullptr;
    float dynamicsFiltered = 0;
    Core::BrushingSpeed speed = BrushingSpeed::None;
};

}  // namespace Molarix::Mobile::SDK::Core
