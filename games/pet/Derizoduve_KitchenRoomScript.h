#pragma once

#include <optional>
#include <string>

#include "engine/core/Event.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "games/pet/Derizoduve_NuboHungerScript.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/PetRoom.h"

namespace App {

class Derizoduve_HeartEffects;
class Derizoduve_NuboEatingAnimation;

// The kitchen: what the pet owns to eat stands on the table, three kinds at a time, and a finger brings it to
// the pet's mouth.
class Derizoduve_KitchenRoomScript final : public Widget {
public:
    Derizoduve_KitchenRoomScript(PetRoom& room, Derizoduve_NuboHungerScript& needs) : room(room), needs(needs) {}

    Event<> NeedsChanged;
    Event<> StoreWanted;

    // On the table, or where there is some.
    Box& GetFood() const { return emptyplate->Object().IsActive() ? store->GetBox() : *table; }

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    using Food = Derizoduve_PlayerData::Food;

    // What is on its way from the table.
    struct Piece {
        const Derizoduve_itemDetails* Food = nullptr;
        Ref<Image> Picture;
        std::int64_t Finger = 0;
        Vector2 Grip;    // from the finger to its middle
        Vector2 Last;    // where the finger was
        Vector2 Origin;  // on the table
        bool IsHeld = true;
    };

    Task<> SetUpKitchen();
    void PutNubo();
    void SetUpFoodOwned();
    void PutFood(const Food& food, float x);
    void TurnPage(int by);

    void IwantThisFood(const Derizoduve_itemDetails& food);
    void ImFull();
    void CloseSpeechBubble();

    void EatFood(const Derizoduve_itemDetails& food, Image& picture, const Finger& finger);
    void Drag(const Finger& finger);
    void DropFood();
    void FillBelly();
    void FoodhasbeenEaten(bool hasHappened);
    Task<> ReturnFoodToOrigin();

    PetRoom& room;
    Derizoduve_NuboHungerScript& needs;
    Ref<GameObject> kitchenNubo;
    Derizoduve_NuboEatingAnimation* eating = nullptr;
    Derizoduve_HeartEffects* hearts = nullptr;
    Box* table = nullptr;
    Button* store = nullptr;
    Image* emptyplate = nullptr;
    std::array<Button*, 2> arrows{};
    int page = 0;
    Image* speechBubble = nullptr;
    Image* wishedFood = nullptr;
    Label* fullText = nullptr;
    std::string wish;  // it counts until the next one
    std::optional<Piece> piece;
    PictureGroup pictures;
};

}  // namespace App
