#pragma once

#include <optional>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"
#include "sdk/facade/BrushValues.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;
using Molarix::Mobile::UIKit::FirmwareUpdateState;

// How the update of a brush's firmware goes, for somebody who waits for it.
//
// The SDK tries several times, and the brush restarts on the way: neither is a failure. Who leaves the
// app ends the update, but not for long: the SDK begins anew when it finds the brush again; likewise after
// Bluetooth was off. It has failed when the SDK gives up a second time, when the brush comes back with its
// old firmware, or when nothing has changed for a minute. It is complete once the new firmware runs.
class UpdateProgress {
public:
    enum class Outcome { UnderWay, Complete, Failed, NoBluetooth };

    struct Sight {
        ConnectionState Connection = ConnectionState::None;
        FirmwareUpdateState Update = FirmwareUpdateState::None;
        float Share = 0;          // of the firmware that the brush has taken; unknown while it is away
        bool IsUnderWay = false;  // the SDK goes on
        bool HasBluetooth = true;

        bool operator==(const Sight&) const = default;
    };

    // To be asked in each frame.
    Outcome Look(Sight now, SteadyTime time);
    // The app is left or comes back: whatever happens meanwhile is no failure.
    void Interrupt();

    float GetShare() const { return last.Share; }
    // By the speed of the last half second; nothing before the brush has taken anything.
    std::optional<Duration> GetRemainingTime() const { return remaining; }

private:
    void Estimate(float share, SteadyTime time);
    // While the brush is away, time goes by that it doesn't need.
    void ForgetMeasurement() { measuredShare = 0; }

    Sight last;
    std::optional<SteadyTime> lastChange;
    int timesGivenUp = 0;  // by the SDK
    float measuredShare = 0;
    SteadyTime measured{};
    std::optional<Duration> remaining;
};

}  // namespace App
