#pragma once

#include <array>
#include <map>
#include <vector>

#include "app/shell/GenericPopupController.h"
#include "engine/core/Event.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "games/pet/PetRoom.h"

namespace App {

class Derizoduve_AccessoriesScript;

// The market: every thing in the rooms and on the pet can be changed for another one. What is being looked
// at shows in its place at once; it is bought for tokens, and whatever the pet owns can be put back.
class Derizoduve_MarketSliderManager final : public Widget {
public:
    using Rooms = std::array<PetRoom*, 4>;  // the last one is the wardrobe
    explicit Derizoduve_MarketSliderManager(Rooms rooms) : rooms(rooms) {}

    Event<PetPage> Left;  // from which section

    void ChangeSection(PetPage section);
    void ShowEditPageTutorialSequence();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct EditButton {
        Button* Source = nullptr;
        Image* Light = nullptr;
    };

    void PutSlider();
    void PutTabs();
    void PutEditButtons();
    void PutEditButton(const Place& at, itemType type, const char* icon);
    void Refresh();

    // What a button opens: a baby has clothes of its own.
    static itemType ForAge(itemType type);
    void IsClicked(itemType type);
    Task<> AssignObjectsinSlider(itemType type);
    void LerpObject(bool open);
    void NavigateItems(int moveBy);
    void DisplayItem();
    void ShowForm(int phase);
    // As everything really is.
    void QuitSelectionSwitch();

    bool IsForm() const { return currentSliderType == itemType::evolution; }
    const Derizoduve_itemDetails* Presented() const;
    void SetButtonBuySwap();
    void ConfirmPressed();
    void PurchaseConfirmationResponse(PopupAnswer answer);
    Task<> BuyItem(const Derizoduve_itemDetails& item);
    void BuyNewItemResponse(bool hasHappened);
    void SwapwithOwnedItem();
    void SelectedItemUpdate(bool hasHappened);
    void ShowFantasySwitchTooltip();

    const Rooms rooms;
    PetPage section = PetPage::LivingRoom;
    Label* coins = nullptr;
    std::array<Image*, 4> tabLights{};
    std::array<Button*, 4> tabs{};
    Box* editButtons = nullptr;
    std::map<itemType, EditButton> itemEditButtons;
    Ref<Derizoduve_AccessoriesScript> figure;  // in the wardrobe

    Image* slider = nullptr;
    bool sliderOpen = false;
    itemType currentSliderType = itemType::main_rug;
    std::vector<const Derizoduve_itemDetails*> sliderContents;  // none for the forms
    int presentedItem = 0;
    PictureGroup pictures;  // of the area
    TaskScope opening;
    Label* itemName = nullptr;
    Label* selectedItemLabel = nullptr;
    Button* sliderConfirmButton = nullptr;
    Image* buyButtonIcon = nullptr;
    Image* chainlock = nullptr;
    std::array<Button*, 2> arrows{};
};

// What people call one of the pet's things.
Wording NameOf(const Derizoduve_itemDetails& item);

}  // namespace App
