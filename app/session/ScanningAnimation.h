#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Three dots with a light that runs to and fro: a brush is being sought.
class ScanningAnimation final : public Widget {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    std::array<Image*, 3> dots{};
    float time = 0;
};

}  // namespace App
