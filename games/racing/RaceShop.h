#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Look.h"
#include "games/racing/RacingSettingsHolder.h"

namespace App {

// Sells what is locked, for the coins of earlier races.
class RaceShop final : public Component {
public:
    // Asks whether the player wants to buy it, or says how many coins are missing.
    void Unlock(RaceItem kind, int item, int player);
    Event<RaceItem, int> Bought;

    // What it costs, with a lock.
    static void PutPrice(Ground ground, const Place& at, RaceItem kind, int item);
    // A player's coins, always up to date.
    void PutCoins(Ground ground, const Place& at, int player);

private:
    void Buy(PopupAnswer answer);

    RaceItem kind = RaceItem::Car;
    int item = 0;
    int player = 1;
};

}  // namespace App
