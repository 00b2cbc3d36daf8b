#pragma once

#include <array>
#include <optional>

#include "sim/brush/Clock.h"
#include "sim/brush/DataMemory.h"
#include "sim/brush/Hand.h"
#include "sim/brush/Settings.h"

namespace Sim {

// A brushing as the brush remembers it. Times are those of its clock.
struct Brushing {
    struct Side {
        Duration Time{};
        Duration Hard{};  // of that time, pressed too hard
        int Score = 100;  // how well it was done, on average
    };

    std::uint32_t Start = 0;
    std::uint32_t End = 0;
    std::array<Side, 4> Sides{};  // up, down, left, right
    Duration TooFast{};
    int Dynamics = 10;  // hundredths of g, on average
};

// Watches while no phone does, and writes every brushing into the memory, in the format of the
// offline mode. Whole records go into a page as soon as it is full; until then they wait.
class OfflineRecorder {
public:
    OfflineRecorder(const Settings& settings, const Clock& clock, DataMemory& memory)
        : settings(settings), clock(clock), memory(memory) {}

    static bool KnowsMode(int mode) { return (mode >= 2 && mode <= 7) && mode != 4; }

    // What the hand did for this time, and how strongly it shook, in thousandths of g.
    void Watch(const Grip& grip, float dynamics, Duration time);
    // The brushing is over, as for a phone that takes part from now on.
    void Finish();

    void Store(const Brushing& brushing);

    // Writes what waits, though it fills no page.
    void Save();
    void Clear();
    int GetBytesWaiting() const { return static_cast<int>(waiting.size()); }

    Byte GetBootCount() const { return bootCount; }
    void Restart();

private:
    struct Current {
        Brushing SoFar;
        std::array<Duration, 4> Good{};
        Duration Idle{};
        float Shaking = 0;  // summed up over the samples
        int Samples = 0;
    };
    Duration TimeToStop() const { return settings.Get(Setting::OfflineStopTime) * 100ms; }
    void WritePage(std::size_t size);

    const Settings& settings;
    const Clock& clock;
    DataMemory& memory;
    std::optional<Current> current;
    Bytes waiting;
    Byte bootCount = 0;
};

}  // namespace Sim
