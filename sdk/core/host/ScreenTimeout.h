#pragma once

#include "engine/device/Phone.h"

namespace Molarix::Mobile::SDK::Core {

// Keeps the screen awake while anybody needs it: every Disable is paired with a Restore.
class ScreenTimeout {
public:
    explicit ScreenTimeout(Engine::Phone& phone) : phone(phone), defaultTimeout(phone.GetSleepTimeout()) {}

    void Disable();
    void Restore();

private:
    Engine::Phone& phone;
    const int defaultTimeout;
    int requestCount = 0;
};

}  // namespace Molarix::Mobile::SDK::Core
