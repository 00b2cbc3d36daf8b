#pragma once

#include "app/shell/CorporateColors.h"
#include "engine/ui/Look.h"

namespace App {

// A ring that fills and empties as long as it is seen: something is on its way.
//
//     page.Put<LoadingRing>(At(Anchor::Center, {0, 0}, {160, 160}));
class LoadingRing final : public Widget {
public:
    explicit LoadingRing(Color color = CorporateColors::loadingRing) : color(color) {}

    void OnCreated() override;
    void OnFrame() override;

private:
    const Color color;
    Image* ring = nullptr;
    bool isFilling = true;
};

}  // namespace App
