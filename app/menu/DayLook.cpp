#include "app/menu/DayLook.h"

#include <array>
#include <utility>

#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"

namespace App {

Sprite DaySprite(int frequency) {
    switch (frequency) {
        case 2:
            return GetPicture("statistics/day-good");
        case 1:
            return GetPicture("statistics/day-ok");
        case 0:
            return GetPicture("statistics/day-bad");
        default:
            return GetPicture("statistics/day-blank");
    }
}

void PutDayLegend(Box& below, bool isCalendar) {
    const std::array<std::pair<Sprite, const char*>, 4> entries = {{
        {DaySprite(2), "_StatsPage_Legend_GoodBrush"},
        {DaySprite(1), "_StatsPage_Legend_OkBrush"},
        {DaySprite(0), "_StatsPage_Legend_BadBrush"},
        {isCalendar ? GetPicture("statistics/day-reminder") : DaySprite(-1),
         isCalendar ? "_StatsPage_Legend_Reminder" : "_StatsPage_Legend_NoData"},
    }};
    for (std::size_t i = 0; i < entries.size(); ++i) {
        Box& entry = below.Put<Box>(Part({{0.25f * static_cast<float>(i), 0}, {0.25f, 1}}, 10));
        entry.Put<Image>(At(Anchor::Top, {}, {54, 54}), entries[i].first);
        entry.Put<Label>(Along(Anchor::Bottom, 40), Key(entries[i].second), Texts::Centered).FitBetween(16, 28);
    }
}

}  // namespace App
