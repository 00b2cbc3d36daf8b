#pragma once

#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App {

// The screen stays on while it lives: for what goes on without a touch.
class KeepAwake {
public:
    KeepAwake() { Services::Current().Phone.HoldAwake(); }
    ~KeepAwake() { Services::Current().Phone.LetSleep(); }
    KeepAwake(const KeepAwake&) = delete;
    KeepAwake& operator=(const KeepAwake&) = delete;
};

}  // namespace App
