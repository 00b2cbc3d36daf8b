#pragma once

#include "app/session/ParentsEntry.h"
#include "app/session/StayInMenu.h"
#include "engine/scene/Receiver.h"
#include "engine/ui/Look.h"
#include "sdk/facade/BrushValues.h"

namespace Engine {
class PageStack;
}

namespace App {

// The way to the pages for parents in a bigger game: a button that only lets grown-ups on, and behind
// it the game's own page or the settings, with a button for the brush.
class ParentMenuControl final : public Widget {
public:
    explicit ParentMenuControl(ParentsEntry::Page first = {}, Button* way = nullptr)
        : first(std::move(first)), way(way) {}

    // Asks for the year of birth, unless the page lies behind that question already.
    static void AskForGrownUp(const Widget& page, Receiver<bool> answered);

    void SwitchParentMenu();
    bool IsShown() const { return bool(area); }

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { Close(); }

private:
    void Enter(bool isAdult);
    void CloseTopmost();
    void Close();
    void MXButtonAction();
    void UpdateMXButton();

    const ParentsEntry::Page first;
    Button* way;  // which leads there
    Ref<GameObject> area;
    std::optional<StayInMenu> stay;  // while it is shown
    PageStack* pages = nullptr;      // in it
    Image* connectSign = nullptr;
    const char* shownSign = nullptr;
};

}  // namespace App
