#pragma once

#include "app/session/MXConnectUI.h"

namespace App {

// Whoever switches a brush on while it lives doesn't want to play: somebody tries the brush, or parents
// are busy. A motor that still runs at the end starts no game either.
class StayInMenu {
public:
    StayInMenu() {
        if (connection) ++connection->stays;
    }
    ~StayInMenu() {
        if (!connection) return;
        --connection->stays;
        connection->hasStayed = true;
    }
    StayInMenu(const StayInMenu&) = delete;
    StayInMenu& operator=(const StayInMenu&) = delete;

private:
    const Ref<MXConnectUI> connection = MXConnectUI::Instance();
};

}  // namespace App
