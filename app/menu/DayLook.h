#pragma once

#include "app/shell/Namespace.h"
#include "engine/graphics/Pictures.h"

namespace App {

// How a day of brushing looks on every page: 2 was good, 1 ok, 0 bad; of others nobody knows.
inline Sprite DaySprite(int frequency) {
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

}  // namespace App
