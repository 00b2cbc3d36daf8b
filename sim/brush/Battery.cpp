/*
 * Works out the charge when asked, from the last stored share and the time since then, so nothing
 * has to tick. Each change of rate first stores the charge reached so far, because GetCharge
 * applies the present rate to the whole span.
 */
#include "sim/brush/Battery.h"

#include <algorithm>

#include "engine/core/Since.h"

namespace Sim {

float Battery::GetCharge() const {
    constexpr float FillingPerSecond = 1.0f / (6 * 3600);
    constexpr float UsePerSecond = 1.0f / (2 * 3600);
    // Charging wins over the load. From 0.5, an hour of load alone gives 0.
    const float change = isCharging ? FillingPerSecond : isLoaded ? -UsePerSecond : 0;
    return std::clamp(charge + change * Engine::Seconds(Engine::Since(since)), 0.0f, 1.0f);
}

void Battery::SetCharge(float share) {
    charge = std::clamp(share, 0.0f, 1.0f);
    since = Engine::Loop::Current().Now();
}

float Battery::GetVoltage() const {
    return model.Voltage.At(GetCharge());
}

void Battery::SetCharging(bool charging) {
    SetCharge(GetCharge());
    isCharging = charging;
}

void Battery::SetLoaded(bool loaded) {
    SetCharge(GetCharge());
    isLoaded = loaded;
}

int Battery::GetStatus() const {
    enum { Empty = 1, Low = 2, Full = 4, Charging = 8 };
    const float now = GetCharge();
    if (now > 0.98f) return Full;
    if (isCharging) return Charging;
    return now < 0.05f ? Empty : now < 0.25f ? Low : 0;
}

}  // namespace Sim
