#pragma once

#include "app/shell/Namespace.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Box.h"

namespace App {

// How a day of brushing looks on every page: 2 was good, 1 ok, 0 bad; of others nobody knows.
Sprite DaySprite(int frequency);

// Says what these signs mean. A calendar also has one for the day on which the brush head is changed.
inline constexpr float DayLegendHeight = 110;
void PutDayLegend(Box& below, bool isCalendar = false);

}  // namespace App
