/*
 * Describes a week or month by its distance from today's. MoveTo turns a day into stepsBack, and
 * the dates and the heading are worked out from today, mode and stepsBack at each call.
 */
#include "app/menu/StatsPeriod.h"

#include "app/shell/DateTimeExtensions.h"
#include "app/shell/DayNames.h"
#include "app/shell/TimeTexts.h"

namespace App {

using namespace std::chrono;

namespace {

year_month MonthOf(local_days day) {
    const year_month_day date(day);
    return date.year() / date.month();
}

}  // namespace

void StatsPeriod::MoveTo(local_days day) {
    // Weekly, the six extra days round up to whole weeks. If this week began on Monday the 8th,
    // Sunday the 7th gives (1 + 6) / 7 = 1 and the 8th gives 6 / 7 = 0.
    const auto steps = mode == DateMode::MONTHLY
                           ? (MonthOf(today) - MonthOf(day)).count()
                           : (DateTimeExtensions::Vestrin_StartOfWeek(today, Monday) - day + days(6)).count() / 7;
    // Days after the present period stay at 0.
    stepsBack = std::max(static_cast<int>(steps), 0);
}

year_month StatsPeriod::Month() const {
    return MonthOf(today) - months(stepsBack);
}

local_days StatsPeriod::Start() const {
    if (mode == DateMode::MONTHLY) return local_days(Month() / 1);
    return DateTimeExtensions::Vestrin_StartOfWeek(today, Monday) - weeks(stepsBack);
}

local_days StatsPeriod::End() const {
    return mode == DateMode::MONTHLY ? local_days(Month() / last) : Start() + days(6);
}

Wording StatsPeriod::Text() const {
    if (mode == DateMode::WEEKLY) return DateText(Start()) + " - " + DateText(End());
    return Key("_Calendar_MonthOfYear")
        .With("%#MONTH#%", Key(MonthNameKeys[static_cast<unsigned>(Month().month()) - 1]))
        .With("%#YEAR#%", std::to_string(static_cast<int>(Month().year())));
}

}  // namespace App
