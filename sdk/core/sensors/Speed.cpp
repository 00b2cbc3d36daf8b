/*
 * Smooths how vigorously the brush is moved and derives a speed class and a technique score from
 * it, both in thousandths. Gen1 takes the dynamics from the direction stage, which therefore has
 * to see the packet first; a packet that is too short changes nothing.
 */
#include "sdk/core/sensors/Speed.h"

#include <algorithm>

#include "sdk/core/sensors/StatusPacket.h"

namespace Molarix::Mobile::SDK::Core {

void Speed::ProcessMeasurement(Engine::ByteView packet) {
    const bool isFirstGeneration = configuration->DeviceGeneration == DeviceGeneration::Gen1;
    if (packet.size() <= (isFirstGeneration ? PacketByte::Acceleration + 2 : PacketByte::Dynamics)) return;
    const float dynamics = isFirstGeneration ? direction.GetDynamicsFiltered() : packet[PacketByte::Dynamics] / 100.0f;
    dynamicsFiltered = dynamicsFiltered * 0.92f + dynamics * 0.08f;
    speed = Classify();
}

BrushingSpeed Speed::Classify() const {
    const SpeedConfiguration& limits = configuration->Peripherals.Speed;
    const int dynamics = Dynamics();
    if (dynamics < limits.TargetNoneLimit) return BrushingSpeed::None;
    // A limit of 0 switches this class off, as it does for VeryFast below.
    if (limits.VerySlowLimit != 0 && dynamics <= limits.VerySlowLimit) return BrushingSpeed::VerySlow;
    if (dynamics <= limits.TargetSlowLimit) return BrushingSpeed::Slow;
    if (dynamics <= limits.GoodLimit) return BrushingSpeed::Good;
    if (limits.FastLimit != 0 && dynamics > limits.FastLimit) return BrushingSpeed::VeryFast;
    return BrushingSpeed::Fast;
}

float Speed::GetCurrentTechnicalScore() const {
    const int dynamics = Dynamics();
    if (dynamics < 71 || dynamics > 269) return 50;
    // Rises to 100 at 150, stays there until 190 and falls again; 71 and 269 both give 50.625.
    const double rising = 0.625 * dynamics + 6.25;
    const double falling = -0.625 * dynamics + 218.75;
    return static_cast<float>(std::min({rising, falling, 100.0}));
}

}  // namespace Molarix::Mobile::SDK::Core
