#pragma once

#include <chrono>

#include "app/shell/CalendarDisplay.h"
#include "engine/ui/Wording.h"

namespace Engine {
class DropDown;
}

namespace App {

// Lets somebody choose a day: a month to turn the pages of, and a list of years for those who are
// looking for a birthday. Who only turns pages chooses nothing, except in the adults' edition.
//
//     DatePicker& picker = sheet.Put<DatePicker>(Fill(40));
//     picker.Show(child.Birthday, {.AllowsFuture = false});
class DatePicker final : public Widget {
public:
    // Offers a hundred years back and ten ahead, as far as the range allows.
    void Show(std::chrono::year_month_day date, CalendarDisplay::Range range);
    std::chrono::year_month_day GetDate() const { return date; }

    void OnCreated() override;

private:
    void Build();
    void Turn(int way);
    void ShowMonth(std::chrono::year_month month);
    // Chooses the same day there, as far as the month and the range have it.
    void MoveTo(std::chrono::year_month month);
    void ChooseDay(int day);
    bool IsInSight() const;   // the day that is chosen
    Wording InWords() const;  // Fri, May 17; with its year while it is out of sight

    CalendarDisplay::Range range;
    std::chrono::local_days firstDay;
    std::chrono::local_days lastDay;
    std::chrono::year_month_day date;
    CalendarDisplay* calendar = nullptr;
    Label* monthLabel = nullptr;
    Label* dateLabel = nullptr;  // for adults, it takes the month's place
    DropDown* years = nullptr;   // the latest one first
    Button* previous = nullptr;
    Button* next = nullptr;
};

}  // namespace App
