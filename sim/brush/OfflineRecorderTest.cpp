/*
 * Checks the recorder's pages byte by byte, through a simulated brush in virtual time. Some tests
 * store a finished brushing directly, others let the hand brush while the loop runs; Save then
 * forces out a page that is not full, and Page reads it back as hexadecimal digits.
 */
#include "sim/brush/OfflineRecorder.h"

#include <gmock/gmock.h>

#include "engine/core/Encoding.h"
#include "sim/brush/Phone.h"

namespace Sim {
namespace {

class OfflineRecorderTest : public testing::Test {
protected:
    // Members are built in this order, so the loop is there before the central and its brush, and
    // goes after them.
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    SimCentral central;
    SimBrush& brush = central.AddBrush({.Model = Model::Kestrel});

    std::string Page(int number) {
        const ByteView page = ByteView(brush.Memory().GetContent()).subspan(number * 128, 128);
        // Byte 2 holds the length of the page with its 8 bytes of header; the limit keeps the view
        // within the page.
        return Engine::ToHex(page.first(std::min<std::size_t>(page[2], 128)));
    }
    void StoreInMode(int mode) {
        // Empties the memory first, so that each mode's record begins on page 0.
        brush.Recorder().Clear();
        brush.Settings().Set(Setting::OfflineMode, mode);
        brush.Clock().Set(2000);
        // The too fast time and the hard times are chosen to give the same upper bits, 3, 5, 7 and
        // 0, so modes 5 and 6 expect the same digits.
        brush.Recorder().Store({.Start = 1000,
                                .End = 1130,
                                .Sides = {{{20s, 7500ms, 10}, {30s, 12500ms, 0}, {40s, 17500ms, 99}, {10s, 0s, 1}}},
                                .TooFast = 42750ms});
        brush.Recorder().Save();
    }
};

TEST_F(OfflineRecorderTest, WritesEveryFormat) {
    const struct {
        int mode;
        std::string_view record;
    } cases[] = {
        {2,
         "e80300006a04000090015802"
         "2003c800"},
        {5,
         "e80300006a04000090315852"
         "2073c800"},
        {6,
         "e80300006a04000090315852"
         "2073c800"},
        {7,
         "e80300006a04000090315852"
         "2073c8000a006301"},
    };
    for (const auto& [mode, record] : cases) {
        StoreInMode(mode);
        // Two digits make a byte: the 32 of mode 2 are 16 bytes, which with the header give 24, or
        // 18 in hexadecimal.
        const std::string length = Engine::ToHex(Bytes{static_cast<Byte>(8 + record.size() / 2)});
        EXPECT_EQ(Page(0), "5400" + length + "00d0070000" + std::string(record)) << mode;
    }
    StoreInMode(3);
    // Mark and start take 8 bytes and the 130 seconds 2 each, 268 in all: two full pages of 120
    // and a rest of 28.
    EXPECT_EQ(brush.Memory().GetBytesWritten(), 3 * 128);
    EXPECT_THAT(Page(0), testing::StartsWith("5400800"
                                             "0d0070000746760efe80300000a010a01"));
}

TEST_F(OfflineRecorderTest, RemembersWhatTheHandDidWithoutAPhone) {
    brush.Clock().Set(500);
    brush.Hand().Brush(Direction::Up, 30s).Pause(5s).Brush(Direction::Left, 20s, {.Speed = Speed::Fast}).Pause(30s);
    brush.Hand().Brush(Direction::Up, 2s).Pause(30s);  // too short to count
    loop.RunFor(3min);
    // One record of 16 bytes: the pause of 5 s did not split the brushing, and the 2 s left
    // nothing.
    EXPECT_EQ(brush.Recorder().GetBytesWaiting(), 16);
    brush.Recorder().Save();
    // 600 and 400 twentieths, the latter too fast.
    EXPECT_THAT(Page(0), testing::EndsWith("f40100002b020000"
                                           "58120090"
                                           "90010000"));
}

TEST_F(OfflineRecorderTest, MarksTimesThatNobodyHasSet) {
    brush.Hand().Brush(Direction::Up, 10s);
    loop.RunFor(1min);
    brush.Restart();
    loop.RunFor(1min);
    EXPECT_THAT(Page(0), testing::StartsWith("54001800"));
    // Digits 14 and 22 begin the highest bytes of the page's stamp and of the record's start,
    // where bit 31 marks an unset clock.
    EXPECT_EQ(Page(0).substr(14, 2), "80");
    EXPECT_EQ(Page(0).substr(22, 2), "80");
    EXPECT_EQ(brush.Recorder().GetBootCount(), 1);
}

TEST_F(OfflineRecorderTest, OverwritesTheOldestWhenItIsFull) {
    for (std::uint32_t i = 0; i < 1000; ++i) {
        brush.Recorder().Store({.Start = i, .End = i + 60, .Sides = {{{60s}}}});
    }
    // Seven records fit into a page: number 142 has 6, which still wait.
    EXPECT_EQ(brush.Recorder().GetBytesWaiting(), 6 * 16);
    EXPECT_TRUE(brush.Memory().HasOverflowed());
    EXPECT_EQ(brush.Memory().GetBytesWritten(), 0x4000);
    // The memory holds 128 pages, and 142 were written, numbered from 0. The last, 141 or 0x8d,
    // lies at 141 - 128 = 13, and the place after it still has page 14.
    EXPECT_THAT(Page(13), testing::StartsWith("548d7800"));
    EXPECT_THAT(Page(14), testing::StartsWith("540e7800"));
}

}  // namespace
}  // namespace Sim
