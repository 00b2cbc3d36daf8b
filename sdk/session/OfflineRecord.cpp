/*
 * Cuts the data of one stretch into records and makes an offline session of each. Mode 3 is cut at
 * its marks, the other known modes by a fixed size, so a record must be parsed with the mode it
 * was cut with. Those other modes share one summary layout, which serves both to find lost record
 * borders and to fill the statistics. The records point into the data passed in, which must
 * outlive them.
 */
#include "sdk/session/OfflineRecord.h"

#include <algorithm>
#include <array>
#include <cstdint>
#include <tuple>
#include <utility>

#include "engine/core/Encoding.h"
#include "sdk/core/device/DeviceClock.h"
#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK {

using Core::BrushingDirection;
using Core::BrushingPressure;
using Core::BrushingSpeed;
using Engine::Byte;
using Engine::ByteReader;
using Engine::ByteView;

namespace {

constexpr std::array<Byte, 4> Mode3Magic = {0x74, 0x67, 0x60, 0xef};
// In the order in which a summary stores them; times and scores are matched to directions by this
// index.
constexpr BrushingDirection Sides[] = {BrushingDirection::Up, BrushingDirection::Down, BrushingDirection::Left,
                                       BrushingDirection::Right};

// Two times of four bytes and four sides of two make 16; mode 7 adds four score bytes. The 0 must
// be caught before anything is divided by it.
std::size_t RecordSize(int mode) {
    switch (mode) {
        case 2:
        case 5:
        case 6:
            return 16;
        case 7:
            return 20;
        default:
            return 0;
    }
}

std::vector<ByteView> CutAtMarks(ByteView data) {
    std::vector<ByteView> records;
    auto start = std::ranges::search(data, Mode3Magic).begin();
    while (start != data.end()) {
        // The search goes on behind the mark, or it would find the same one again and never end.
        // The last record runs to the end of the data, and bytes before the first mark are
        // dropped.
        const auto next =
            std::ranges::search(start + Mode3Magic.size(), data.end(), Mode3Magic.begin(), Mode3Magic.end()).begin();
        records.emplace_back(start, next);
        start = next;
    }
    return records;
}

constexpr std::uint32_t Seconds(std::uint32_t time) {
    return time & 0x7fffffff;  // the highest bit marks a clock that nobody has set
}

// A start from a clock that nobody has set is counted from the reference time all the same and
// only marked as not valid; ReadOfflineSessions moves it later.
void SetStart(BrushingSession& session, std::uint32_t start) {
    session.StartTime = Core::MolarixReferenceTime + std::chrono::seconds(Seconds(start));
    session.TimestampValid = start == Seconds(start);
}

bool ParseEverySecond(ByteReader& record, BrushingSession& session) {
    record.Skip(Mode3Magic.size());
    const auto start = record.Little<std::uint32_t>();
    // Each second takes two bytes, so 6 bytes after the start are three seconds. Refusing an odd
    // number is also what lets the loop read a direction without checking for one.
    if (!start || record.Left() % 2 != 0) return false;
    SetStart(session, *start);
    while (!record.IsAtEnd()) {
        record.Skip(1);  // the speed
        const Byte direction = *record.Little<Byte>();
        // A direction beyond the known ones adds no time, but the seconds after it still count.
        if (direction < Directions.size()) session.Stats.Direction.UpdateTime(Directions[direction], 1);
    }
    return true;
}

// A side's time in twentieths of a second; from mode 5 on, four other bits stand above it.
constexpr int TimeOf(int mode, std::uint16_t side) {
    return mode == 2 ? side : side & 0x0fff;
}

// What all summaries begin with; zeros where the record is too short.
struct Summary {
    explicit Summary(ByteReader& record)
        : Start(record.Little<std::uint32_t>().value_or(0)), End(record.Little<std::uint32_t>().value_or(0)) {
        for (std::uint16_t& side : OfSides) side = record.Little<std::uint16_t>().value_or(0);
    }
    // Signed and wider than the fields, so that an end before the start gives a negative span
    // instead of a huge one.
    std::int64_t Span() const { return std::int64_t{Seconds(End)} - Seconds(Start); }

