#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "games/frame/ChildStore.h"

namespace App {

class OutfitChooser;
class VehiclePicture;

// A child that flies already chooses its pilot, vehicle and helmet anew. Nothing changes before it
// says yes; the back key means yes, too.
class Sky_EditManager final : public Widget {
public:
    Event<> Closed;

    void OnCreated() override;

private:
    void ShowOutfit();
    void Keep();
    void Cancel();
    void Discard(PopupAnswer answer);

    const ChildStore::Hold hold;
    VehiclePicture* preview = nullptr;
    OutfitChooser* chooser = nullptr;
};

}  // namespace App
