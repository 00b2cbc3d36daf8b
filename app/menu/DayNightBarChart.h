#pragma once

#include <chrono>

#include "app/account/BrushingReports.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// A row for each day of a week, with a bar for the morning and one for the evening.
class DayNightBarChart final : public Widget {
public:
    explicit DayNightBarChart(const weeklyBrushTimes& times) : times(times) {}

    void OnCreated() override;

private:
    const weeklyBrushTimes times;
};

}  // namespace App
