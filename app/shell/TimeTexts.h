#pragma once

#include <fmt/chrono.h>

#include <chrono>
#include <ctime>
#include <string>

#include "engine/core/Time.h"

namespace App {

// As every clock shows minutes and seconds: 01:05.
inline std::string ClockText(int seconds) {
    return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}

// How long something takes: 1:05.
inline std::string LengthText(int seconds) {
    return fmt::format("{}:{:02}", seconds / 60, seconds % 60);
}

// For patterns such as "{:%d/%m/%Y}". The standard library's clocks would fill them only from 1678 to 2261, and shift
// the time by the zone of the phone.
inline std::tm ToCalendar(WallTime time) {
    const std::time_t seconds = time.time_since_epoch().count();
    std::tm calendar{};
    gmtime_r(&seconds, &calendar);
    return calendar;
}

// The same in every language, as the backend's reports have it: 07/03/2026. For dates that follow the
// region, see Format().
inline std::string DateText(std::chrono::local_days day) {
    return fmt::format("{:%d/%m/%Y}", ToCalendar(day));
}

}  // namespace App
