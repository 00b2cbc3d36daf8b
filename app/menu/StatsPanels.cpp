/*
 * Requests one report per panel and draws it as a bar chart, a calendar or a pair of jaws. OnStart
 * shows the loading overlay and calls the panel's own Request, whose answer goes to Take in the
 * base class. Take ends the waiting and then either raises Failed or calls the Show that fits the
 * type of the report. For an old report it first moves period to that time, so Show has to read
 * the period afresh and not rely on the one requested.
 */
#include "app/menu/StatsPanels.h"

#include <array>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/menu/DayLook.h"
#include "app/menu/DayNightBarChart.h"
#include "app/menu/ToothJawUITemplate.h"
#include "app/shell/CalendarDisplay.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"

namespace App {

using namespace std::chrono;

void StatsPanel::OnStart() {
    // Set before the request, so that Finish hides the overlay however early the answer comes.
    isWaiting = true;
    LoadingOverlay::Show();
    Request();
}

void StatsPanel::Finish() {
    // Called for the answer and again on destruction. The exchange makes sure that one Show of the
    // overlay is followed by one Hide.
    if (std::exchange(isWaiting, false)) LoadingOverlay::Hide();
}

void StatsPanel::OnDestroyed() {
    // A panel may be closed before its answer comes, and the overlay would then stay.
    Finish();
}

void BrushTimesPanel::Request() {
    // The type given to Take selects the overload of Show that receives the report.
    MolarixAPIHandler::Instance()->RetrieveWeeklyBrushTimes(profile, period.GetStepsBack(),
                                                            Receiver(this, &BrushTimesPanel::Take<weeklyBrushTimes>));
}

void BrushTimesPanel::Show(const weeklyBrushTimes& report) {
    const float height = std::min(GetBox().GetSize().Y, 1000.0f);
    Put<DayNightBarChart>(Along(Anchor::Top, height), report);
}

void CalendarPanel::Request() {
    MolarixAPIHandler::Instance()->RetrieveFrequencyReport(profile, period.GetStepsBack(),
                                                           Receiver(this, &CalendarPanel::Take<MonthFrequencyReport>));
}

void CalendarPanel::Show(const MonthFrequencyReport& report) {
    using namespace CorporateColors;
    const float height = std::min(GetBox().GetSize().Y, 1000.0f);
    CalendarDisplay& calendar = Put<CalendarDisplay>(Along(Anchor::Top, height));
    calendar.UpdateCalendarMonth(period.Month());
    const local_days today = Today();
    // Only the present month tells when it is time for a new brush head.
    std::optional<local_days> reminder;
    // Rounded down to the day so that it can be compared with dates. In other months it stays
    // empty, and an empty optional equals no date.
    if (period.GetStepsBack() == 0) reminder = floor<days>(NoticeHistory().GetCurrentReminderDate());
    for (int day = 1; day <= calendar.GetDayCount(); ++day) {
        const local_days date = period.Start() + days(day - 1);
        // Days start at 1, entries at 0. If the report has 12 entries, day 12 reads entry 11, and
        // from day 13 on the frequency is -1, as it is for days after today.
        const bool isKnown = day <= static_cast<int>(report.days.size()) && date <= today;
        const Color text = date == today ? Colors::Black : molarixLightGrey;
        // The reminder takes precedence over how the day went.
        if (date == reminder) {
            calendar.UpdateCalendarDaySprite(day, GetPicture("statistics/day-reminder"), Colors::White, text);
        } else {
            const int frequency = isKnown ? report.days[static_cast<std::size_t>(day - 1)].frequency : -1;
            // A number would stand on the tooth's face.
            const Color number = frequency >= 0 ? text.WithAlpha(0) : text;
            calendar.UpdateCalendarDaySprite(day, DaySprite(frequency), Colors::White, number);
        }
    }
    // The reminder is copied, since the handler runs long after this method has returned.
    calendar.DayChosen.Add(this, [this, reminder](int day) {
        if (period.Start() + days(day - 1) == reminder) ReminderChosen.Raise();
    });
}

void SurfacesPanel::Request() {
    // Any mode other than WEEKLY is asked for as a month.
    const bool isWeek = period.GetMode() == StatsPeriod::DateMode::WEEKLY;
    MolarixAPIHandler::Instance()->RetrieveSurfaceAverages(
        profile, isWeek ? MolarixAPIHandler::RangeType::WEEK : MolarixAPIHandler::RangeType::MONTH,
        period.GetStepsBack(), Receiver(this, &SurfacesPanel::Take<surfaceCoverageReport>));
}

int SurfacesPanel::TotalCoverage(const surfaceCoverageReport& report) {
    // The fraction is cut off, not rounded: 0.9, 0.8, 0.7 and 0.65 average 0.7625, which gives 76.
    return static_cast<int>((report.up + report.down + report.left + report.right) / 4 * 100);
}

void SurfacesPanel::Show(const surfaceCoverageReport& report) {
    using Side = ToothJawUITemplate::JawSide;
    const Vector2 size = GetBox().GetSize();
    const int total = TotalCoverage(report);
    // The tighter direction decides. For 1000 by 1400, the height allows 670 and the width 940 *
    // 0.55 = 517, so 517 is taken.
    const float jawHeight = std::min((size.Y - 60) / 2, (size.X - 60) * 0.55f);

    const auto putJaw = [&](bool isLower, float ownShare) {
        // Half a jaw plus 20 from the middle, upwards or downwards, leaves a gap of 40 between the
        // two.
        const float y = (jawHeight / 2 + 20) * (isLower ? -1.0f : 1.0f);
        ToothJawUITemplate& jaw =
            Put<ToothJawUITemplate>(At(Anchor::Center, {0, y}, {jawHeight * 1.52f, jawHeight}), isLower);
        // From 0.9 on a side is painted as complete, while the total still uses the exact share.
        const auto paint = [&jaw](Side side, float share) { jaw.SetSideValue(side, share >= 0.9f ? 1 : share); };
        for (const Side side : {Side::LEFTINNER, Side::RIGHTINNER, Side::LEFTSURFACE, Side::RIGHTSURFACE}) {
            paint(side, ownShare);
        }
        // The report does not split left and right by jaw, so both jaws show the same outer
        // values.
        paint(Side::LEFTOUTER, report.left);
        paint(Side::RIGHTOUTER, report.right);
    };
    putJaw(false, report.up);
    putJaw(true, report.down);

    // Put after the jaws because it is higher than the gap and has to lie over them.
    Box& middle = Put<Box>(At(Anchor::Center, {}, {240, 240}));
    middle.Put<Image>(Fill(), Shapes::Circle(), Palette::Paper);
    Image& circle = middle.Put<Image>(Fill(), Shapes::Frame(120, 22), CorporateColors::ZendaRebrandColours::green);
    circle.FillKind = Image::Fill::Round;
    // Taken from the whole percentage, so that the ring agrees with the number: 76 fills 0.76 of
    // it.
    circle.FillAmount = static_cast<float>(total) / 100;
    middle.Put<Label>(Part({{0.12f, 0.4f}, {0.76f, 0.34f}}), std::to_string(total) + "%", Texts::Heading);
    middle
        .Put<Label>(Part({{0.16f, 0.2f}, {0.68f, 0.22f}}), Key("_StatsPage_DetailPage_Surfaces_Header_TotalCoverage"),
                    Texts::Centered)
        .FitBetween(28, 28);
}

}  // namespace App
