#pragma once

#include <array>
#include <chrono>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class Image;
class Label;
}  // namespace Engine

namespace App {

// A month: a row for each week, from Monday on, and a cell for each day. Days count from 1.
//
//     CalendarDisplay& calendar = page.Put<CalendarDisplay>(Fill());
//     calendar.UpdateCalendarMonth(2026y / June, {.AllowsFuture = false});
//     calendar.UpdateCalendarDaySprite(3, GetPicture("icons/star"));
//     calendar.DayChosen.Add(this, &Diary::ShowDay);
class CalendarDisplay final : public Widget {
public:
    // Which days can be touched.
    struct Range {
        bool AllowsPast = true;  // up to today
        bool AllowsFuture = true;
    };

    // Without any marks.
    void UpdateCalendarMonth(std::chrono::year_month month, Range range);
    void UpdateCalendarMonth(std::chrono::year_month month) { UpdateCalendarMonth(month, {}); }
    std::chrono::year_month GetMonth() const { return month; }
    int GetDayCount() const;

    // What lies under the number of a day.
    void UpdateCalendarDaySprite(int day, Sprite sprite, Color tint = Colors::White, Color text = Palette::Ink);
    void ResetCalendarDaySprite(int day) { UpdateCalendarDaySprite(day, {}, Colors::Clear); }

    Event<int> DayChosen;

    void OnCreated() override;

private:
    static constexpr int RowCount = 6;
    static constexpr int DaysOfWeek = 7;

    struct Cell {
        Engine::Button* Button = nullptr;
        Image* Icon = nullptr;
        Engine::Label* Label = nullptr;
    };

    void Build();
    void Choose(int cell);
    Cell& CellOf(int day) { return cells[static_cast<std::size_t>(firstColumn + day - 1)]; }

    std::array<Cell, static_cast<std::size_t>(RowCount* DaysOfWeek)> cells;
    std::chrono::year_month month;
    int firstColumn = 0;  // of the month's first day
};

}  // namespace App
