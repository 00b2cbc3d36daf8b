#pragma once

#include <chrono>

#include "app/shell/CalendarDisplay.h"
#include "engine/ui/Wording.h"

namespace Engine {
class DropDown;
}

namespace App {

// Lets somebody choose a day: a month to turn the pages of, and a list of years for those who are
// looking for a birthday.
//
//     DatePicker& picker = sheet.Put<DatePicker>(Fill(40));
//     picker.Show(child.Birthday, {.AllowsFuture = false});
class DatePicker final : public Widget {
public:
    // Offers a hundred years back and ten ahead, as far as the range allows.
    void Show(std::chrono::year_month_day date, CalendarDisplay::Range range);
    std::chrono::year_month_day GetDate() const { return date; }
    Wording InWords() const;  // Fri, May 17

    Event<std::chrono::year_month_day> Changed;

    void OnCreated() override;

private:
    void Build();
    // Shows the month and keeps the day, as far as the month and the range have it.
    void TurnTo(std::chrono::year_month month);
    void ChooseDay(int day);

    CalendarDisplay::Range range;
    std::chrono::local_days firstDay;
    std::chrono::local_days lastDay;
    std::chrono::year_month_day date;
    CalendarDisplay* calendar = nullptr;
    Label* monthLabel = nullptr;
    DropDown* years = nullptr;  // the latest one first
    Button* previous = nullptr;
    Button* next = nullptr;
};

}  // namespace App
