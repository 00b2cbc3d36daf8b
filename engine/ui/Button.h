#pragma once

#include "engine/ui/TouchArea.h"

namespace Engine {

class Label;

// Something to press. Whatever lies on its object gives way a little under the finger, and
// pales while it is not interactable.
//
//     PutButton(page, At(Anchor::Center, {0, 0}, {400, 120}), "Play").Clicked.Add(this, &Menu::Play);
class Button final : public TouchArea {
public:
    Label* Caption = nullptr;  // what PutButton has written on it

    // How it is drawn at this moment.
    float GetScale() const { return 1 - 0.06f * depth; }
    float GetAlpha() const { return IsInteractable ? 1 : 0.4f; }

    void OnCreated() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    void Press() { isHeld = true; }
    void LetGo() { isHeld = false; }

    bool isHeld = false;
    float depth = 0;  // from 0 to 1
};

}  // namespace Engine
