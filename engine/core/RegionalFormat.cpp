/*
 * Writes numbers, money and dates by the patterns of a table and reads dates back by the same
 * patterns. The constructor settles on one row and one currency sign, and the other methods only
 * look these up. Money puts a sign beside what Number writes, while Date and DateAndTime fill the
 * letters of a pattern with numbers. Read skips the separators in a text and takes the order of
 * the parts from the date pattern, so a changed pattern changes both directions.
 */
#include "engine/core/RegionalFormat.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <initializer_list>
#include <utility>
#include <vector>

namespace Engine {

struct RegionalFormat::Customs {
    std::string_view Language;
    std::string_view Region;
    // d, M and y are the parts of a date, h those of a time on a clock with 12 hours and H on
    // one with 24, t the half of the day. There are at least as many digits as letters.
    std::string_view Date;
    std::string_view Time;
    std::string_view DecimalSign;
    std::string_view GroupSign;
    std::string_view Money;  // $ is the sign of the currency, n the amount
    // The first is for hours before noon, the second from noon on; Read looks for the second to
    // tell them apart.
    std::array<std::string_view, 2> HalvesOfDay = {"AM", "PM"};
};

// The first region of a language stands for those that are not named. Blanks inside numbers
// are such that no line breaks there.
const RegionalFormat::Customs RegionalFormat::AllCustoms[] = {
    {"en", "US", "M/d/yyyy", "h:mm:ss t", ".", ",", "$n"},
    {"en", "GB", "dd/MM/yyyy", "HH:mm:ss", ".", ",", "$n"},
    {"en", "IE", "dd/MM/yyyy", "HH:mm:ss", ".", ",", "$n"},
    {"en", "AU", "d/MM/yyyy", "h:mm:ss t", ".", ",", "$n"},
    {"de", "DE", "dd.MM.yyyy", "HH:mm:ss", ",", ".", "n\u00a0$"},
    {"de", "AT", "dd.MM.yyyy", "HH:mm:ss", ",", ".", "$\u00a0n"},
    {"de", "CH", "dd.MM.yyyy", "HH:mm:ss", ".", "\u2019", "$\u00a0n"},
    {"fr", "FR", "dd/MM/yyyy", "HH:mm:ss", ",", "\u202f", "n\u00a0$"},
    {"es", "ES", "d/M/yyyy", "H:mm:ss", ",", ".", "n\u00a0$"},
    {"ru", "RU", "dd.MM.yyyy", "HH:mm:ss", ",", "\u00a0", "n\u00a0$"},
    {"nl", "NL", "dd-MM-yyyy", "HH:mm:ss", ",", ".", "$\u00a0n"},
    {"pl", "PL", "dd.MM.yyyy", "HH:mm:ss", ",", "\u00a0", "n\u00a0$"},
    {"ja", "JP", "yyyy/MM/dd", "H:mm:ss", ".", ",", "$n"},
    {"ko", "KR", "yyyy. M. d.", "t h:mm:ss", ".", ",", "$n", {"오전", "오후"}},
    {"it", "IT", "dd/MM/yyyy", "HH:mm:ss", ",", ".", "n\u00a0$"},
    {"uk", "UA", "dd.MM.yyyy", "HH:mm:ss", ",", "\u00a0", "n\u00a0$"},
    {"hr", "HR", "dd. MM. yyyy.", "HH:mm:ss", ",", ".", "n\u00a0$"},
    {"hu", "HU", "yyyy. MM. dd.", "H:mm:ss", ",", "\u00a0", "n\u00a0$"},
};

namespace {

struct Currency {
    std::string_view Sign;
    // Codes of two letters with blanks between them, searched as plain text.
    std::string_view Regions;
};

constexpr Currency Currencies[] = {
    {"€", "AT BE CY DE EE ES FI FR GR HR IE IT LT LU LV MT NL PT SI SK"},
    {"$", "US AU CA NZ"},
    {"£", "GB"},
    {"¥", "JP"},
    {"₩", "KR"},
    {"₽", "RU"},
    {"₴", "UA"},
    {"zł", "PL"},
    {"Ft", "HU"},
    {"CHF", "CH LI"},
};

std::optional<std::string_view> CurrencySignOf(std::string_view region) {
    const auto found = std::ranges::find_if(
        Currencies, [region](const Currency& currency) { return currency.Regions.contains(region); });
    // An empty region is contained in every list and would get the first sign, so only codes of
    // two characters may match.
    if (region.size() != 2 || found == std::end(Currencies)) return std::nullopt;
    return found->Sign;
}

// Puts numbers in the place of their letters.
std::string Fill(std::string_view pattern, std::initializer_list<std::pair<char, int>> numbers) {
    std::string text;
    while (!pattern.empty()) {
        const char letter = pattern.front();
        // A run that reaches the end of the pattern gives npos, which min cuts down to what is
        // left.
        const std::size_t count = std::min(pattern.find_first_not_of(letter), pattern.size());
        const auto number = std::ranges::find(numbers, letter, &std::pair<char, int>::first);
        // Separators and the t of a time pattern have no number and stay as they are.
        if (number == numbers.end()) {
            text.append(count, letter);
        } else {
            // The length of the run is the least width: 3 becomes 3 for M and 03 for MM, while 12
            // is 12 for both.
            text += fmt::format("{:0{}}", number->second, count);
        }
        pattern.remove_prefix(count);
    }
    return text;
}

void Replace(std::string& text, char letter, std::string_view by) {
    if (const std::size_t place = text.find(letter); place != std::string::npos) text.replace(place, 1, by);
}

std::vector<int> NumbersIn(std::string_view text) {
    constexpr std::string_view digits = "0123456789";
    std::vector<int> numbers;
    for (std::size_t start = text.find_first_of(digits); start != std::string_view::npos;
         start = text.find_first_of(digits)) {
        text.remove_prefix(start);
        // Stays -1 when the digits overflow an int; from_chars still moves end past them, so the
        // loop goes on and Read turns the text down.
        int number = -1;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        numbers.push_back(number);
        text.remove_prefix(static_cast<std::size_t>(end - text.data()));
    }
    return numbers;
}

}  // namespace

RegionalFormat::RegionalFormat(std::string_view language, std::string_view region) : customs(&AllCustoms[0]) {
    // Each step overrides the one before: the first row, the first row of the language, the row
    // that has the region too. So en with DE follows the customs of the US, but with the euro.
    const auto isSpoken = [language](const Customs& other) { return other.Language == language; };
    const auto isMeant = [&](const Customs& other) { return isSpoken(other) && other.Region == region; };
    if (const auto spoken = std::ranges::find_if(AllCustoms, isSpoken); spoken != std::end(AllCustoms))
        customs = spoken;
    if (const auto meant = std::ranges::find_if(AllCustoms, isMeant); meant != std::end(AllCustoms)) customs = meant;
    // The fallback is worked out even when the region has a sign, so the region of every row must
    // appear in Currencies.
    currencySign = CurrencySignOf(region).value_or(*CurrencySignOf(customs->Region));
}

std::string RegionalFormat::Number(double value, int decimals) const {
    std::string digits = fmt::format("{:.{}f}", std::abs(value), decimals);
    // Without decimals -0.2 rounds to 0 and must not show as -0.
    const bool isNegative = value < 0 && digits.find_first_not_of("0.") != std::string::npos;
    const std::size_t whole = std::min(digits.find('.'), digits.size());
    if (whole < digits.size()) digits.replace(whole, 1, customs->DecimalSign);
    // Goes from right to left so that no insertion moves a place still to come: 1234567 gets its
    // signs at 4, then at 1.
    for (std::size_t place = whole; place > 3; place -= 3) digits.insert(place - 3, customs->GroupSign);
    return isNegative ? "-" + digits : digits;
}

std::string RegionalFormat::Money(double amount, int decimals, std::string_view sign) const {
    const std::string digits = Number(amount, decimals);
    // The minus goes before the whole, currency sign included: -$5, not $-5.
    const bool isNegative = digits.starts_with('-');
    std::string money(customs->Money);
    Replace(money, 'n', std::string_view(digits).substr(isNegative ? 1 : 0));
    Replace(money, '$', sign);
    return isNegative ? "-" + money : money;
}

std::string RegionalFormat::Date(std::chrono::year_month_day date) const {
    return Fill(customs->Date, {{'d', static_cast<unsigned>(date.day())},
                                {'M', static_cast<unsigned>(date.month())},
                                {'y', static_cast<int>(date.year())}});
}

std::string RegionalFormat::DateAndTime(Time time) const {
    // floor goes back to the start of the day before 1970 too, so the clock is never negative.
    const auto day = std::chrono::floor<std::chrono::days>(time);
    const std::chrono::hh_mm_ss clock(time - day);
    const int hour = static_cast<int>(clock.hours().count());
    // On the clock with 12 hours, 0 becomes 12, 12 stays and 13 becomes 1.
    std::string text = Fill(
        customs->Time,
        {{'h', (hour + 11) % 12 + 1}, {'H', hour}, {'m', clock.minutes().count()}, {'s', clock.seconds().count()}});
    Replace(text, 't', customs->HalvesOfDay[hour < 12 ? 0 : 1]);
    return Date(std::chrono::year_month_day(day)) + " " + text;
}

std::optional<RegionalFormat::Time> RegionalFormat::Read(std::string_view text) const {
    std::vector<int> numbers = NumbersIn(text);
    if (numbers.size() != 3 && numbers.size() != 6) return std::nullopt;
    // A date alone gets zeros for its time and so reads as midnight.
    numbers.resize(6);
    const auto part = [this, &numbers](char letter) {
        const std::string_view order = customs->Date;
        // The index of a part is how many letters come before its own in the pattern: y is 2 for
        // dd/MM/yyyy and 0 for yyyy/MM/dd.
        return numbers[std::ranges::count_if(std::string_view("dMy"),
                                             [&](char other) { return order.find(other) < order.find(letter); })];
    };
    const std::chrono::year_month_day date(std::chrono::year(part('y')), std::chrono::month(part('M')),
                                           std::chrono::day(part('d')));
    int hour = numbers[3];
    // 12 AM becomes 0 and 1 PM becomes 13.
    if (customs->Time.contains('h')) hour = hour % 12 + (text.contains(customs->HalvesOfDay[1]) ? 12 : 0);
    const bool isTime = hour < 24 && numbers[4] < 60 && numbers[5] < 60;
    // Checks the numbers themselves for overflow, as an hour of -1 can have become 11 above.
    if (!date.ok() || !isTime || std::ranges::min(numbers) < 0) return std::nullopt;
    return std::chrono::local_days(date) + std::chrono::hours(hour) + std::chrono::minutes(numbers[4]) +
           std::chrono::seconds(numbers[5]);
}

}  // namespace Engine
