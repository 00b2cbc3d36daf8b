/*
 * Sells food from a shelf into a basket. A click starts Sell, which waits until it is known
 * whether the child can pay; SpawnFoodinBasket then closes the shelf, lets a picture fly into the
 * basket and asks the player's data to buy. PurchaseFoodItemResponse hears how that went. OnFrame
 * opens the shelf again after SaleTime if the basket has room, and OnEnabled starts each visit
 * with an empty one.
 */
#include "games/pet/PetFoodStore.h"

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/Sounds.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/PetHud.h"

namespace App {

namespace {

constexpr std::size_t showSessionPurchaseLimit = 9;
constexpr float SaleTime = 1;
constexpr int Columns = 4;
constexpr Vector2 Cell{208, 212};
constexpr float BasketCell = 80;

Derizoduve_PlayerData& Player() {
    return *Derizoduve_PlayerData::Instance();
}

}  // namespace

void PetFoodStore::OnCreated() {
    Put<Image>(Fill(), Color::Rgb(0xffe9c9));
    PutWayBack(*this, "Leave store", [this] { Left.Raise(); });
    PutCoinPill(*this, At(Anchor::TopLeft, {154, -32}, {230, 84}), coins);
    PutShelf();
    // Put before the picture of the basket, so the food lies behind its front.
    foodbought = &Put<Box>(At(Anchor::Bottom, {0, 150}, {300, 260}));
    shopBasket = &Put<Image>(At(Anchor::Bottom, {0, 10}, {420, 420}), GetPicture("pet/things/basket"));
    shopBasket->CatchesTouches = false;
    Player().Changed.Add(this, [this] { coins->SetText(std::to_string(Player().GetOwnedCoins())); });
}

void PetFoodStore::PutShelf() {
    const auto& foods = Player().itemLibrary.Of(itemType::food);
    Box& shelf = Put<Box>(At(Anchor::Top, {0, -150}, {Cell.X * Columns, Cell.Y * 6}));
    for (int row = 0; row < static_cast<int>(foods.size()) / Columns; ++row) {
        const float y = -Cell.Y * static_cast<float>(row + 1) + 4;
        shelf.Put<Image>(At(Anchor::TopLeft, {-14, y}, {Cell.X * Columns + 28, 20}), Shapes::Rounded(10),
                         Color::Rgb(0xd99a5e));
    }
    for (std::size_t i = 0; i < foods.size(); ++i) {
        const Derizoduve_itemDetails& food = foods[i];
        // Four in a row, and rows go down from the top: the food with index 5 has its corner at
        // 214, -212.
        const Vector2 corner{Cell.X * static_cast<float>(i % Columns) + 6, -Cell.Y * static_cast<float>(i / Columns)};
        Button& button =
            PutButton(shelf, At(Anchor::TopLeft, corner, Cell - Vector2(12, 14)), Wording(), Palette::Paper);
        button.Object().Name = food.name;
        Image& picture =
            button.Put<Image>(Fill({.Left = 16, .Bottom = 56, .Right = 16, .Top = 12}), GetPicture(food.picture));
        picture.KeepsAspect = true;
        // Picture and tag let touches through, or they would keep them from the button below.
        picture.CatchesTouches = false;
        Image& tag = button.Put<Image>(At(Anchor::Bottom, {0, 16}, {104, 46}), Shapes::Rounded(23), Palette::Sun);
        tag.CatchesTouches = false;
        tag.Put<Image>(At(Anchor::Left, {6, 0}, {38, 38}), GetPicture("icons/token")).CatchesTouches = false;
        tag.Put<Label>(Fill({.Left = 44, .Right = 8}), std::to_string(food.price), Texts::Centered).FitBetween(28, 32);
        // The handler keeps references to the food and the button, so the list in the item library
        // has to stay where it is as long as the button can be clicked.
        button.Clicked.Add(this, [this, &food, &button] {
            GlobalSoundManager::PlayButtonSound(true);
            StartRoutine(Sell(food, button));
        });
        foodShelfButtons.push_back(&button);
    }
}

void PetFoodStore::OnEnabled() {
    for (const Ref<Image>& food : foodinbasket) {
        if (food) food->Object().Destroy();
    }
    foodinbasket.clear();
    // Ends a countdown left from the last visit, as the shelf opens at once.
    untilNextSale = 0;
    SetShopState(true);
    coins->SetText(std::to_string(Player().GetOwnedCoins()));
}

void PetFoodStore::SetShopState(bool isOpen) {
    for (Button* button : foodShelfButtons) button->IsInteractable = isOpen;
}

void PetFoodStore::OnFrame() {
    // Zero or less means that no countdown runs. The shelf is therefore only touched in the one
    // frame in which the time runs out.
    if (untilNextSale <= 0) return;
    untilNextSale -= FrameSeconds();
    if (untilNextSale <= 0) SetShopState(foodinbasket.size() < showSessionPurchaseLimit);
}

Task<> PetFoodStore::Sell(const Derizoduve_itemDetails& food, const Button& shelf) {
    // co_await binds before the &&, so CanChange is asked after the wait, when its answer is
    // fresh, and not at all if the child can't pay.
    if (co_await Player().CanPay(food.price) && Player().CanChange()) SpawnFoodinBasket(food, shelf);
}

void PetFoodStore::SpawnFoodinBasket(const Derizoduve_itemDetails& food, const Button& shelf) {
    untilNextSale = SaleTime;
    SetShopState(false);

    // Nine places in the basket, row by row.
    const auto place = static_cast<int>(foodinbasket.size());
    // The first food goes to -80, -80, the fifth (place 4) to the middle and the ninth to 80, 80.
    // The place is the count before this food is added.
    const Vector2 cell{static_cast<float>(place % 3) * BasketCell - BasketCell,
                       static_cast<float>(place / 3) * BasketCell - BasketCell};
    // The picture is a child of foodbought, so the middle of the shelf's button is needed in the
    // coordinates of that box for the flight to start there.
    const Vector2 from = shelf.GetBox().AreaIn(*foodbought).Center();
    Image& bought = foodbought->Put<Image>(At(Anchor::Center, from, {115, 88}), GetPicture(food.picture));
    bought.CatchesTouches = false;
    Box& box = bought.GetBox();
    Tween::Value(
        bought, [&box] { return box.GetPosition(); }, [&box](Vector2 now) { box.SetPosition(now); }, cell, SaleTime);
    Tween::Turn(bought.Object(), 360, SaleTime);
    // Has to come before Buy: the answer to a failed purchase takes the last entry off, so there
    // must be one by then.
    foodinbasket.emplace_back(bought);
    Player().Buy(food, Receiver(this, &PetFoodStore::PurchaseFoodItemResponse));
}

// What was not sold is not in the basket either.
void PetFoodStore::PurchaseFoodItemResponse(bool hasHappened) {
    if (hasHappened) return SoundManager::ContinueSound(GetSound("pet/pop"));
    if (foodinbasket.back()) foodinbasket.back()->Object().Destroy();
    foodinbasket.pop_back();
}

}  // namespace App
