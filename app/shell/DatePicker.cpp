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

Wording DatePicker::InWords() const {
    const weekday day{local_days(date)};
    return Key("_Calendar_DayInWords")
        .With("%#WEEKDAY#%", Key(DayNameKeys[day.iso_encoding() - 1]))
        .With("%#MONTH#%", Key(MonthInDateKeys[static_cast<unsigned>(date.month()) - 1]))
        .With("%#DAY#%", std::to_string(static_cast<unsigned>(date.day())));
}

void DatePicker::OnCreated() {
    Build();
}

void DatePicker::Build() {
    if (calendar != nullptr) return;
    constexpr float HeadHeight = 110;
    previous = &PutIconButton(*this, At(Anchor::TopLeft, {}, {100, 100}), GetPicture("icons/back"));
    next = &PutIconButton(*this, At(Anchor::TopRight, {}, {100, 100}), GetPicture("icons/forward"));
    Box& middle = Put<Box>(Along(Anchor::Top, 100));
    monthLabel = &middle.Put<Label>(Part({{0, 0}, {0.58f, 1}}, {.Left = 110, .Right = 10}), "", Texts::Heading);
    monthLabel->FitBetween(28, 44);
    years = &PutDropDown(middle, Part({{0.58f, 0}, {0.42f, 1}}, {.Bottom = 4, .Right = 115, .Top = 4}), {});
    calendar = &Put<CalendarDisplay>(Fill({.Top = HeadHeight}));

    for (const auto& [button, way] : {std::pair(previous, -1), {next, 1}}) {
        button->Clicked.Add(this, [this, way] {
            GlobalSoundManager::PlayButtonSound(true);
            TurnTo(calendar->GetMonth() + months(way));
        });
    }
    years->Changed.Add(this, [this](int choice) {
        const year chosen = year_month_day(lastDay).year() - std::chrono::years(choice);
        if (chosen != date.year()) TurnTo(chosen / date.month());  // also called when the list follows the date
    });
    calendar->DayChosen.Add(this, &DatePicker::ChooseDay);
}

void DatePicker::Show(year_month_day start, CalendarDisplay::Range allowed) {
    Build();
    range = allowed;
    const local_days today = Today();
    const year_month_day now(today);
    firstDay = range.AllowsPast ? local_days((now.year() - std::chrono::years(99)) / January / 1) : today + days(1);
    lastDay = range.AllowsFuture ? local_days((now.year() + std::chrono::years(10)) / December / 31) : today;
    std::vector<Wording> options;
    for (year year = year_month_day(lastDay).year(); year >= year_month_day(firstDay).year(); --year) {
        options.emplace_back(std::to_string(static_cast<int>(year)));
    }
    years->SetOptions(std::move(options));
    date = start;
    TurnTo(start.year() / start.month());
}

void DatePicker::TurnTo(year_month month) {
    const local_days wanted = std::min(local_days(month / 1) + (date.day() - day(1)), local_days(month / last));
    date = year_month_day(std::clamp(wanted, firstDay, lastDay));
    const year_month_day first(firstDay);
    const year_month_day latest(lastDay);
    const year_month shown = date.year() / date.month();
    previous->IsInteractable = shown > first.year() / first.month();
    next->IsInteractable = shown < latest.year() / latest.month();
    monthLabel->SetText(Key(MonthNameKeys[static_cast<unsigned>(shown.month()) - 1]));
    years->Choose(static_cast<int>(latest.year()) - static_cast<int>(shown.year()));
    calendar->UpdateCalendarMonth(shown, range);
    ChooseDay(static_cast<int>(static_cast<unsigned>(date.day())));
}

void DatePicker::ChooseDay(int chosen) {
    calendar->ResetCalendarDaySprite(static_cast<int>(static_cast<unsigned>(date.day())));
    date = date.year() / date.month() / chosen;
    calendar->UpdateCalendarDaySprite(chosen, Shapes::Circle(), Palette::Leaf);
    if (IsAdultApp()) monthLabel->SetText(InWords());
    Changed.Raise(date);
}

}  // namespace App
