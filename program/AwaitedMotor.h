#pragma once

#include "app/session/MXConnectUI.h"
#include "games/racing/RacingMenuController.h"

// The player whom a page asks to switch the brush on; 0 for none.
inline int FindAwaitedMotor() {
    if (const auto* race = App::RacingMenuController::Instance()) return race->FindAwaitedMotor();
    const auto* menu = App::MXConnectUI::Instance();
    return menu != nullptr ? menu->FindAwaitedMotor() : 0;
}
