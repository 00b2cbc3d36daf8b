#pragma once

#include <functional>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Box.h"

namespace App {

// How the main menu comes to the pet's gift of the day, which belongs to the pet's game:
//
//     GiftEntry::Instance()->PutGift(page, showJigsaw);
class GiftEntry final : public SingleInstance<GiftEntry> {
public:
    // The function is called once there is nothing to claim any more.
    std::function<void(Box& page, std::function<void()> done)> PutGift;
};

}  // namespace App
