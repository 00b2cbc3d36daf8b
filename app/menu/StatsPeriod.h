#pragma once

#include <chrono>

#include "app/shell/Namespace.h"
#include "engine/ui/Wording.h"

namespace App {

// The week, from Monday on, or the month that a page shows.
class StatsPeriod {
public:
    enum class DateMode { WEEKLY, MONTHLY };

    StatsPeriod() = default;
    // The one that today belongs to.
    StatsPeriod(DateMode mode, std::chrono::local_days today) : mode(mode), today(today) {}

    DateMode GetMode() const { return mode; }
    int GetStepsBack() const { return stepsBack; }
    bool HasNext() const { return stepsBack > 0; }
    void Move(int steps) { stepsBack = std::max(stepsBack - steps, 0); }
    // To the period of a report that is older than what was asked for.
    void MoveTo(std::chrono::local_days day);

    std::chrono::local_days Start() const;
    std::chrono::local_days End() const;
    std::chrono::year_month Month() const;
    Wording Text() const;

private:
    DateMode mode = DateMode::WEEKLY;
    std::chrono::local_days today;
    int stepsBack = 0;
};

}  // namespace App
