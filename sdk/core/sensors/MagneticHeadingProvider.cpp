/*
 * Polls the phone's compass every 50 ms in a task that the constructor starts, and averages the
 * kept readings as directions when asked.
 */
#include "sdk/core/sensors/MagneticHeadingProvider.h"

#include <cmath>
#include <optional>

#include "engine/core/Geometry.h"
#include "engine/core/Waits.h"

namespace Molarix::Mobile::SDK::Core {

MagneticHeadingProvider::MagneticHeadingProvider(const Engine::Phone& phone) : phone(phone) {
    scope.Start(ReadHeading());
}

Engine::Task<> MagneticHeadingProvider::ReadHeading() {
    while (true) {
        if (const std::optional<float> heading = phone.GetMagneticHeading()) samples.Push(*heading);
        co_await Engine::GameTime(std::chrono::milliseconds(50));
    }
}

// The mean of 170 and -170 degrees is 180, not 0.
float MagneticHeadingProvider::GetMagneticHeading() const {
    // Each heading becomes a unit vector: 170 and -170 add up to about (-1.97, 0), which atan2
    // reads as 180. Without samples the sum stays zero and so does the result.
    Engine::Vector2 sum;
    for (const float heading : samples) {
        const float angle = Engine::ToRadians(heading);
        sum += Engine::Vector2(std::cos(angle), std::sin(angle));
    }
    return Engine::ToDegrees(std::atan2(sum.Y, sum.X));
}

}  // namespace Molarix::Mobile::SDK::Core
