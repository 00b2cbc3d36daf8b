/*
 * Rolls dice for what happens to each transmission and marks the outcome on it. Notifications can
 * be spoiled in several ways at once, answers can fail or get lost, and the phone's own requests
 * pass unmarked.
 */
#include "sim/brush/Air.h"

namespace Sim {

std::string_view FailureText(Transmission::Subject about) {
    switch (about) {
        case Transmission::Subject::Read:
            return Engine::BleErrorText::ReadFailed;
        case Transmission::Subject::Write:
            return Engine::BleErrorText::WriteFailed;
        default:
            return Engine::BleErrorText::SubscribeFailed;
    }
}

void Air::Carry(Transmission& transmission) {
    if (transmission.About == Transmission::Subject::Notification) {
        Spoil(transmission);
    } else if (transmission.IsFromPeripheral) {
        if (Random.Chance(Weather.Failing)) transmission.HasFailed = true;
        // A failed write is not lost as well, so its error stays visible to the phone.
        const bool isConfirmation = transmission.About == Transmission::Subject::Write && !transmission.HasFailed;
        if (isConfirmation && Random.Chance(Weather.Unconfirmed)) transmission.IsLost = true;
    }
    // Comes after the dice, so handlers see the outcome and can overrule it.
    Said.Raise(transmission);
}

void Air::Spoil(Transmission& notification) {
    if (Random.Chance(Weather.Lost)) notification.IsLost = true;
    if (Random.Chance(Weather.Late)) {
        notification.Lateness = std::chrono::duration_cast<Duration>(Weather.MostLateness * Random.Unit());
    }
    if (Random.Chance(Weather.Doubled)) notification.Copies = 2;
    if (Random.Chance(Weather.Cut)) {
        notification.Value.resize(Random.Range(0, static_cast<int>(notification.Value.size())));
    }
}

bool Air::Reaches(int rssi) {
    constexpr int Clear = -85;
    if (rssi >= Clear) return true;
    // Falls evenly from 1 at Clear to 0 at OutOfReach; halfway between, every second try gets
    // through on average.
    const float clearness = static_cast<float>(rssi - Peripheral::OutOfReach) / (Clear - Peripheral::OutOfReach);
    return clearness > 0 && Random.Chance(clearness);
}

}  // namespace Sim
