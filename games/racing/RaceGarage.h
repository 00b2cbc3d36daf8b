#pragma once

#include "engine/ui/Look.h"
#include "games/racing/RaceShop.h"

namespace App {

class RaceStage;

// The page on which a player chooses a car and decorates it.
class RaceGarage final : public Widget {
public:
    // Players count from 1.
    RaceGarage(RaceStage& stage, RaceShop& shop, int player) : stage(stage), shop(shop), player(player) {}

    Event<> CarSelected;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void CarSelectNavigate(int moveBy);
    void ShowCar();
    void ShowItems(RaceItem kind);
    void PutItem(Box& list, const Place& at, RaceItem kind, int item);
    void Decorate(RaceItem kind, int item);
    void ShowBought(RaceItem kind, int item);

    RaceStage& stage;
    RaceShop& shop;
    const int player;
    Duration opened{};
    int car = 0;
    RaceItem shownItems = RaceItem::Paint;
    Box* choice = nullptr;  // to take the car, or to buy it
    Image* items = nullptr;
};

}  // namespace App
