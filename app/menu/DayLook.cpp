/*
 * Maps the frequency of a brushing day to a picture, explains those pictures in a row of four
 * legend entries that take them from the same function, and words a length in seconds as minutes.
 */
#include "app/menu/DayLook.h"

#include <array>
#include <string>
#include <utility>

#include "app/account/BrushingReports.h"
#include "app/shell/TimeTexts.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"

namespace App {

Sprite DaySprite(int frequency) {
    switch (frequency) {
        case brushDay::Good:
            return GetPicture("statistics/day-good");
        case brushDay::Ok:
            return GetPicture("statistics/day-ok");
        case brushDay::Bad:
            return GetPicture("statistics/day-bad");
        // Every other number ends here; the legend passes -1 to get this blank sign.
        default:
            return GetPicture("statistics/day-blank");
    }
}

void PutDayLegend(Box& below, bool isCalendar) {
    const std::array<std::pair<Sprite, const char*>, 4> entries = {{
        {DaySprite(brushDay::Good), "_StatsPage_Legend_GoodBrush"},
        {DaySprite(brushDay::Ok), "_StatsPage_Legend_OkBrush"},
        {DaySprite(brushDay::Bad), "_StatsPage_Legend_BadBrush"},
        {isCalendar ? GetPicture("statistics/day-reminder") : DaySprite(-1),
         isCalendar ? "_StatsPage_Legend_Reminder" : "_StatsPage_Legend_NoData"},
    }};
    SameSize names;
    for (std::size_t i = 0; i < entries.size(); ++i) {
        // Each entry takes a quarter of the width, so the third one, with i = 2, begins at 0.5.
        Box& entry = below.Put<Box>(Part({{0.25f * static_cast<float>(i), 0}, {0.25f, 1}}, 10));
        entry.Put<Image>(At(Anchor::Top, {0, -12}, {54, 54}), entries[i].first);
        // Two lines have room, a single one stands in their middle.
        names.Fit(entry.Put<Label>(Fill({.Left = -6, .Bottom = -6, .Right = -6, .Top = 66}), Key(entries[i].second),
                                   Texts::Centered),
                  28, 32);
    }
}

Wording MinutesText(int seconds) {
    // Whole minutes lose their seconds: 120 gives "2", while 105 goes through LengthText. A length
    // of 0 counts as whole and gives "0".
    const std::string time = seconds % 60 == 0 ? std::to_string(seconds / 60) : LengthText(seconds);
    return Key("_GenericText_Minutes").With("%#TIME#%", time);
}

}  // namespace App
