/*
 * Draws a week of brushing as horizontal bars, all of it once, when the widget is created. The
 * target duration sets the scale: a bar that reaches the last vertical line has met it. The lines
 * and their two labels are put first, then a row for each day name with a morning and an evening
 * bar, so the bars lie over the lines. Lines and bars share the same left edge and full length,
 * which keeps them in step.
 */
#include "app/menu/DayNightBarChart.h"

#include <algorithm>

#include "app/menu/DayLook.h"
#include "app/shell/Chronos.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/DayNames.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

namespace {

constexpr float NameShare = 0.2f;  // of the width; the rest is for the bars
constexpr float EndMargin = 24;
constexpr float ScaleHeight = 70;

}  // namespace

void DayNightBarChart::OnCreated() {
    using namespace CorporateColors;
    // A target of 0 or less would spoil the division for the bars below, so the default play time
    // takes its place.
    const int target = times.max_target_duration > 0 ? times.max_target_duration : Chronos::DEFAULT_PLAY_TIME;
    const Vector2 size = GetBox().GetSize();
    const float left = size.X * NameShare;
    const float longest = size.X - left - EndMargin;
    const float rowHeight = (size.Y - ScaleHeight) / static_cast<float>(DayNameKeys.size());

    for (int quarter = 0; quarter <= 4; ++quarter) {
        // With a width of 1000, left is 200 and longest is 776, so the middle line stands at 588.
        const float x = left + longest * static_cast<float>(quarter) / 4;
        Put<Image>(At(Anchor::BottomLeft, {x - 2, 0}, {4, size.Y - ScaleHeight}), molarixLightGrey.WithAlpha(0.5f));
        if (quarter % 4 != 0) continue;
        // The right label is 180 wide and ends EndMargin beyond the last line, which is just the
        // right edge of the widget.
        const float from = quarter == 0 ? x - 20 : x - 180 + EndMargin;
        TextStyle style = Texts::Small;
        style.Alignment = quarter == 0 ? TextAlignment::Left : TextAlignment::Right;
        Put<Label>(At(Anchor::TopLeft, {from, 0}, {180, ScaleHeight - 10}), MinutesText(quarter == 0 ? 0 : target),
                   style);
    }

    const float barHeight = rowHeight * 0.34f;
    const auto putBar = [&](Box& row, float y, const char* icon, Color color, std::chrono::seconds brushed) {
        row.Put<Image>(At(Anchor::Left, {left - barHeight * 1.25f, y}, {barHeight, barHeight}), GetPicture(icon));
        // Brushing 90 of 120 seconds gives 0.75, and 150 seconds still give 1, so no bar passes
        // the last line for brushing too long. A very short time is drawn at least as wide as the
        // bar is high, and none at all draws only the icon.
        const float share = std::clamp(static_cast<float>(brushed.count()) / static_cast<float>(target), 0.0f, 1.0f);
        if (share > 0) {
            row.Put<Image>(At(Anchor::Left, {left, y}, {std::max(longest * share, barHeight), barHeight}),
                           Shapes::Rounded(barHeight / 2), color);
        }
    };
    SameSize names;
    for (std::size_t day = 0; day < DayNameKeys.size(); ++day) {
        Box& row = Put<Box>({.AnchorMin = Anchor::TopLeft,
                             .AnchorMax = Anchor::TopRight,
                             .Pivot = Anchor::Top,
                             .Position = {0, -ScaleHeight - rowHeight * static_cast<float>(day)},
                             .Size = {0, rowHeight}});
        names.Fit(row.Put<Label>(At(Anchor::Left, {}, {left - barHeight * 1.5f, rowHeight}), Key(DayNameKeys[day]),
                                 Texts::Body),
                  28, 38);
        // The week may hold fewer days than there are names; the rest get default times instead of
        // a read past the end.
        const auto brushed = day < times.days.size() ? times.days[day] : weeklyBrushTimes::dayTimes();
        putBar(row, rowHeight * 0.2f, "statistics/sun", ZendaRebrandColours::orange, brushed.am);
        putBar(row, rowHeight * -0.2f, "statistics/moon", ZendaRebrandColours::blue, brushed.pm);
    }
}

}  // namespace App
