#pragma once

#include <functional>

#include "engine/ui/TouchArea.h"

namespace Engine {

// A value between two ends, picked by sliding a finger from left to right.
class Slider final : public TouchArea {
public:
    struct Range {
        float Low = 0;
        float High = 1;
        bool IsWhole = false;  // only whole numbers
    };

    Slider() : Slider(Range()) {}
    explicit Slider(Range range, float value = 0) : range(range), value(Nearest(value)) {}

    float GetValue() const { return value; }
    // Takes the nearest value of the range, and tells who listens when this is a change.
    void SetValue(float wanted);
    // The value as a share of the range.
    float GetShare() const;

    Event<float> Changed;

    // Called with the share to be shown, whenever that or the size of the box changes.
    void SetLook(std::function<void(float share)> look);
    // The finger reaches the ends this far inside the box.
    float EndWidth = 0;

    void OnCreated() override;
    void OnLateFrame() override;

private:
    float Nearest(float wanted) const;
    void Follow(const Finger& finger);

    Range range;
    float value;
    float shownWidth = 0;
    std::function<void(float)> show;
};

}  // namespace Engine
