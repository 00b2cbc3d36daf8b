#pragma once

#include <functional>
#include <optional>
#include <span>

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "games/dance/Dance_GameData.h"

namespace Engine {
class SameSize;
}

namespace App {

class Dance_FaceCam;

// Where a child chooses its looks, and what it buys with its coins: clothes, hair colours, shirt
// pictures and moves.
//
// It begins with a picture for each part of the look. What is chosen shows at once; a part that is
// left by the arrow is as it was before, but what was bought stays on.
class Dance_EditMenu final : public Widget {
public:
    // A new child knows no more moves than everybody.
    Dance_EditMenu(Dance_BrusherProfile& child, bool isNew) : child(child), isNew(isNew) {}

    Event<> Changed;
    Event<int> MoveShown;
    // False when the start page is there already.
    bool ReturnToEditHome(bool saveChanges);
    // What leads to the moves, on the start page.
    Box& GetMoves() const { return *moves; }

    void OnCreated() override {
        child.CharacterOptions.resize(Dance_BrusherProfile::OptionCount);
        ShowHome();
    }

private:
    using Option = Dance_BrusherProfile::Option;
    using Goods = Dance_BrusherProfile::Goods;

    Box& OpenPage();
    Box& OpenPart();
    void ShowHome();
    Button& PutPart(Ground page, SameSize& names, int place, const char* name, void (Dance_EditMenu::*open)());
    void ShowFace();
    void ShowFaceLayer(int layer);
    void ShowHair();
    void ShowBody();
    void ShowBodyLayer(int layer);
    void ShowLegs();
    void ShowMoves();
    void ShowMove(int move);
    void ShowCamera();
    void TakePhoto();
    void RemovePhoto(PopupAnswer answer);

    // Replaces what the arrows of a part choose between.
    Box& OpenLayer();
    void PutColors(Ground layer, std::span<const std::uint32_t> colors, Option option, std::optional<Goods> kind = {});
    void PutChoice(Button& button, Option option, int value, std::optional<Goods> kind);
    void Choose(Option option, int value);
    void AttemptUnlock(Goods kind, int item);
    void UnlockItem(PopupAnswer answer);

    struct Look {
        std::vector<int> Options;
        Sprite Photo;
        std::shared_ptr<const Bitmap> NewPhoto;
    };
    struct Purchase {
        Goods Kind;
        int Item;
    };

    const ChildStore::Hold hold;
    const Prices& prices = Dance_GameData::Instance()->GetPrices();
    Dance_BrusherProfile& child;
    const bool isNew;
    Ref<GameObject> page;
    Ref<GameObject> layer;
    std::function<void()> refresh;        // shows the layer anew
    std::optional<Look> before;           // while a part is open
    std::shared_ptr<const Bitmap> taken;  // a photo that is only tried on
    Purchase wanted{};
    Dance_FaceCam* camera = nullptr;
    Box* moves = nullptr;
};

}  // namespace App
