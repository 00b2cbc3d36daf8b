/*
 * Checks the value types: what is written must read back the same, orderings must hold, and
 * malformed times, versions and packs must give nothing. The tests share no fixture; the two enums
 * are there for EnumName. Only the test of local time needs a Loop, and it changes TZ for the
 * whole process.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Bytes.h"
#include "engine/core/Csv.h"
#include "engine/core/Encoding.h"
#include "engine/core/EnumName.h"
#include "engine/core/Loop.h"
#include "engine/core/RingBuffer.h"
#include "engine/core/TimeText.h"
#include "engine/core/Version.h"

namespace Engine {

enum class Pace { None, Slow, Good, Odd = 40 };
enum class Lights : unsigned { Off = 0, Left = 1, Right = 2, Top = 1u << 20 };
// Has to stand in namespace Engine itself, not in the unnamed one, and before anything uses
// IsFlags for Lights.
template <>
inline constexpr bool IsFlags<Lights> = true;

namespace {

TEST(Values, VersionsCompareComponentByComponentAndAMissingOneIsLess) {
    EXPECT_LT(Version(1, 1), Version(1, 1, 0));
    EXPECT_LT(Version(1, 1, 99), Version(1, 2));
    EXPECT_EQ(Version::Parse("1.2.5"), Version(1, 2, 5));
    EXPECT_EQ(Version::Parse("1.2.5")->ToString(), "1.2.5");
    for (const char* text : {"", "1", "1.", "1..2", "1.2.3.4.5", "1.-2", "1.2x", "1.99999999999", "+1.2"}) {
        EXPECT_EQ(Version::Parse(text), std::nullopt) << text;
    }
}

TEST(Values, ABytesReaderGivesNothingPastTheEndNorAfterIt) {
    const Bytes bytes = ByteWriter().Little(std::uint16_t(0x1234)).Big(std::int32_t(-2)).Little(std::int8_t(-1)).Take();
    ByteReader reader(bytes);
    EXPECT_EQ(reader.Little<std::uint16_t>(), 0x1234);
    EXPECT_EQ(reader.Big<std::int32_t>(), -2);
    // One byte is left, too few for 16 bits. The failure stays, so that even the single byte asked
    // for next is refused.
    EXPECT_EQ(reader.Little<std::uint16_t>(), std::nullopt);
    EXPECT_EQ(reader.Little<std::int8_t>(), std::nullopt);
    EXPECT_TRUE(reader.HasFailed());
}

TEST(Values, TextsAndPacksComeBackAsTheyWere) {
    // Lengths 0 to 5 meet each kind of Base64 padding.
    for (const std::string text : {"", "b", "br", "bru", "brush"}) {
        EXPECT_EQ(FromBase64(ToBase64(ToBytes(text))), Copy(ToBytes(text)));
        EXPECT_EQ(FromHex(ToHex(ToBytes(text))), Copy(ToBytes(text)));
        EXPECT_EQ(Gunzip(Gzip(ToBytes(text))), Copy(ToBytes(text)));
    }
    EXPECT_EQ(ToBase64(ToBytes("br")), "YnI=");
    EXPECT_EQ(FromBase64("YnI"), std::nullopt);
    EXPECT_EQ(FromBase64("Yn*="), std::nullopt);

    const Bytes large(1 << 20, 7);
    Bytes packed = Gzip(large);
    // The second argument limits the unpacked size; one byte less than needed is refused, not cut.
    EXPECT_EQ(Gunzip(packed, large.size() - 1), std::nullopt);
    packed.resize(packed.size() - 1);
    EXPECT_EQ(Gunzip(packed), std::nullopt) << "a cut file is no file";
}

TEST(Values, TablesComeOutOfASpreadsheetAsTheyWereTypedIn) {
    using Row = std::vector<std::string>;
    // The mark at the front is not part of the first key, and the blank line gives no row. The
    // escape \xBF ends because k is no hex digit; a key that began with a to f would run into it.
    EXPECT_EQ(ReadCsv("\xEF\xBB\xBFkey,en\r\n\r\n_A,\"Say \"\"ah\"\", please\nnow\"\r\n_B,\n_C,last"),
              (std::vector<Row>{{"key", "en"}, {"_A", "Say \"ah\", please\nnow"}, {"_B", ""}, {"_C", "last"}}));
    EXPECT_EQ(ReadCsv("_A,\"never closed"), (std::vector<Row>{{"_A", "never closed"}}));
}

TEST(Values, TimesComeBackFromTheirTexts) {
    // The second reading lies before 1970, where rounding towards zero would give the wrong day.
    for (const std::string text : {"2024-03-05T10:20:30.1234567+01:00", "1969-12-31T23:59:59.0000001-09:30"}) {
        ASSERT_TRUE(FromIsoText(text)) << text;
        EXPECT_EQ(ToIsoText(*FromIsoText(text)), text);
    }
    EXPECT_EQ(ToIsoText(FromIsoText("2024-03-05T10:20:30+01:00")->Utc), "2024-03-05T09:20:30.0000000Z");
    EXPECT_EQ(ToFileNameText(FromIsoText("2024-03-05T10:20:30.1234567Z")->Utc), "2024-03-05T10-20-30_1234567Z");
    EXPECT_EQ(FromIsoText("2024-03-05T10:20:30.12345678Z"), FromIsoText("2024-03-05T10:20:30.1234567"));
    for (const char* text : {"", "2024-02-30T10:20:30Z", "2024-03-05 10:20:30Z", "2024-03-05T10:20:3",
                             "2024-03-05T24:00:00Z", "2024-03-05T10:20:30+1:00", "2024-03-05T10:20:30Zx"}) {
        EXPECT_FALSE(FromIsoText(text)) << text;
    }
}

TEST(Values, LocalTimeFollowsWhoTravels) {
    const Loop loop;
    // In TZ the sign counts westwards, so CET-1 is an hour ahead of universal time. The loop is
    // made first: the zone has to be looked up at each call.
    for (const auto& [zone, offset] : {std::pair("CET-1", 1h), std::pair("EST5", -5h)}) {
        setenv("TZ", zone, 1);
        EXPECT_EQ(loop.LocalNow().Offset, offset) << zone;
    }
}

TEST(TimeText, ReadsWhatIsWrittenWhateverTheOffset) {
    const std::pair<std::string_view, std::string_view> times[] = {{"2024-03-05T10:20:30+01:00", "2024-03-05T10:20:30"},
                                                                   {"2024-03-05T10:20:30.7", "2024-03-05T10:20:30"},
                                                                   {"2024-03-05 10:20:30 +0100", "2024-03-05T10:20:30"},
                                                                   {"2024-03-05", "2024-03-05T00:00:00"}};
    // transform keeps a failed reading empty, so that it compares unequal and is not dereferenced.
    for (const auto& [text, wall] : times) EXPECT_EQ(FromWallText(text).transform(ToWallText), wall);
    // The last has the length of a date and gets its midnight, but fails at the digits of the
    // year.
    for (const auto text : {"", "null", "2024-13-05", "05.03.2024"}) EXPECT_FALSE(FromWallText(text)) << text;
}

TEST(TimeText, ReadsSpans) {
    const std::pair<std::string_view, std::chrono::seconds> spans[] = {
        {"PT5M7S", 307s}, {"PT40S", 40s}, {"PT2M", 120s}, {"PT1H1.9S", 3601s}, {"P1DT2H", 26h}, {"PT0S", 0s}};
    for (const auto& [text, span] : spans) {
        EXPECT_EQ(FromSpanText(text), span) << text;
        // 26 h comes back by way of PT1560M0S, as hours are not written.
        EXPECT_EQ(FromSpanText(ToSpanText(span)), span);
    }
    for (const auto text : {"", "null", "PT5", "PT7S5M", "PT-5S", "5M", "PT5D", "P5M", "PT1e99S"}) {
        EXPECT_FALSE(FromSpanText(text)) << text;
    }
}

TEST(Values, EnumeratorsKnowTheirNames) {
    EXPECT_EQ(EnumName(Pace::Good), "Good");
    EXPECT_EQ(EnumName(Pace::Odd), "Odd");
    EXPECT_EQ(EnumName(static_cast<Pace>(7)), "7");
    EXPECT_EQ(EnumName(Lights::Off), "Off");
    EXPECT_EQ(EnumName(static_cast<Lights>(3u | 1u << 20)), "Left, Right, Top");
    // 9 is Left and a bit without a name, so the whole value is given as a number.
    EXPECT_EQ(EnumName(static_cast<Lights>(9)), "9");
    EXPECT_EQ(EnumFromName<Pace>("Slow"), Pace::Slow);
    EXPECT_EQ(EnumFromName<Pace>("Fast"), std::nullopt);
}

TEST(Values, ARingBufferForgetsTheOldest) {
    RingBuffer<int> recent(3);
    for (int i = 1; i <= 5; ++i) recent.Push(i);
    // Five numbers in three places leave the last three, oldest first.
    EXPECT_EQ(std::vector<int>(recent.begin(), recent.end()), (std::vector{3, 4, 5}));
    EXPECT_EQ(recent.Newest(), 5);
}

}  // namespace
}  // namespace Engine