    // Start must stay declared before End: members are initialised in this order, and each takes
    // the next four bytes from the reader.
    std::uint32_t Start;
    std::uint32_t End;
    std::array<std::uint16_t, std::size(Sides)> OfSides{};
};

// Whether this can be a summary: nobody brushes for longer than it took, or for hours.
bool MakesSense(int mode, ByteView record) {
    ByteReader reader(record);
    const Summary summary(reader);
    int brushed = 0;
    for (const std::uint16_t side : summary.OfSides) brushed += TimeOf(mode, side);
    // The extra second allows for start and end being whole seconds: 2419 twentieths make 120,
    // which fits a span of 119 but not one of 118.
    return summary.Span() < 3600 && brushed / 20 <= summary.Span() + 1;
}

// Where the first whole record begins when neither end of the data need be one's border: there, most
// records make sense.
std::size_t FindFirstRecord(int mode, std::size_t size, ByteView data) {
    std::size_t best = data.size() % size;
    int most = 0;
    for (std::size_t i = 0; i < size; ++i) {
        // With 40 bytes and records of 16 this tries 8, 9 and so on to 15, then 0 to 7. Only a
        // higher count replaces the best, so on a tie, or when nothing makes sense, the earlier
        // candidate stays.
        const std::size_t begin = (data.size() + i) % size;  // first as if the last record were whole
        int count = 0;
        for (std::size_t at = begin; at + size <= data.size(); at += size) {
            count += MakesSense(mode, data.subspan(at, size)) ? 1 : 0;
        }
        if (count > most) std::tie(most, best) = std::pair(count, begin);
    }
    return best;
}

bool ParseSummary(int mode, ByteReader& record, BrushingSession& session) {
    const Summary summary(record);
    const auto& sides = summary.OfSides;
    std::array<Byte, 4> scores{};
    if (mode == 7) {
        for (Byte& score : scores) score = record.Little<Byte>().value_or(0);
    }
    // Missing bytes were read as zeros above, so a short record is refused only here, after the
    // last read and before the session is touched.
    if (record.HasFailed()) return false;

    SetStart(session, summary.Start);
    SessionStats& stats = session.Stats;
    double brushed = 0;
    for (std::size_t i = 0; i < sides.size(); ++i) {
        const double time = TimeOf(mode, sides[i]) / 20.0;
        brushed += time;
        stats.Direction.UpdateTime(Sides[i], time);
        stats.Direction.UpdateTechnicalScore(Sides[i], scores[i], time);
        if (mode >= 6) {
            // The four upper bits count steps of 2.5 seconds. In mode 6, 0x3190 means 400
            // twentieths, or 20 seconds, of which 7.5 had high pressure and 12.5 good.
            const double high = (sides[i] >> 12) * 2.5;
            stats.Pressure.UpdateTime(Sides[i], BrushingPressure::High, high);
            stats.Pressure.UpdateTime(Sides[i], BrushingPressure::Good, std::max(time - high, 0.0));
        }
    }
    if (mode == 5) {
        // The upper bits of the first three sides form one number, highest part first: 0, 2 and 8
        // give 0x028, which is 40 twentieths or 2 seconds.
        const int fast = sides[0] >> 12 << 8 | sides[1] >> 12 << 4 | sides[2] >> 12;
        stats.Speed.UpdateTime(BrushingSpeed::Fast, fast / 20.0);
    }
    const auto span = static_cast<double>(summary.Span());
    // What the sides don't account for counts as no direction: a span of 130 seconds with 118
    // brushed leaves 12.
    stats.Direction.UpdateTime(BrushingDirection::None, std::max(span - brushed, 0.0));
    return true;
}

}  // namespace

std::vector<ByteView> CutRecords(int mode, ByteView data, bool isStartLost) {
    if (mode == 3) return CutAtMarks(data);
    const std::size_t size = RecordSize(mode);
    if (size == 0) return {};

    const std::size_t begin = isStartLost ? FindFirstRecord(mode, size, data) : 0;
    // Only whole records lie between begin and end. For 40 bytes and a size of 16, a beginning at
    // 0 ends at 32 and drops the last 8 bytes; one at 8 ends at 40 and drops the first 8.
    const std::size_t end = data.size() - (data.size() - begin) % size;
    if (const std::size_t left = begin + data.size() - end; left != 0) {
        Core::LogWarning("Trying to recover what is possible, some data may be lost.");
        Core::LogWarning(
            "Wrong data length, skipping incomplete data.",
            {{"left", left},
             {"expected", size},
             {"incomplete", Engine::ToUpperHex(data.first(begin)) + Engine::ToUpperHex(data.subspan(end))}});
    }
    std::vector<ByteView> records;
    for (std::size_t at = begin; at < end; at += size) records.push_back(data.subspan(at, size));
    return records;
}

std::optional<BrushingSession> ParseOfflineRecord(int mode, ByteView record) {
    BrushingSession session;
    session.Type = SessionType::Offline;
    ByteReader reader(record);
    if (!(mode == 3 ? ParseEverySecond(reader, session) : ParseSummary(mode, reader, session))) return std::nullopt;
    // The end comes from the statistics, not from the end time in a summary, and is rounded to
    // milliseconds because the times can be fractions of a second.
    session.EndTime = session.StartTime + std::chrono::round<std::chrono::milliseconds>(
                                              std::chrono::duration<double>(session.GetDuration()));
    return session;
}

}  // namespace Molarix::Mobile::SDK
