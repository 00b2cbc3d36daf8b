#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/graphics/Color.h"
#include "engine/ui/Widget.h"
#include "engine/ui/Wording.h"

namespace App {

// Bars beside each other, or one below the other, each with its name and its value.
class BarChartController final : public Widget {
public:
    enum class Orientation { HORIZONTAL, VERTICAL };
    struct Bar {
        Wording Name;
        float Share = 0;  // of the longest possible one
        Wording Value;
        Color Colour;
    };

    BarChartController(Orientation orientation, std::vector<Bar> bars)
        : orientation(orientation), bars(std::move(bars)) {}

    void OnCreated() override;

private:
    const Orientation orientation;
    const std::vector<Bar> bars;
};

}  // namespace App
