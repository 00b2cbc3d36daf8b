#pragma once

#include <functional>

#include "app/shell/KeepAwake.h"
#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Look.h"

namespace Engine {
class Button;
class Image;
class Label;
class PageStrip;
}  // namespace Engine

namespace App {

// How to charge, put together and use a brush: first the family of the brush, then a page for each
// step, turned by swipes or arrows. At the end it can be seen again. The screen stays on meanwhile.
class ManualController final : public Widget {
public:
    enum class tMode { WADER, KESTREL };  // put on a manual brush, or electric

    // Whether somebody has read it to the end on this phone.
    static bool WasViewed();
    // Shows it unless that is so. The function is called afterwards, or at once.
    static void PutOnce(Ground page, const std::function<void()>& read);

    Event<> Closed;

    void OnCreated() override;

private:
    void ShowModeSelect();
    void SelectMode(tMode mode);
    void ShowPage(int page);
    void SwitchStepPage(int amount);
    void ShowEnd();
    void CloseManual();

    const KeepAwake screen;
    tMode currentMode = tMode::WADER;
    int pageCount = 0;
    Box* modeSelect = nullptr;
    Box* steps = nullptr;
    PageStrip* strip = nullptr;
    Label* stepHeader = nullptr;
    Label* stepProgress = nullptr;
    Button* leftArrow = nullptr;
};

}  // namespace App
