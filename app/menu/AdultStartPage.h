#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class Image;
class Label;
}  // namespace Engine

namespace App {

// Where adults begin: their brush, a brushing without a game, their results and the settings.
class AdultStartPage final : public Widget {
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFocus(bool hasFocus) override;
    void OnFrame() override;

private:
    void PutClock();
    // Without a brush it looks for one.
    void ToggleBrushing();
    Task<> RemindOfBrushHead();
    void ReminderContinue(PopupAnswer answer);
    void OpenSettings();
    void OpenOver(void (*build)(Box& page));

    Image* picture = nullptr;
    Image* clock = nullptr;  // of the present brushing, and then of what it came to
    Image* ring = nullptr;
    Label* time = nullptr;
    Button* brushButton = nullptr;
};

}  // namespace App
