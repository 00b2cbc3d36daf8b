#pragma once

#include <functional>

#include "engine/ui/TouchArea.h"

namespace Engine {

// A switch that is on or off.
class Toggle final : public TouchArea {
public:
    explicit Toggle(bool isOn = false) : isOn(isOn), shown(isOn ? 1.0f : 0.0f) {}

    bool IsOn() const { return isOn; }
    // Tells who listens when this is a change.
    void Set(bool on);

    Event<bool> Changed;

    // Called with what is to be shown, from 0 (off) to 1 (on), whenever that changes.
    void SetLook(std::function<void(float share)> look);

    void OnCreated() override;
    void OnFrame() override;

private:
    void Flip() { Set(!isOn); }

    bool isOn;
    float shown;
    std::function<void(float)> show;
};

}  // namespace Engine
