/*
 * Writes and reads times and spans as text. Writing a time goes through WallText, which knows no
 * zone: callers add the offset first. Reading one goes through Scanner, which remembers a failure
 * instead of stopping, so FromIsoText reads its fields in one go and judges them at the end.
 * FromWallText brings its text into that form and hands it on; spans have a reader of their own.
 */
#include "engine/core/TimeText.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cstdlib>

namespace Engine {

namespace {

std::string WallText(Instant wall) {
    // Rounds down, not towards zero, so that a time before 1970 falls on its own day: one tick
    // before the epoch is 1969-12-31 at 23:59:59.9999999.
    const auto day = std::chrono::floor<std::chrono::days>(wall);
    const std::chrono::year_month_day date(day);
    const std::chrono::hh_mm_ss time(wall - day);
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}.{:07}", static_cast<int>(date.year()),
                       static_cast<unsigned>(date.month()), static_cast<unsigned>(date.day()), time.hours().count(),
                       time.minutes().count(), time.seconds().count(), time.subseconds().count());
}

// Takes what stands in front of a text, or remembers that it did not stand there.
class Scanner {
public:
    explicit Scanner(std::string_view text) : text(text) {}

    bool Take(char letter) {
        if (!text.starts_with(letter)) return false;
        text.remove_prefix(1);
        return true;
    }
    void Expect(char letter) { failed |= !Take(letter); }
    // Takes exactly this many digits. A missing one counts as 0 and marks the failure, so the
    // value means something only if IsDone() holds later.
    int Digits(std::size_t count) {
        int value = 0;
        for (std::size_t i = 0; i < count; ++i) value = value * 10 + Digit().value_or(0);
        return value;
    }
    // Digits behind the decimal point, as ticks; more than seven are cut.
    Ticks Fraction() {
        std::int64_t ticks = 0;
        // The unit shrinks before each digit: a first 5 gives 5 * 1,000,000 ticks. At the eighth
        // digit it is 0, so further digits are taken but add nothing.
        std::int64_t unit = Ticks::period::den;
        while (!text.empty() && text.front() >= '0' && text.front() <= '9') ticks += *Digit() * (unit /= 10);
        return Ticks(ticks);
    }
    bool IsDone() const { return text.empty() && !failed; }
    bool IsAtEnd() const { return text.empty(); }

private:
    std::optional<int> Digit() {
        if (text.empty() || text.front() < '0' || text.front() > '9') {
            failed = true;
            return std::nullopt;
        }
        const int digit = text.front() - '0';
        text.remove_prefix(1);
        return digit;
    }

    std::string_view text;
    bool failed = false;
};

}  // namespace

std::string ToIsoText(const LocalTime& time) {
    // The sign comes from the whole offset and the parts are written without it: -570 minutes is
    // -09:30.
    const int minutes = static_cast<int>(std::chrono::duration_cast<std::chrono::minutes>(time.Offset).count());
    return fmt::format("{}{}{:02}:{:02}", WallText(time.Utc + time.Offset), minutes < 0 ? '-' : '+',
                       std::abs(minutes) / 60, std::abs(minutes) % 60);
}

std::string ToIsoText(Instant utc) {
    return WallText(utc) + 'Z';
}

std::string ToFileNameText(Instant utc) {
    std::string text = ToIsoText(utc);
    std::ranges::replace(text, ':', '-');
    std::ranges::replace(text, '.', '_');
    return text;
}

std::optional<LocalTime> FromIsoText(std::string_view text) {
    Scanner scanner(text);
    const std::chrono::year year(scanner.Digits(4));
    scanner.Expect('-');
    const std::chrono::month month(scanner.Digits(2));
    scanner.Expect('-');
    const std::chrono::day day(scanner.Digits(2));
    scanner.Expect('T');
    const std::chrono::hours hours(scanner.Digits(2));
    scanner.Expect(':');
    const std::chrono::minutes minutes(scanner.Digits(2));
    scanner.Expect(':');
    const std::chrono::seconds seconds(scanner.Digits(2));
    const Ticks fraction = scanner.Take('.') ? scanner.Fraction() : Ticks::zero();

    std::chrono::minutes offset{};
    if (!scanner.IsAtEnd() && !scanner.Take('Z')) {
        const int sign = scanner.Take('-') ? -1 : 1;
        if (sign > 0) scanner.Expect('+');
        const int offsetHours = scanner.Digits(2);
        scanner.Expect(':');
        // The sign holds for the minutes too: -09:30 is -(540 + 30).
        offset = std::chrono::minutes(sign * (offsetHours * 60 + scanner.Digits(2)));
    }
    const std::chrono::year_month_day date(year, month, day);
    // A second of 60, as in a leap second, passes and runs over into the next minute.
    if (!scanner.IsDone() || !date.ok() || hours >= 24h || minutes >= 60min || seconds > 60s) return std::nullopt;
    return LocalTime{std::chrono::sys_days(date) + hours + minutes + seconds + fraction - offset, offset};
}

std::string ToWallText(WallTime time) {
    const std::string text = WallText(Instant(time.time_since_epoch()));
    return text.substr(0, text.find('.'));
}

std::optional<WallTime> FromWallText(std::string_view text) {
    constexpr std::size_t dateLength = 10;
    constexpr std::size_t length = 19;  // parts of a second and the offset follow, in whichever form
    std::string written(text.substr(0, length));
    if (written.size() == dateLength) written += "T00:00:00";
    // Whatever stands between date and time counts as T. A text of any other length stays as it is
    // and fails, since FromIsoText needs at least 19 characters.
    if (written.size() == length) written[dateLength] = 'T';  // some write a blank
    const std::optional<LocalTime> time = FromIsoText(written);
    if (!time) return std::nullopt;
    // The cut text has no offset, so Wall() is the reading as written.
    return std::chrono::floor<std::chrono::seconds>(time->Wall());
}

std::string ToSpanText(std::chrono::seconds span) {
    return fmt::format("PT{}M{}S", span.count() / 60, span.count() % 60);
}

std::optional<std::chrono::seconds> FromSpanText(std::string_view text) {
    // In falling order: the search begins at next, so a unit can neither come twice nor follow a
    // smaller one.
    constexpr std::string_view units = "DHMS";
    constexpr std::array<int, units.size()> secondsOf = {86400, 3600, 60, 1};
    if (!text.starts_with('P')) return std::nullopt;
    text.remove_prefix(1);
    double seconds = 0;
    bool isTime = false;
    std::size_t next = 0;  // the largest unit that may follow
    while (!text.empty()) {
        if (!isTime && text.starts_with('T')) {
            isTime = true;
            text.remove_prefix(1);
        }
        double count = 0;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), count);
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
        const std::size_t unit = text.empty() ? units.npos : units.find(text.front(), next);
        // Days belong before the T and the other units behind it. The range test is negated as a
        // whole so that NaN fails too; it also keeps the sum far within 64 bits.
        if (error != std::errc() || unit == units.npos || isTime == (unit == 0) || !(count >= 0 && count < 1e9)) {
            return std::nullopt;
        }
        seconds += count * secondsOf[unit];
        next = unit + 1;
        text.remove_prefix(1);
    }
    // Parts of a second are cut: 3601.9 gives 3601.
    return std::chrono::seconds(static_cast<std::int64_t>(seconds));
}

}  // namespace Engine
