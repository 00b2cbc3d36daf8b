#pragma once

#include <array>
#include <optional>

#include "engine/graphics/Screen.h"
#include "engine/scene/Component.h"
#include "games/pet/Derizoduve_NuboHungerScript.h"
#include "games/pet/PetRoom.h"

namespace Engine {
class Button;
class Canvas;
}  // namespace Engine

namespace App {

class Derizoduve_KitchenRoomScript;
class Derizoduve_MarketSliderManager;
class PetFoodStore;
class PetHud;

// The pet's home: a living room, a bathroom and a kitchen, one of which shows at a time, with the pet in it.
// From here people come to the market, the bath, the teeth and the gift of the day.
class Derizoduve_NavigateGameScript final : public Component {
public:
    static void Build(GameObject& root) { root.Add<Derizoduve_NavigateGameScript>(); }

    void OnStart() override;
    void OnFrame() override;
    void OnDestroyed() override;

private:
    void FinishSetup();
    void ShowFailure(std::string_view code);
    void HelpTester(KeyCode key);
    void BuildHome();
    Task<> PlayMusic(std::string name);
    Task<> Uncover();

    // The pet as it is now, by what has been brushed.
    void RefreshCurrentState();
    void OpenNuboEvopage();
    void ShowFirstTips();
    void ShowEvoBarTooltip();
    void ShowChanges();

    void ShowDisplayMode(PetPage room);
    void ShowRoom();
    void PutNubo();
    Task<> WakeNuboUp();
    void GainHappiness(float amount);

    void GotoEdit();
    void LeaveEdit(PetPage section);
    void OpenFoodStore();
    void OpenDailyRewards();
    void UpdateRewardText();

    void PutBathroomPlay();
    void SwingPlant();
    void OpenMiniGame(bool isBath);

    PetRoom& Room(PetPage page) const { return *rooms[static_cast<std::size_t>(page)]; }

    std::optional<Derizoduve_NuboHungerScript> needs;
    const Canvas* canvas = nullptr;
    std::array<PetRoom*, 4> rooms{};
    PetPage editpage = PetPage::LivingRoom;
    PetHud* hud = nullptr;
    Box* bathroomPlay = nullptr;
    Button* bathButton = nullptr;
    Image* brushIcon = nullptr;
    GameObject* tub = nullptr;  // what is touched of the one in the room; in the market it is only looked at
    Derizoduve_KitchenRoomScript* kitchen = nullptr;
    PetFoodStore* store = nullptr;
    Derizoduve_MarketSliderManager* market = nullptr;
    Ref<GameObject> nubo;  // or its egg
    bool isAwake = false;
    float untilSaved = 1;
};

}  // namespace App
