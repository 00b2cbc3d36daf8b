/*
 * Tests how sessions are read back out of the memory of a brush. Flash lays out the pages,
 * Record() makes one record for a mode, and Read() hands the image, the boot counter and the
 * device time to ReadOfflineSessions(). One test parses single records instead, and another lets
 * the simulated recorder do the writing. In several tests the start times lie 1000 s apart, so
 * that Starts() shows at once which records were lost, doubled or out of order.
 */
#include "sdk/session/OfflineSessions.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <set>

#include "engine/core/Encoding.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "sdk/core/device/DeviceClock.h"
#include "sdk/session/OfflineRecord.h"
#include "sim/brush/OfflineRecorder.h"

namespace Molarix::Mobile::SDK {
namespace {

using namespace std::chrono_literals;

using Core::BrushingDirection;
using Core::BrushingPressure;
using Core::BrushingSpeed;
using Core::MolarixReferenceTime;
using Engine::Byte;
using Engine::Bytes;
using testing::ElementsAre;

// Set in a start time, this bit says that the rest counts the seconds since the brush was started,
// not since MolarixReferenceTime.
constexpr std::uint32_t ClockNotSet = 0x80000000;

// The flash of a brush: a ring of 128 pages, filled one after the other.
class Flash {
public:
    // Closes the page, so that all records of a page share one boot count. The place in the ring
    // is kept. boots is a byte: 255 is followed by 0.
    void Start() {
        ++boots;
        page = -1;
    }
    // A record may run over the end of a page and goes on behind the header of the next. The
    // length at offset 2 grows with each byte and counts the 8 bytes of the header too, so it
    // holds even when a record is cut.
    void Write(const Bytes& record) {
        for (const Byte byte : record) {
            if (page < 0 || used == 128) NextPage();
            image[page * 128 + used++] = byte;
            image[page * 128 + 2] = static_cast<Byte>(used);
        }
    }
    // From now on the next record begins a new page.
    void ClosePage() { page = -1; }
    Byte* Page(int number) { return &image[number * 128]; }
    // 128 pages alone have lost nothing; the 129th is the first to overwrite page 0.
    bool HasOverflowed() const { return written > 128; }
    bool IsFull() const { return written == 128 && used > 128 - 16; }

    Bytes image = Bytes(0x4000, 0xff);
    Byte boots = 0;

private:
    void NextPage() {
        // The place wraps at 128, but the counter in the header only at 256: page 0 carries 0 in
        // the first round and 128 in the second, which tells old pages from new ones.
        page = written % 128;
        used = 8;
        std::fill_n(Page(page), 128, 0xff);
        const Byte header[] = {'T', static_cast<Byte>(written++), 8, boots, 0, 0, 0, 0};
        std::ranges::copy(header, Page(page));
    }

