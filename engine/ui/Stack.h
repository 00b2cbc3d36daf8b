#pragma once

#include "engine/ui/Widget.h"

namespace Engine {

// Puts the children of its object one after the other, those that are hidden left out.
class Stack final : public Widget {
public:
    enum class Way {
        Down,   // each keeps its width and how it lies from left to right
        Right,  // each keeps its height and how it lies up and down
        Rows,   // from left to right, and on in a new row when one is full; each row in the middle
    };

    explicit Stack(Way way, float spacing = 20, float margin = 0) : Spacing(spacing), Margin(margin), way(way) {}

    float Spacing;
    float Margin;              // all round
    bool FitsContent = false;  // makes its own box as long as the content

    // Done by itself in every frame.
    void Arrange();

    void OnCreated() override { Arrange(); }
    void OnLateFrame() override { Arrange(); }

private:
    float ArrangeLine(bool isDown);
    float ArrangeRows();

    const Way way;
};

}  // namespace Engine
