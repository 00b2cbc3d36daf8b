/*
 * Turns repeated sights of a brush into a verdict on its update and an estimate of the time left.
 * Look restarts the clock for standstill whenever a sight differs from the last one.
 */
#include "app/session/UpdateProgress.h"

namespace App {

namespace {

constexpr Duration LongestStandstill = 1min;  // a computer may take that long to connect a bootloader
constexpr Duration LongestOutage = 5s;        // of an adapter that only starts anew
constexpr Duration BetweenMeasurements = 500ms;

}  // namespace

UpdateProgress::Outcome UpdateProgress::Look(Sight now, SteadyTime time) {
    const bool isAway = now.Connection < ConnectionState::Ready;
    // Keeps the progress from jumping while the brush is away.
    if (isAway) now.Share = last.Share;
    if (!lastChange || now != last) lastChange = time;
    if (last.IsUnderWay && !now.IsUnderWay) ++timesGivenUp;
    last = now;
    isAway ? ForgetMeasurement() : Estimate(now.Share, time);
    if (now.Connection == ConnectionState::Ready) {
        if (now.Update == FirmwareUpdateState::None) return Outcome::Complete;
        if (now.Update == FirmwareUpdateState::Available) return Outcome::Failed;
    }
    if (!now.HasBluetooth) return time - *lastChange >= LongestOutage ? Outcome::NoBluetooth : Outcome::UnderWay;
    return timesGivenUp > 1 || time - *lastChange >= LongestStandstill ? Outcome::Failed : Outcome::UnderWay;
}

void UpdateProgress::Interrupt() {
    lastChange.reset();
    // Otherwise an update that stops because the app is left would count as given up.
    last.IsUnderWay = false;
    ForgetMeasurement();
    remaining.reset();
}

void UpdateProgress::Estimate(float share, SteadyTime time) {
    const bool isNew = measuredShare == 0 || share < measuredShare;
    if (!isNew && (share == measuredShare || time - measured < BetweenMeasurements)) return;
    if (!isNew) {
        const Duration passed = time - measured;
        // From 0.40 to 0.42 in half a second leaves 0.58 / 0.02 * 0.5 = 14.5 seconds.
        remaining = std::chrono::duration_cast<Duration>(passed * double((1 - share) / (share - measuredShare)));
    }
    measured = time;
    measuredShare = share;
}

}  // namespace App
