#pragma once

#include <chrono>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {

// Writes numbers, money and dates as people of a language and region do, whatever the settings
// of the machine:
//
//     const RegionalFormat format("de", "AT");
//     format.Money(1234.5, 2);       // € 1.234,50
//     format.Date(2026y / June / 1)  // 01.06.2026
//
// Languages are en, de, fr, es, ru, nl, pl, ja, ko, it, uk, hr and hu; any other reads as en.
// A region without customs of its own follows those of the language, with its own currency.
class RegionalFormat {
public:
    using Time = std::chrono::local_time<std::chrono::seconds>;

    explicit RegionalFormat(std::string_view language, std::string_view region = {});

    std::string Number(double value, int decimals = 0) const;
    std::string Money(double amount, int decimals) const { return Money(amount, decimals, currencySign); }
    // In every region.
    std::string Euros(double amount, int decimals) const { return Money(amount, decimals, "€"); }
    std::string Date(std::chrono::year_month_day date) const;
    std::string DateAndTime(Time time) const;

    // Reads what Date or DateAndTime writes; nothing when there is no such date.
    std::optional<Time> Read(std::string_view text) const;

private:
    struct Customs;
    static const Customs AllCustoms[];

    std::string Money(double amount, int decimals, std::string_view sign) const;

    const Customs* customs;
    std::string_view currencySign;
};

}  // namespace Engine
