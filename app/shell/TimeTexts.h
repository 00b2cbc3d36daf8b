#pragma once

#include <fmt/chrono.h>

#include <chrono>
#include <string>

namespace App {

// As every clock shows minutes and seconds: 01:05.
inline std::string ClockText(int seconds) {
    return fmt::format("{:02}:{:02}", seconds / 60, seconds % 60);
}

// The same in every language, as the backend's reports have it: 07/03/2026. For dates that follow the
// region, see Format().
inline std::string DateText(std::chrono::local_days day) {
    return fmt::format("{:%d/%m/%Y}", std::chrono::sys_days(day.time_since_epoch()));
}

}  // namespace App
