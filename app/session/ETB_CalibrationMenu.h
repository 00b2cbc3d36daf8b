#pragma once

#include <array>
#include <optional>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"
#include "sdk/facade/BrushValues.h"

namespace App {

// Shows how hard player 1 presses. Whoever switches the brush on is watched for ten seconds; then a
// needle points at what was felt most of the time. Where nothing can be felt, the page says why.
//
// It needs a place 840 wide and 1300 high.
class ETB_CalibrationMenu final : public Widget {
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override { run.Clear(); }

private:
    void ShowCalibrationPage();
    Task<> Calibrating();
    void ShowResult();
    // The menu remembers it while this page is closed; where there is none, it ends with the page.
    std::optional<float>& Result();
    // What keeps the brush from telling how hard it is pressed; empty when nothing does.
    static Wording FindObstacle();

    bool wasMotorRunning = true;  // a motor that runs already starts nothing
    Wording lastFailure;          // why the last run felt nothing
    std::optional<float> ownResult;
    Molarix::Mobile::UIKit::MotorMode motorMode{};
    TaskScope run;

    Label* header = nullptr;
    Label* instructions = nullptr;
    Box* gauge = nullptr;
    std::array<Image*, 3> segments{};
    Image* needle = nullptr;
    Box* timer = nullptr;
    Image* passed = nullptr;
    Image* friendWhoBrushes = nullptr;  // in the children's edition
    Label* secondsLeft = nullptr;
    Button* start = nullptr;
};

}  // namespace App
