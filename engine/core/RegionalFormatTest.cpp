/*
 * Checks RegionalFormat against texts written out by hand. A table of languages and regions covers
 * writing and reading back, including pairs that fall back to another row. Two shorter tests cover
 * rounding with grouping and signs, and texts that Read must turn down.
 */
#include "engine/core/RegionalFormat.h"

#include <gtest/gtest.h>

#include <string_view>

namespace Engine {
namespace {

using namespace std::chrono_literals;

TEST(RegionalFormat, WritesAsPeopleThereDo) {
    // Day, month and hour have one digit each, which shows where a pattern pads with zeros, and
    // the hour after midnight must read 12 on a clock with 12 hours.
    const auto morning = std::chrono::local_days(2026y / 3 / 9) + 0h + 5min + 7s;
    const struct {
        std::string_view language;
        std::string_view region;
        std::string_view money;
        std::string_view time;
    } cases[] = {
        {"en", "US", "$1,234.50", "3/9/2026 12:05:07 AM"},
        {"en", "GB", "£1,234.50", "09/03/2026 00:05:07"},
        {"en", "DE", "€1,234.50", "3/9/2026 12:05:07 AM"},
        {"de", "", "1.234,50\u00a0€", "09.03.2026 00:05:07"},
        {"de", "AT", "€\u00a01.234,50", "09.03.2026 00:05:07"},
        {"fr", "FR", "1\u202f234,50\u00a0€", "09/03/2026 00:05:07"},
        {"es", "ES", "1.234,50\u00a0€", "9/3/2026 0:05:07"},
        {"ru", "RU", "1\u00a0234,50\u00a0₽", "09.03.2026 00:05:07"},
        {"nl", "NL", "€\u00a01.234,50", "09-03-2026 00:05:07"},
        {"pl", "PL", "1\u00a0234,50\u00a0zł", "09.03.2026 00:05:07"},
        {"ja", "JP", "¥1,234.50", "2026/03/09 0:05:07"},
        {"ko", "KR", "₩1,234.50", "2026. 3. 9. 오전 12:05:07"},
        {"it", "IT", "1.234,50\u00a0€", "09/03/2026 00:05:07"},
        {"uk", "UA", "1\u00a0234,50\u00a0₴", "09.03.2026 00:05:07"},
        {"hr", "HR", "1.234,50\u00a0€", "09. 03. 2026. 00:05:07"},
        {"hu", "HU", "1\u00a0234,50\u00a0Ft", "2026. 03. 09. 0:05:07"},
        {"tlh", "XX", "$1,234.50", "3/9/2026 12:05:07 AM"},
    };
    for (const auto& [language, region, money, time] : cases) {
        const RegionalFormat format(language, region);
        EXPECT_EQ(format.Money(1234.5, 2), money);
        EXPECT_EQ(format.DateAndTime(morning), time);
        EXPECT_EQ(format.Read(time), morning) << time;
        // The same day at 13:05:07 tests the second half of the day, which the table leaves out.
        EXPECT_EQ(format.Read(format.DateAndTime(morning + 13h)), morning + 13h) << time;
        // A date without a time must come back as midnight, here on a leap day.
        EXPECT_EQ(format.Read(format.Date(2024y / 2 / 29)), std::chrono::local_days(2024y / 2 / 29)) << time;
    }
}

TEST(RegionalFormat, GroupsAndRounds) {
    const RegionalFormat format("en");
    EXPECT_EQ(format.Number(0), "0");
    // Rounding comes before grouping, so the fourth digit that it creates gets its separator.
    EXPECT_EQ(format.Number(999.5), "1,000");
    EXPECT_EQ(format.Number(-1234567.891, 1), "-1,234,567.9");
    EXPECT_EQ(format.Number(-0.2), "0");
    EXPECT_EQ(format.Money(-5, 0), "-$5");
    EXPECT_EQ(format.Euros(0.1, 2), "€0.10");
}

TEST(RegionalFormat, ReadsNoDateThatIsNone) {
    const RegionalFormat format("de");
    // In turn: no numbers, a day that February lacks, two numbers only, an hour past 23, a year
    // that overflows an int, and a word.
    for (const char* text : {"", "31.02.2026", "1.2", "01.02.2026 25:00:00", "01.02.99999999999", "heute"}) {
        EXPECT_EQ(format.Read(text), std::nullopt) << text;
    }
}

}  // namespace
}  // namespace Engine
