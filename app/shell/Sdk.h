#pragma once

#include "app/shell/Namespace.h"
#include "sdk/facade/BrushSdkController.h"

namespace App {

// The brushes of both players, who count from 1 there.
inline Molarix::Mobile::UIKit::BrushSdkController& Sdk() {
    return *Molarix::Mobile::UIKit::BrushSdkController::Instance();
}

}  // namespace App
