#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"
#include "sdk/facade/BrushValues.h"

namespace App {

class SettingsMenu;

// The way to the settings in a game that is an edition of its own: a button that only lets
// grown-ups on, and behind it the settings with a button for the brush.
class ParentMenuControl final : public Widget {
public:
    void SwitchParentMenu();
    bool IsShown() const { return bool(area); }

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { Close(); }

private:
    void Enter(bool isAdult);
    void Close();
    void MXButtonAction();
    void UpdateMXButton();

    Ref<GameObject> area;
    Image* connectSign = nullptr;
    const char* shownSign = nullptr;
};

}  // namespace App
