#pragma once

#include <string>

#include "app/account/BrushingReports.h"
#include "app/menu/StatsPeriod.h"
#include "engine/core/Event.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
}

namespace App {

// A part of a child's statistics for one period. It asks the backend as soon as it is there, and shows
// the answer; for another period there is another panel, so that a late answer is never shown.
class StatsPanel : public Widget {
public:
    StatsPanel(std::string profile, const StatsPeriod& period) : profile(std::move(profile)), period(period) {}

    Event<> Failed;
    // The backend did not answer, and what is shown is an old report of that time.
    Event<std::chrono::local_days> ShowsOldReport;

    void OnStart() override;
    void OnDestroyed() override;

protected:
    virtual void Request() = 0;

    template <typename Report>
    void Take(const Reply<Report>& reply) {
        Finish();
        if (!reply.Value()) return Failed.Raise();
        if (reply.Value()->is_fallback_data) {
            const auto end = std::chrono::floor<std::chrono::days>(reply.Value()->end_date);
            period.MoveTo(end);
            ShowsOldReport.Raise(end);
        }
        Show(*reply.Value());
    }

    const std::string profile;
    StatsPeriod period;

private:
    virtual void Show(const weeklyBrushTimes&) {}
    virtual void Show(const MonthFrequencyReport&) {}
    virtual void Show(const surfaceCoverageReport&) {}
    void Finish();

    bool isWaiting = false;
};

// How long the child has brushed each morning and evening of a week.
class BrushTimesPanel final : public StatsPanel {
    using StatsPanel::StatsPanel;
    void Request() override;
    void Show(const weeklyBrushTimes& report) override;
};

// How the days of a month went. The day on which the brush head should be changed leads to the
// settings.
class CalendarPanel final : public StatsPanel {
public:
    using StatsPanel::StatsPanel;

    Event<> ReminderChosen;

private:
    void Request() override;
    void Show(const MonthFrequencyReport& report) override;
};

// Which sides of the teeth were reached, on the average of a week or a month.
class SurfacesPanel final : public StatsPanel {
public:
    using StatsPanel::StatsPanel;

    // In percent, of the shares of all four sides.
    static int TotalCoverage(const surfaceCoverageReport& report);

private:
    void Request() override;
    void Show(const surfaceCoverageReport& report) override;
};

}  // namespace App
