/*
 * Keeps one chosen day and one shown month, which may differ, and redraws calendar, labels and
 * year list together. Show sets the limits and the starting day. After that, input takes one of
 * two paths: MoveTo carries the chosen day into another month and then shows it, while ShowMonth
 * alone turns the page and leaves the choice as it is. The year list takes the first path in every
 * edition, the arrows only in the adults' one.
 */
#include "app/shell/DatePicker.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "app/shell/AppStartHook.h"
#include "app/shell/DayNames.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"

namespace App {

using namespace std::chrono;

void DatePicker::OnCreated() {
    Build();
}

void DatePicker::Build() {
    // Both OnCreated and Show come here; whichever is first builds the parts, and the other finds
    // them made.
    if (calendar != nullptr) return;
    constexpr float DateHeight = 80;
    constexpr float HeadHeight = 110;
    const bool isForAdults = IsAdultApp();
    const Ground ground(Put<Box>(Fill({.Top = isForAdults ? 0 : DateHeight})));
    previous = &PutIconButton(ground, At(Anchor::TopLeft, {}, {100, 100}), GetPicture("icons/back"));
    next = &PutIconButton(ground, At(Anchor::TopRight, {}, {100, 100}), GetPicture("icons/forward"));
    Box& middle = ground.Put<Box>(Along(Anchor::Top, 100));
    monthLabel = &middle.Put<Label>(Part({{0, 0}, {0.58f, 1}}, {.Left = 110, .Right = 10}), "", Texts::Heading);
    // For adults both pointers name one label, so the date that ShowMonth writes last replaces the
    // month's name.
    dateLabel = isForAdults ? monthLabel : &Put<Label>(Along(Anchor::Top, DateHeight - 20), "", Texts::Centered);
    for (Label* label : {monthLabel, dateLabel}) label->FitBetween(28, 44);
    years = &PutDropDown(middle, Part({{0.58f, 0}, {0.42f, 1}}, {.Bottom = 4, .Right = 115, .Top = 4}), {});
    calendar = &ground.Put<CalendarDisplay>(Fill({.Top = HeadHeight}));

    previous->Clicked.Add(this, [this] { Turn(-1); });
    next->Clicked.Add(this, [this] { Turn(1); });
    years->Changed.Add(this, [this](int choice) {
        // The list starts with the latest year, so the choice counts backwards: with 2024 as the
        // last year, choice 3 means 2021.
        const year chosen = year_month_day(lastDay).year() - std::chrono::years(choice);
        const year_month shown = calendar->GetMonth();
        if (chosen != shown.year()) MoveTo(chosen / shown.month());  // also called when the list follows the month
    });
    calendar->DayChosen.Add(this, &DatePicker::ChooseDay);
}

void DatePicker::Show(year_month_day start, CalendarDisplay::Range allowed) {
    Build();
    range = allowed;
    const local_days today = Today();
    const year_month_day now(today);
    // In 2024 the past reaches back to January 1, 1925, which makes a hundred years with the
    // current one. Without the past, tomorrow is the first day.
    firstDay = range.AllowsPast ? local_days((now.year() - std::chrono::years(99)) / January / 1) : today + days(1);
    lastDay = range.AllowsFuture ? local_days((now.year() + std::chrono::years(10)) / December / 31) : today;
    std::vector<Wording> options;
    for (year year = year_month_day(lastDay).year(); year >= year_month_day(firstDay).year(); --year) {
        options.emplace_back(std::to_string(static_cast<int>(year)));
    }
    years->SetOptions(std::move(options));
    // Set before MoveTo, which takes the day of the month from it and pulls a start outside the
    // limits back to the nearest day allowed.
    date = start;
    MoveTo(start.year() / start.month());
}

void DatePicker::Turn(int way) {
    GlobalSoundManager::PlayButtonSound(true);
    const year_month month = calendar->GetMonth() + months(way);
    IsAdultApp() ? MoveTo(month) : ShowMonth(month);
}

void DatePicker::ShowMonth(year_month month) {
    const year_month_day first(firstDay);
    const year_month_day latest(lastDay);
    // The arrows stop at the months of the first and last day, so paging can't leave the range.
    previous->IsInteractable = month > first.year() / first.month();
    next->IsInteractable = month < latest.year() / latest.month();
    // Has to come before years->Choose: that can call the Changed handler, which compares the year
    // with the calendar's month and would call MoveTo if the calendar still showed the old one.
    calendar->UpdateCalendarMonth(month, range);
    years->Choose(static_cast<int>(latest.year()) - static_cast<int>(month.year()));
    monthLabel->SetText(Key(MonthNameKeys[static_cast<unsigned>(month.month()) - 1]));
    dateLabel->SetText(InWords());
    if (!IsInSight()) return;
    calendar->UpdateCalendarDaySprite(static_cast<int>(static_cast<unsigned>(date.day())), Shapes::Circle(),
                                      Palette::Leaf);
}

void DatePicker::MoveTo(year_month month) {
    // From January 31 to February 2023, 30 days after the 1st would be March 3, so the month's
    // last day, the 28th, wins.
    const local_days wanted = std::min(local_days(month / 1) + (date.day() - day(1)), local_days(month / last));
    date = year_month_day(std::clamp(wanted, firstDay, lastDay));
    // Shows the month of the clamped day, not the one asked for: if the last day is May 17, 2024,
    // going from December 2023 to the year 2024 ends in May.
    ShowMonth(date.year() / date.month());
}

void DatePicker::ChooseDay(int day) {
    date = calendar->GetMonth() / day;
    // The month stays, but the mark and the date in words have to be drawn anew.
    ShowMonth(calendar->GetMonth());
}

bool DatePicker::IsInSight() const {
    return calendar->GetMonth() == date.year() / date.month();
}

Wording DatePicker::InWords() const {
    // The ISO number runs from 1 for Monday to 7 for Sunday, so Friday, 5, reads index 4.
    const weekday day{local_days(date)};
    return Key(IsInSight() ? "_Calendar_DayInWords" : "_Calendar_DayAndYearInWords")
        .With("%#WEEKDAY#%", Key(DayNameKeys[day.iso_encoding() - 1]))
        .With("%#MONTH#%", Key(MonthInDateKeys[static_cast<unsigned>(date.month()) - 1]))
        .With("%#DAY#%", std::to_string(static_cast<unsigned>(date.day())))
        .With("%#YEAR#%", std::to_string(static_cast<int>(date.year())));
}

}  // namespace App
