#pragma once

#include "engine/ui/Widget.h"
#include "games/sky/VehicleParts.h"

namespace App {

// A child in its vehicle, on a page. It fits into its box, and floats a little up and down.
class VehiclePicture final : public Widget {
public:
    void Show(const Outfit& outfit);

    void OnFrame() override;

private:
    Ref<GameObject> drawn;
    float time = 0;
};

}  // namespace App
