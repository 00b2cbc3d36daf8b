#pragma once

#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App {

// The screen stays on while it lives: for what goes on without a touch.
class KeepAwake {
public:
    KeepAwake() : phone(Services::Current().Phone) { phone->HoldAwake(); }
    ~KeepAwake() {
        if (phone) phone->LetSleep();
    }
    KeepAwake(const KeepAwake&) = delete;
    KeepAwake& operator=(const KeepAwake&) = delete;

private:
    const Ref<Phone> phone;  // when the app ends, the last pages are freed after the services
};

}  // namespace App
