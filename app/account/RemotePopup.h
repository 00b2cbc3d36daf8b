#pragma once

#include <string>

#include "app/account/RewardRecords.h"
#include "app/shell/GenericPopupController.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// News from the makers, with a picture and a link.
class RemotePopup final : public SingleInstance<RemotePopup> {
public:
    // Looks at them once a day; shows what is meant for this region and time, as often as it asks for.
    static void Show(const popupData& popup);

private:
    void OnAnswer(PopupAnswer answer);

    std::string link;
};

}  // namespace App
