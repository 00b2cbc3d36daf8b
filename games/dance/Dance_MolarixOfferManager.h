#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace App {

// Tells parents what the toothbrush is good for, and leads to the makers' shop.
class Dance_MolarixOfferManager final : public Widget {
public:
    void OnCreated() override;
};

}  // namespace App
