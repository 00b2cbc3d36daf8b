#pragma once

#include <chrono>

namespace App::DateTimeExtensions {

// The day on which the week of a date begins. The game worlds count weeks from Sunday on, the
// statistics from Monday on.
constexpr std::chrono::local_days Vestrin_StartOfWeek(std::chrono::local_days date,
                                                      std::chrono::weekday startOfWeek = std::chrono::Sunday) {
    return date - (std::chrono::weekday(date) - startOfWeek);
}

constexpr std::chrono::local_days Vestrin_EndOfWeek(std::chrono::local_days date) {
    return Vestrin_StartOfWeek(date) + std::chrono::days(6);
}

// Whether a date lies before the week, counted from Sunday on, that today belongs to.
constexpr bool Vestrin_IsDateFromLastWeek(std::chrono::local_days today, std::chrono::local_days date) {
    return date < Vestrin_StartOfWeek(today);
}

}  // namespace App::DateTimeExtensions
