#pragma once

#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Look.h"
#include "games/pet/Derizoduve_ItemLibrary.h"

namespace App {

// Sells food, a piece a second and nine in a visit: that is what the basket holds.
class PetFoodStore final : public Widget {
public:
    Event<> Left;

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;

private:
    void PutShelf();
    void SetShopState(bool isOpen);
    Task<> Sell(const Derizoduve_itemDetails& food, const Button& shelf);
    void SpawnFoodinBasket(const Derizoduve_itemDetails& food, const Button& shelf);
    void PurchaseFoodItemResponse(bool hasHappened);

    Label* coins = nullptr;
    std::vector<Button*> foodShelfButtons;
    Image* shopBasket = nullptr;
    Box* foodbought = nullptr;  // in the basket
    std::vector<Ref<Image>> foodinbasket;
    float untilNextSale = 0;
};

}  // namespace App