    int written = 0;
    int page = -1;
    int used = 0;
};

// 60 s of brushing: 20 s up, 30 s down, 10 s right.
Bytes Record(int mode, std::uint32_t start) {
    Engine::ByteWriter record;
    // A pair of bytes for each second: 8 + 60 * 2 = 128 bytes. A page takes 120, so each of these
    // records is split.
    if (mode == 3) {
        record.Append(*Engine::FromHex("746760ef")).Little(start);
        for (const auto& [direction, count] : {std::pair(1, 20), {2, 30}, {4, 10}}) {
            for (int i = 0; i < count; ++i) record.Little(Byte(5)).Little(static_cast<Byte>(direction));
        }
        return record.Take();
    }
    // The times are in twentieths of a second, 400 for 20 s, in the order up, down, left, right.
    // They fill the whole 60 s from start to end, so nothing is left for None.
    record.Little(start).Little(start + 60);
    for (const std::uint16_t time : {400, 600, 0, 200}) record.Little(time);
    if (mode == 7) record.Append(*Engine::FromHex("50463c32"));
    return record.Take();
}

class OfflineSessionsTest : public testing::Test {
protected:
    std::vector<BrushingSession> Read(int mode) {
        return ReadOfflineSessions({.OfflineMode = mode,
                                    .BootCount = flash.boots,
                                    .DeviceTime = deviceTime,
                                    .HasOverflowed = flash.HasOverflowed(),
                                    .Image = flash.image},
                                   "M123");
    }
    static std::vector<std::int64_t> Starts(const std::vector<BrushingSession>& sessions) {
        std::vector<std::int64_t> starts;
        for (const BrushingSession& session : sessions) {
            starts.push_back((session.StartTime - MolarixReferenceTime) / 1s);
        }
        return starts;
    }

    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    Flash flash;
    // Computed from loop, so it has to be declared after it.
    std::uint32_t deviceTime = Core::ToDeviceTime(loop.UtcNow());
};

struct Expected {
    int Mode;
    std::string_view Record;
    std::array<float, 5> Directions;
    std::array<float, 5> High{};
    std::array<float, 5> Good{};
    std::array<float, 5> Scores{};
    float Fast = 0;
};

TEST_F(OfflineSessionsTest, ReadsTheRecordsOfEachMode) {
    // What the four times leave of the span from start to end becomes None: 130 - 100 = 30 s. From
    // mode 5 on the top four bits of a time are a number of their own. 9031 is 0x3190: the lower
    // 0x190 is 400, or 20 s, and in modes 6 and 7 the 3 means 3 * 2.5 = 7.5 s of high pressure,
    // leaving 12.5 s good. In mode 3 the last pair, 0 and 9, counts for nothing, not even None.
    const Expected cases[] = {
        {.Mode = 2, .Record = "e80300006a040000900158022003c800", .Directions = {30, 20, 30, 40, 10}},
        {.Mode = 3, .Record = "746760efe80300000501070103040009", .Directions = {0, 2, 0, 0, 1}},
        {.Mode = 5, .Record = "e80300006a040000903158522073c800", .Directions = {30, 20, 30, 40, 10}, .Fast = 42.75},
        {.Mode = 6,
         .Record = "e80300006a040000903158522073c800",
         .Directions = {30, 20, 30, 40, 10},
         .High = {0, 7.5, 12.5, 17.5, 0},
         .Good = {0, 12.5, 17.5, 22.5, 10}},
        {.Mode = 7,
         .Record = "e80300006a040000903158522073c8000a00ff01",
         .Directions = {30, 20, 30, 40, 10},
         .High = {0, 7.5, 12.5, 17.5, 0},
         .Good = {0, 12.5, 17.5, 22.5, 10},
         .Scores = {0, 10, 0, 255, 1}},
        // Less than a step of 2.5 s under pressure, and a clock set back meanwhile.
        {.Mode = 6,
         .Record = "e8030000e70300001420000000000000",
         .Directions = {0, 1, 0, 0, 0},
         .High = {0, 5, 0, 0, 0}},
    };
    for (const Expected& expected : cases) {
        SCOPED_TRACE(expected.Record);
        const auto session = ParseOfflineRecord(expected.Mode, *Engine::FromHex(expected.Record));
        ASSERT_TRUE(session);
        const SessionStats& stats = session->Stats;
        for (const BrushingDirection direction : Directions) {
            const auto i = static_cast<std::size_t>(direction);
            EXPECT_EQ(stats.Direction.GetTime(direction), expected.Directions[i]);
            EXPECT_EQ(stats.Direction.GetTechnicalScore(direction), expected.Scores[i]);
            EXPECT_EQ(stats.Pressure.GetTime(direction, BrushingPressure::High), expected.High[i]);
            EXPECT_EQ(stats.Pressure.GetTime(direction, BrushingPressure::Good), expected.Good[i]);
        }
        EXPECT_EQ(stats.Speed.GetTime(BrushingSpeed::Fast), expected.Fast);
        EXPECT_EQ(session->StartTime, MolarixReferenceTime + 1000s);
        // The end follows from the time counted, not from the end in the record: in the last case
        // that is 999, before the start at 1000, yet the session lasts 1 s.
        EXPECT_EQ(session->EndTime - session->StartTime, std::chrono::seconds(int(session->GetDuration())));
    }
    // Too short for their mode: 15 of 16 bytes in mode 2, 16 of 20 in mode 7.
    for (const auto& [mode, size] : {std::pair(2, 15), {3, 7}, {3, 11}, {7, 16}}) {
        EXPECT_EQ(ParseOfflineRecord(mode, Bytes(size)), std::nullopt) << "mode " << mode;
    }
}

TEST_F(OfflineSessionsTest, AMemoryThatCameRoundHandsOverAllThatItStillHolds) {
    for (const int mode : {2, 3, 5, 6, 7}) {
        SCOPED_TRACE(mode);
        flash = {};
        flash.Start();
        // Enough for the page counter to come round as well, and stopping within a page.
        const int count = mode == 3 ? 303 : 2603;
        // 303 records of 128 bytes take 323 pages and 24 bytes, 2603 of 16 bytes take 347 pages
        // and 8 bytes. Both go beyond page 256, where the counter in the header starts again.
        for (int i = 0; i < count; ++i) flash.Write(Record(mode, 1000 * i));

        const auto sessions = Read(mode);
        const int kept = static_cast<int>(sessions.size());
        const auto recordSize = Record(mode, 0).size();
        // The page being written has replaced the oldest and may be almost empty, so only the
        // other 127 are sure to be full.
        EXPECT_GE((kept + 1) * recordSize, 127 * 120) << "no more than the one cut record is lost";
        for (int i = 0; i < kept; ++i) {
            ASSERT_EQ(sessions[i].StartTime, MolarixReferenceTime + 1000s * (count - kept + i));
            ASSERT_EQ(sessions[i].GetDuration(), 60);
        }
    }
}

TEST_F(OfflineSessionsTest, ARecordThatWasCutSpoilsNoOther) {
    for (const int mode : {2, 5, 6, 7}) {
        SCOPED_TRACE(mode);
        flash = {};
        int count = 0;
        const auto fill = [&](auto isDone) {
            flash.Start();
            for (; !isDone(); ++count) flash.Write(Record(mode, 1000 * count));
        };
        fill([&] { return count == 500; });
        flash.Write(Bytes(5));  // a flat battery cut this one
        fill([&] { return flash.HasOverflowed(); });

        const auto starts = Starts(Read(mode));
        // In mode 7 a page takes six records, 127 pages 762. The page with the cut record has only
        // two, and the record that begins page 0 again adds one: 762 - 4 + 1 = 759, just the
        // limit.
        EXPECT_GE(starts.size(), 127u * 120 / Record(mode, 0).size() - 3);
        const int lost = count - static_cast<int>(starts.size());
        for (std::size_t i = 0; i < starts.size(); ++i) ASSERT_EQ(starts[i], 1000 * (lost + static_cast<int>(i)));
    }
}

// All 128 pages are in use, but none was overwritten: page 0 doesn't begin with the rest of an
// older record, so nothing may be skipped there.
TEST_F(OfflineSessionsTest, AMemoryThatIsJustFullBeginsWithAWholeRecord) {
    flash.Start();
    flash.Write(Record(2, 1000));
    flash.Write(Bytes(5));  // a flat battery cut this one
    flash.Start();
    // Ends after 952 records, which leave 8 bytes on the last page. One more would overwrite page
    // 0.
    for (int i = 2; !flash.IsFull(); ++i) flash.Write(Record(2, 1000 * i));
    const auto starts = Starts(Read(2));
    for (std::size_t i = 0; i < starts.size(); ++i) ASSERT_EQ(starts[i], 1000 * (static_cast<int>(i) + 1));
    EXPECT_GT(starts.size(), 900u);
}

TEST_F(OfflineSessionsTest, UnderstandsWhatABrushWroteOfALongLife) {
    for (const int mode : {2, 3, 5, 6, 7}) {
        SCOPED_TRACE(mode);
        Sim::Settings settings(Sim::ModelFacts::Of(Sim::Model::Curlew));
        settings.Set(Sim::Setting::OfflineMode, mode);
        Sim::Clock clock;
        clock.Set(deviceTime);
        Sim::DataMemory memory;
        Sim::OfflineRecorder recorder(settings, clock, memory);
        constexpr int count = 3000;
        for (int i = 0; i < count; ++i) {
            if (i % 100 == 0) recorder.Restart();
            // The sides take 60 s of the 100 s between start and end. The other 40 s have to come
            // back as None for the duration to be 100.
            recorder.Store({.Start = 1000u * i,
                            .End = 1000u * i + 100,
                            .Sides = {{{.Time = 20s, .Hard = 5s, .Score = 70}, {.Time = 10s}, {}, {.Time = 30s}}}});
        }
        recorder.Save();

        const auto sessions = ReadOfflineSessions({.OfflineMode = mode,
                                                   .BootCount = recorder.GetBootCount(),
                                                   .DeviceTime = deviceTime,
                                                   .HasOverflowed = memory.HasOverflowed(),
                                                   .Image = memory.GetContent()},
                                                  "M123");
        EXPECT_GT(sessions.size(), mode == 3 ? 60 : 700);
        for (std::size_t i = 0; i < sessions.size(); ++i) {
            const BrushingSession& session = sessions[i];
            ASSERT_EQ(session.StartTime, MolarixReferenceTime + 1000s * (count - sessions.size() + i));
            ASSERT_EQ(session.GetDuration(), 100);
            ASSERT_EQ(session.Stats.Direction.GetTime(BrushingDirection::Right), 30);
            ASSERT_EQ(session.Stats.Pressure.GetTime(BrushingPressure::High), mode >= 6 ? 5 : 0);
            ASSERT_EQ(session.Stats.Direction.GetTechnicalScore(BrushingDirection::Up), mode == 7 ? 70 : 0);
        }
    }
}

TEST_F(OfflineSessionsTest, PlacesTimesThatWereCountedSinceTheLastStart) {
    flash.boots = 254;  // the boot counter comes round
    // The three starts get the boot counts 255, 0 and 1, and the last is the present one.
    for (const std::uint32_t start : {ClockNotSet | 100u, 300'000'000u, ClockNotSet | 200u}) {
        flash.Start();
        flash.Write(Record(7, start));
        flash.Write(Record(7, start + 500));
    }
    // The brush has run for 1000 s since its present start, so a record that began at 200 was made
    // 800 s ago.
    deviceTime = 1000;
    const auto now = Core::ToDeviceTime(loop.UtcNow());

    const auto sessions = Read(7);
    // Nobody knows when the first start was, so its records keep their bare count and are marked
    // as not valid.
    EXPECT_THAT(Starts(sessions), ElementsAre(99, 599, 300'000'000, 300'000'500, now - 800, now - 300));
    std::vector<bool> valid;
    for (const BrushingSession& session : sessions) valid.push_back(session.TimestampValid);
    EXPECT_THAT(valid, ElementsAre(false, false, true, true, true, true));

    flash.Start();  // started once more without brushing: no session is of the present start
    EXPECT_THAT(Starts(Read(7)), ElementsAre(99, 599, 300'000'000, 300'000'500, 199, 699));
}

TEST_F(OfflineSessionsTest, ADamagedPageCostsOnlyWhatItHeld) {
    flash.Start();
    for (int i = 0; i < 45; ++i) flash.Write(Record(2, 1000 * i));  // 7.5 records on a page
    // A length of 7 is less than the header alone. Page 1 holds records 8 to 14 and the second
    // half of 7, page 4 holds 30 to 36 and the first half of 37. A record that is split is lost
    // with either of its pages.
    for (const int page : {1, 4}) flash.Page(page)[2] = 7;
    std::vector<std::int64_t> expected;
    for (int i = 0; i < 45; ++i) {
        if (i < 7 || (i >= 15 && i < 30) || i >= 38) expected.push_back(1000 * i);
    }
    EXPECT_EQ(Starts(Read(2)), expected);
}

TEST_F(OfflineSessionsTest, SkipsBackupPagesAndFindsMissingLengths) {
    flash.Start();
    flash.Write(Record(7, 1000));
    flash.ClosePage();
    flash.Write(Record(7, 2000));
    // Page 1 has to be moved before a copy of page 0 takes its place. If that copy were read like
    // other pages, 1000 would come twice.
    std::copy_n(flash.Page(1), 128, flash.Page(2));
    flash.Page(2)[2] = 0xff;
    std::copy_n(flash.Page(0), 128, flash.Page(1));
    flash.Page(1)[3] = 0;  // the boot counter of a backup
    EXPECT_THAT(Starts(Read(7)), ElementsAre(1000, 2000));
}

TEST_F(OfflineSessionsTest, ReadingAgainGivesTheSameIds) {
    flash.Start();
    for (int i = 0; i < 10; ++i) flash.Write(Record(7, 1000 * i));
    std::vector<std::string> first;
    for (const BrushingSession& session : Read(7)) first.push_back(session.Id);
    EXPECT_EQ(std::set(first.begin(), first.end()).size(), 10u);
    EXPECT_EQ(first[0].size(), 32u);

    // Neither a new record nor a later device time may change the ids of the older sessions, or
    // they would pass for new ones.
    flash.Write(Record(7, 10'000));
    ++deviceTime;
    const auto again = Read(7);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(again[i].Id, first[i]);
}

TEST_F(OfflineSessionsTest, SurvivesAnyMemory) {
    Engine::Random random(7);
    for (int round = 0; round < 5; ++round) {
        for (Byte& byte : flash.image) byte = static_cast<Byte>(random());
        for (int page = 0; page < 128; ++page) {
            // Gives each page the first byte of a proper header, so that the random rest gets read
            // at all.
            flash.Page(page)[0] = 'T';
            if (random.Chance(0.5f)) flash.Page(page)[2] = 0xff;
        }
        for (const int mode : {0, 2, 3, 4, 5, 6, 7}) {
            for (const BrushingSession& session : Read(mode)) EXPECT_GE(session.GetDuration(), 0);
        }
    }
    flash.image.clear();
    EXPECT_THAT(Read(7), testing::IsEmpty());
}

}  // namespace
}  // namespace Molarix::Mobile::SDK
