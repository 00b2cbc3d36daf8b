/*
 * Builds a fixed grid of 42 day cells once and refits it to whichever month is shown. The column
 * of the month's first day links cells and days both ways: marks go from day to cell, taps from
 * cell to day.
 */
#include "app/shell/CalendarDisplay.h"

#include <string>

#include "app/shell/DayNames.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/WallClock.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

using namespace std::chrono;

void CalendarDisplay::OnCreated() {
    Build();
}

void CalendarDisplay::Build() {
    // Called from OnCreated and before each month, whichever comes first; later calls find the
    // cells made.
    if (cells[0].Button != nullptr) return;
    constexpr float width = 1.0f / DaysOfWeek;
    constexpr float height = 1.0f / (RowCount + 1);  // with the names of the days
    SameSize names;
    SameSize numbers;
    const auto placeOf = [](int row, int column) {
        // Heights count from the bottom: row 0, the names, starts at 6/7, and row 6 at 0.
        return Part({{width * static_cast<float>(column), 1 - height * static_cast<float>(row + 1)}, {width, height}});
    };
    for (int column = 0; column < DaysOfWeek; ++column) {
        names.Fit(Put<Label>(placeOf(0, column), Key(DayNameKeys[static_cast<std::size_t>(column)]), Texts::Centered),
                  28, 34);
    }
    for (int index = 0; index < RowCount * DaysOfWeek; ++index) {  // in the order in which Tab leads through them
        Cell& cell = cells[static_cast<std::size_t>(index)];
        cell.Button = &Put<Button>(placeOf(1 + index / DaysOfWeek, index % DaysOfWeek));
        cell.Icon = &cell.Button->Put<Image>(Fill(2), Colors::Clear);
        cell.Icon->KeepsAspect = true;
        cell.Label = &cell.Button->Put<Label>(Fill(4), "", Texts::Centered);
        numbers.Fit(*cell.Label, 28, 38);
        // Keeps the cell, not the day, since the day under it changes with the month.
        cell.Button->Clicked.Add(this, [this, index] { Choose(index); });
    }
}

void CalendarDisplay::UpdateCalendarMonth(year_month shown, Range range) {
    Build();
    month = shown;
    // Monday gives 0, Sunday 6. A month of 31 days that starts on a Sunday ends in cell 36, which
    // is why six rows are needed.
    firstColumn = static_cast<int>(weekday(local_days(month / 1)).iso_encoding()) - 1;
    const local_days today = Today();
    for (int index = 0; index < RowCount * DaysOfWeek; ++index) {
        const int day = index - firstColumn + 1;
        const Cell& cell = cells[static_cast<std::size_t>(index)];
        const bool isInMonth = day >= 1 && day <= GetDayCount();
        cell.Button->Object().SetActive(isInMonth);
        if (!isInMonth) continue;
        const local_days date = local_days(month / 1) + days(day - 1);
        // Today counts as past.
        cell.Button->IsInteractable = date <= today ? range.AllowsPast : range.AllowsFuture;
        cell.Label->SetText(std::to_string(day));
        // Clears marks of the month before. It relies on month and firstColumn, which are set
        // above.
        ResetCalendarDaySprite(day);
    }
}

int CalendarDisplay::GetDayCount() const {
    return static_cast<int>(static_cast<unsigned>((month / last).day()));
}

void CalendarDisplay::UpdateCalendarDaySprite(int day, Sprite sprite, Color tint, Color text) {
    // Other days would reach cells outside the month, or outside the array.
    if (day < 1 || day > GetDayCount()) return;
    const Cell& cell = CellOf(day);
    cell.Icon->Sprite = std::move(sprite);
    cell.Icon->Tint = tint;
    cell.Label->Tint = text;
}

void CalendarDisplay::Choose(int cell) {
    GlobalSoundManager::PlayButtonSound(true);
    DayChosen.Raise(cell - firstColumn + 1);
}

}  // namespace App
