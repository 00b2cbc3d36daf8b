#pragma once

#include <span>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/graphics/Color.h"
#include "engine/ui/Widget.h"

namespace App {

// Lines from the left to the right edge, through points between 0 and 1. The labels of its axes
// stand outside of it.
class GraphController final : public Widget {
public:
    enum class Axis { Horizontal, Vertical };

    // Evenly along the axis, from the lower left corner.
    void SetupAxis(Axis axis, std::span<const std::string> labels);
    void SetLine(std::vector<float> points, Color color);

    void OnFrame() override;  // the lines follow the size of the page

private:
    struct Line {
        std::vector<float> Points;
        Color Shown;
    };

    void Draw();
    void DrawLine(const Line& line);

    std::vector<Line> lines;
    Box* drawing = nullptr;
    Vector2 drawnSize;
};

}  // namespace App
