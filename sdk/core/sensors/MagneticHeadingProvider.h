#pragma once

#include "engine/core/RingBuffer.h"
#include "engine/core/Task.h"
#include "engine/device/Phone.h"

namespace Molarix::Mobile::SDK::Core {

// Which way the phone points: its compass, averaged over the last 1.5 seconds.
class MagneticHeadingProvider {
public:
    explicit MagneticHeadingProvider(const Engine::Phone& phone);

    // In degrees from north, from -180 to 180; 0 where there is no compass.
    float GetMagneticHeading() const;

private:
    Engine::Task<> ReadHeading();

    const Engine::Phone& phone;
    Engine::RingBuffer<float> samples{30};
    Engine::TaskScope scope;
};

}  // namespace Molarix::Mobile::SDK::Core
