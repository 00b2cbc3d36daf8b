#pragma once

#include <vector>

#include "app/shell/WallClock.h"

namespace App {

inline std::chrono::local_days DayOf(WallTime time) {
    return std::chrono::floor<std::chrono::days>(time);
}

// On which of the last days a child has brushed: a mark for each day, the last one for the day of
// its last brushing.
//
// The marks and that day belong to the child's record; its list may come from an old save or from
// the backend, and gets its length here.
class DayWindow {
public:
    DayWindow(std::vector<int>& marks, int days) : marks(marks) { marks.resize(static_cast<std::size_t>(days)); }

    // Marks today, once; true when it had no mark yet.
    bool Mark(WallTime& lastDay, std::chrono::local_days today);
    int Count() const;

private:
    std::vector<int>& marks;
};

// Counts the days on which a child has brushed in the morning and in the evening: the first
// brushing begins the day, another one six hours later makes it count. True when it counts now.
bool IsSecondBrushing(WallTime& firstToday, bool& isSecondAwaited, WallTime now);

}  // namespace App
