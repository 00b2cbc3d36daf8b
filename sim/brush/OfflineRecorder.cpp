/*
 * Gathers samples of a hand's movement into one brushing, packs it in the format of the offline
 * mode and collects the records into pages. Watch fills current until a pause lasts long enough;
 * Finish then works out scores and averages and passes on only what was long enough. Store appends
 * the packed record to waiting, from which WritePage takes its bytes in order.
 */
#include "sim/brush/OfflineRecorder.h"

#include <algorithm>

namespace Sim {

namespace {

constexpr float HardPress = 3;  // newtons
constexpr std::uint16_t MostTwentieths = 0x0fff;

int InTwentieths(Duration time) {
    return static_cast<int>(time / 50ms);
}

// The four sides as words of twentieths of a second; the upper four bits are for something else.
Bytes Record(const Brushing& brushing, std::uint32_t notSet, const std::array<int, 4>& upperBits, bool isNarrow) {
    Engine::ByteWriter record;
    record.Little(brushing.Start | notSet).Little(brushing.End | notSet);
    for (std::size_t side = 0; side < brushing.Sides.size(); ++side) {
        // Twelve bits hold up to 4095 twentieths, or 204.75 s; longer times stay at that rather
        // than spill into the upper bits. In the wide form upperBits must be zero.
        const int most = isNarrow ? MostTwentieths : 0xffff;
        const int time = std::min(InTwentieths(brushing.Sides[side].Time), most);
        record.Little(static_cast<std::uint16_t>(time | upperBits[side] << 12));
    }
    return record.Take();
}

Bytes PlainRecord(const Brushing& brushing, std::uint32_t notSet) {
    return Record(brushing, notSet, {}, false);
}

Bytes SpeedRecord(const Brushing& brushing, std::uint32_t notSet) {
    const int fast = std::min<int>(InTwentieths(brushing.TooFast), MostTwentieths);
    // The time is spread over three words, highest part first: 42.75 s are 855 twentieths, 0x357,
    // so the sides get 3, 5, 7 and 0.
    return Record(brushing, notSet, {fast >> 8, fast >> 4 & 0xf, fast & 0xf, 0}, true);
}

Bytes PressureRecord(const Brushing& brushing, std::uint32_t notSet) {
    std::array<int, 4> steps;
    std::ranges::transform(brushing.Sides, steps.begin(), [](const Brushing::Side& side) {
        // Steps of 2.5 s, rounded down: 7.5 s give 3, and from 37.5 s on it stays at 15.
        return std::min(static_cast<int>(side.Hard / 2500ms), 0xf);
    });
    return Record(brushing, notSet, steps, true);
}

Bytes ScoredRecord(const Brushing& brushing, std::uint32_t notSet) {
    Bytes record = PressureRecord(brushing, notSet);
    for (const Brushing::Side& side : brushing.Sides) record.push_back(static_cast<Byte>(side.Score));
    return record;
}

// A measurement for each second: how strongly it shook, and which side it was.
Bytes SecondsRecord(const Brushing& brushing, std::uint32_t notSet) {
    Engine::ByteWriter record;
    record.Append(Bytes{0x74, 0x67, 0x60, 0xef}).Little(brushing.Start | notSet);
    const auto add = [&record](std::int64_t seconds, int dynamics, int side) {
        for (; seconds > 0; --seconds) record.Little(static_cast<Byte>(dynamics)).Little(static_cast<Byte>(side));
    };
    // What the sides leave of the whole time, pauses and cut-off parts of seconds included,
    // follows at the end as seconds without a side.
    std::int64_t idle = brushing.End - brushing.Start;
    for (int side = 0; side < 4; ++side) {
        const std::int64_t seconds = brushing.Sides[side].Time / 1s;
        add(seconds, brushing.Dynamics, side + 1);
        idle -= seconds;
    }
    add(idle, 0, 0);
    return record.Take();
}

// The cases have to agree with KnowsMode. Any other mode yields an empty record, so Store adds
// nothing.
Bytes RecordInMode(int mode, const Brushing& brushing, std::uint32_t notSet) {
    switch (mode) {
        case 2:
            return PlainRecord(brushing, notSet);
        case 3:
            return SecondsRecord(brushing, notSet);
        case 5:
            return SpeedRecord(brushing, notSet);
        case 6:
            return PressureRecord(brushing, notSet);
        case 7:
            return ScoredRecord(brushing, notSet);
        default:
            return {};
    }
}

}  // namespace

void OfflineRecorder::Watch(const Grip& grip, float dynamics, Duration time) {
    if (grip.Direction == Direction::None) {
        // Pauses add up only until the next stroke, which sets Idle back.
        if (current && (current->Idle += time) >= TimeToStop()) Finish();
        return;
    }
    if (!current) current = Current{.SoFar = {.Start = clock.Now()}};
    Brushing& brushing = current->SoFar;
    // None has been dealt with above; the other directions must count from 1 in the order of
    // Sides.
    const std::size_t index = static_cast<std::size_t>(grip.Direction) - 1;
    Brushing::Side& side = brushing.Sides[index];
    current->Idle = {};
    side.Time += time;
    if (grip.Stroke.Newtons > HardPress) side.Hard += time;
    if (grip.Stroke.Speed == Speed::Good) current->Good[index] += time;
    // Relies on the order of Speed, so that whatever lies above Fast counts too.
    if (grip.Stroke.Speed >= Speed::Fast) brushing.TooFast += time;
    current->Shaking += dynamics;
    ++current->Samples;
    // Moved on by strokes alone, so the pause that ends a brushing is not part of it, while
    // shorter ones in between are.
    brushing.End = clock.Now();
}

void OfflineRecorder::Finish() {
    if (!current) return;
    Brushing& brushing = current->SoFar;
    Duration brushed{};
    for (std::size_t index = 0; index < brushing.Sides.size(); ++index) {
        Brushing::Side& side = brushing.Sides[index];
        brushed += side.Time;
        // The share of the time at good speed: 15 s of 20 s give 75. A side never brushed keeps
        // its 100.
        if (side.Time > Duration::zero()) side.Score = static_cast<int>(100 * current->Good[index] / side.Time);
    }
    // Watch counts a sample whenever it starts a brushing, so Samples is at least 1. Dividing by
    // 10 turns thousandths of g into hundredths.
    brushing.Dynamics = static_cast<int>(current->Shaking / static_cast<float>(current->Samples) / 10);
    // Only time on the sides counts here, not the pauses.
    if (brushed >= settings.Get(Setting::OfflineActivationTime) * 1s) Store(brushing);
    current.reset();
}

void OfflineRecorder::Store(const Brushing& brushing) {
    constexpr std::uint32_t NotSet = 1u << 31;
    const int mode = settings.Get(Setting::OfflineMode);
    const Bytes record = RecordInMode(mode, brushing, clock.IsSet() ? 0 : NotSet);
    // Only the records that begin with a mark of their own are cut where a page ends.
    const bool isCut = mode == 3;
    // A record that no longer fits whole begins a new page: after seven of 16 bytes, 112 in all,
    // an eighth would need 128.
    if (!isCut && waiting.size() + record.size() > DataMemory::PayloadSize) Save();
    waiting.insert(waiting.end(), record.begin(), record.end());
    while (waiting.size() >= DataMemory::PayloadSize) WritePage(DataMemory::PayloadSize);
}

void OfflineRecorder::Save() {
    if (!waiting.empty()) WritePage(waiting.size());
}

void OfflineRecorder::WritePage(std::size_t size) {
    memory.WritePage(bootCount, clock.Stamp(), ByteView(waiting).first(size));
    // Only now, as the view given to the memory points into these bytes.
    waiting.erase(waiting.begin(), waiting.begin() + static_cast<std::ptrdiff_t>(size));
}

void OfflineRecorder::Clear() {
    // A brushing under way is kept, and so is the boot count.
    waiting.clear();
    memory.Clear();
}

void OfflineRecorder::Restart() {
    // The order matters: the open brushing has to be stored before the save, and both before the
    // count goes up, so that its pages bear the old one. After 255 the count returns to 0.
    Finish();
    Save();
    ++bootCount;
}

}  // namespace Sim
