#pragma once

#include "app/session/MXConnectUI.h"

namespace App {

// Whoever switches a brush on while it lives doesn't want to play: somebody tries the brush, or parents
// are busy. A motor that still runs at the end starts no game either.
class StayInMenu {
public:
    StayInMenu() {
        if (menu) ++menu->stays;
    }
    ~StayInMenu() {
        if (!menu) return;
        --menu->stays;
        menu->hasStayed = true;
    }
    StayInMenu(const StayInMenu&) = delete;
    StayInMenu& operator=(const StayInMenu&) = delete;

private:
    const Ref<MXConnectUI> menu = MXConnectUI::Instance();
};

}  // namespace App
