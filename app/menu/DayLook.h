#pragma once

#include "app/shell/Namespace.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Box.h"
#include "engine/ui/Wording.h"

namespace App {

// How a day of brushing looks on every page, by brushDay::Frequency; of other days nobody knows.
Sprite DaySprite(int frequency);

// Says what these signs mean. A calendar also has one for the day on which the brush head is changed.
inline constexpr float DayLegendHeight = 160;
void PutDayLegend(Box& below, bool isCalendar = false);

// How long somebody has brushed, as people write it: 2 min, 1:45 min.
Wording MinutesText(int seconds);

}  // namespace App
