#pragma once

#include <array>

namespace App {

// The keys of the short names of the days, from Monday on, and of the months.
inline constexpr std::array DayNameKeys = {"_Calendar_Day_Mon", "_Calendar_Day_Tue", "_Calendar_Day_Wed",
                                           "_Calendar_Day_Thu", "_Calendar_Day_Fri", "_Calendar_Day_Sat",
                                           "_Calendar_Day_Sun"};
inline constexpr std::array MonthNameKeys = {
    "_Calendar_Month_January",   "_Calendar_Month_February", "_Calendar_Month_March",    "_Calendar_Month_April",
    "_Calendar_Month_May",       "_Calendar_Month_June",     "_Calendar_Month_July",     "_Calendar_Month_August",
    "_Calendar_Month_September", "_Calendar_Month_October",  "_Calendar_Month_November", "_Calendar_Month_December"};

}  // namespace App
