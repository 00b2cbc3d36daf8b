#pragma once

#include "engine/ui/Widget.h"
#include "games/sky/VehicleParts.h"

namespace App {

// A child in its vehicle, on a page. It fits into its box, and floats a little up and down.
class VehiclePicture final : public Widget {
public:
    // In the sleigh while it is Christmas, unless the child chooses what comes afterwards.
    void Show(const Outfit& outfit, bool mayBeSleigh = true);

    void OnFrame() override;

private:
    Ref<GameObject> drawn;
    float time = 0;
};

}  // namespace App
