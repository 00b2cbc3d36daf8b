#pragma once

#include "app/shell/Services.h"
#include "engine/storage/Setting.h"

namespace App {

// Whether the brush is in flight mode: from the moment when it is told until it is back, on whichever day.
inline Setting<bool> BrushInFlightMode() {
    return {Services::Current().Settings, "BrushInFlightMode"};
}

}  // namespace App
