#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"
#include "engine/ui/Wording.h"

namespace Engine {
class Box;
class Canvas;
class Image;
}  // namespace Engine

namespace App {

// Explains a page to somebody who sees it for the first time: darkens all but one part of it and
// says a few words. A tap leads to the next step.
//
//     ToolTipSystem::ShowTooltip({
//         {.Text = "Choose a game!", .Target = play.GetBox(), .ShowPointer = true},
//         {.Text = "These are your stars.", .Target = stars.GetBox(), .Shape = ToolTipSystem::maskShape::SQUARE},
//     });
class ToolTipSystem final : public SingleInstance<ToolTipSystem> {
public:
    enum class maskShape { SQUARE, CIRCLE, NONE };

    struct ToolTipConfig {
        Wording Text = {};     // empty: no window
        Ref<Box> Target = {};  // what stays bright; empty: as in the step before
        maskShape Shape = maskShape::CIRCLE;
        bool ShowPointer = false;
        bool PointsFromSide = false;  // where words stand above or below the target
        // Fills the upper part of the window with something that is to be seen.
        std::function<void(Ground)> PutDemo = {};
        bool PressesTarget = false;  // a tap on it is one on the button that is there
        // Called once the step has been seen, but not when a change of scene cuts it off.
        std::function<void()> Dismissed = {};
    };

    // Takes the place of what is being explained.
    static void ShowTooltip(std::vector<ToolTipConfig> steps);
    // On to the next step, as by a tap.
    static void Dismiss();
    static void ForceDismiss();
    static bool IsActive();

    void OnLateFrame() override;

private:
    void OnFirstCreated() override;
    void Next();
    void Tap(bool pressesTarget);
    void Build(const ToolTipConfig& step);
    void PutWindow(const ToolTipConfig& step);
    // In the units of the canvas, from its middle.
    Rect HoleFor(const Box& target) const;
    void Place();

    std::vector<ToolTipConfig> steps;  // still to come
    std::function<void()> dismissed;   // of the present one
    Canvas* canvas = nullptr;
    Ref<GameObject> sheet;
    Ref<Box> target;
    std::optional<Rect> hole;
    maskShape shape = maskShape::NONE;
    bool pointsFromSide = false;
    bool isFingerOnTarget = false;
    Image* cutout = nullptr;
    Box* window = nullptr;
    Label* text = nullptr;  // in the window
    float demo = 0;         // the height of what moves above it
    Image* pointer = nullptr;
};

}  // namespace App
