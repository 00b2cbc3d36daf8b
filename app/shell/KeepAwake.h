#pragma once

#include "app/shell/AppStartHook.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App {

// The screen stays on while it lives: for what goes on without a touch.
class KeepAwake {
public:
    KeepAwake() { Services::Current().Phone.SetSleepTimeout(Phone::NeverSleep); }
    ~KeepAwake() { Services::Current().Phone.SetSleepTimeout(AppStartHook::Current().GetDefaultScreenTimeout()); }
    KeepAwake(const KeepAwake&) = delete;
    KeepAwake& operator=(const KeepAwake&) = delete;
};

}  // namespace App
