#pragma once

#include "sdk/facade/BrushValues.h"

namespace App {

// The picture that says how much a connected brush has left.
constexpr const char* BatterySign(Molarix::Mobile::UIKit::BatteryLevel level) {
    using enum Molarix::Mobile::UIKit::BatteryLevel;
    switch (level) {
        case Critical:
        case Low:
            return "icons/battery-low";
        case Good:
            return "icons/battery-medium";
        case High:
            return "icons/battery-full";
        case None:
            break;
    }
    return "icons/brush";  // it has not told yet
}

}  // namespace App
