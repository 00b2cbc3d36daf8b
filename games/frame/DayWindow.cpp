/*
 * Keeps a row of day marks that slides left as days pass, and decides when another brushing on the
 * same day makes that day count.
 */
#include "games/frame/DayWindow.h"

#include <algorithm>

namespace App {

bool DayWindow::Mark(WallTime& lastDay, std::chrono::local_days today) {
    if (DayOf(lastDay) >= today || marks.empty()) return false;
    // After a gap of three days, three marks drop out in front and three zeros follow behind; a
    // gap longer than the list clears it all.
    const auto passed = std::min(static_cast<std::size_t>((today - DayOf(lastDay)).count()), marks.size());
    std::shift_left(marks.begin(), marks.end(), static_cast<std::ptrdiff_t>(passed));
    std::fill(marks.end() - static_cast<std::ptrdiff_t>(passed), marks.end(), 0);
    marks.back() = 1;
    lastDay = today;
    return true;
}

int DayWindow::Count() const {
    return static_cast<int>(std::ranges::count_if(marks, [](int mark) { return mark > 0; }));
}

bool IsSecondBrushing(WallTime& firstToday, bool& isSecondAwaited, WallTime now) {
    if (DayOf(firstToday) != DayOf(now)) {
        firstToday = now;
        isSecondAwaited = true;
        return false;
    }
    if (!isSecondAwaited || now - firstToday < std::chrono::hours(6)) return false;
    isSecondAwaited = false;
    return true;
}

}  // namespace App
