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
// After the number of a day some languages bend them: 17 мая.
inline constexpr std::array MonthInDateKeys = {
    "_Calendar_InDate_January", "_Calendar_InDate_February", "_Calendar_InDate_March",
    "_Calendar_InDate_April",   "_Calendar_InDate_May",      "_Calendar_InDate_June",
    "_Calendar_InDate_July",    "_Calendar_InDate_August",   "_Calendar_InDate_September",
    "_Calendar_InDate_October", "_Calendar_InDate_November", "_Calendar_InDate_December"};
// The same, short: 17 Dec.
inline constexpr std::array ShortMonthInDateKeys = {
    "_Calendar_Month_Jan",  "_Calendar_Month_Feb",   "_Calendar_Month_Mar",   "_Calendar_Month_Apr",
    "_Calendar_InDate_May", "_Calendar_InDate_June", "_Calendar_InDate_July", "_Calendar_Month_Aug",
    "_Calendar_Month_Sept", "_Calendar_Month_Oct",   "_Calendar_Month_Nov",   "_Calendar_Month_Dec"};

}  // namespace App
