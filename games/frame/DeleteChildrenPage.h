#pragma once

#include <string>
#include <vector>

#include "app/account/ProfileInfo.h"
#include "app/shell/GenericPopupController.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Look.h"
#include "games/frame/GameChild.h"

namespace App {

// Parents tick the children that shall go. They go from the account first, and with all that they
// have reached in any game; a child that the account keeps stays here too, and the parents are told.
class DeleteChildrenPage final : public Widget {
public:
    void OnCreated() override;

private:
    void ShowChildren();
    void Tick(const Ref<GameChild>& child, bool isOn);
    std::string TickedNames() const;
    void Ask();
    void Confirm(PopupAnswer answer);
    void DeleteNext();
    void DeleteProfileResult(const Reply<std::vector<ProfileInfo>>& reply);
    void DeleteHere();

    Ref<GameObject> list;
    Button* deleteButton = nullptr;
    std::vector<Ref<GameChild>> ticked;
    std::string refused;  // names
};

}  // namespace App
