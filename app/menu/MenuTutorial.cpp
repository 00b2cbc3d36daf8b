/*
 * Turns steps of the tutorial into tooltips about one box and notes their numbers in GameData. A
 * step counts as viewed as soon as it is handed over, not when it has been read.
 */
#include "app/menu/MenuTutorial.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/profiles/GameData.h"
#include "app/shell/ToolTipSystem.h"
#include "engine/scene/IsBelow.h"
#include "engine/ui/Input.h"

namespace App {

bool IsMenuTutorialViewed(MenuTutorial step) {
    const std::vector<int>& viewed = GameData::Instance()->globalTutorialsViewed;
    return std::ranges::find(viewed, static_cast<int>(step)) != viewed.end();
}

bool IsReachable(const Box& target) {
    // What is hit may be a part of the target, such as its label, so it is looked for below the
    // target.
    return IsBelow(Input::Current().ObjectAt(target.AreaOnScreen().Center()), target.Object());
}

void ShowMenuTutorial(MenuTutorial step, Box& target) {
    ShowMenuTutorials({step}, target);
}

void ShowMenuTutorials(std::vector<MenuTutorial> steps, Box& target) {
    std::erase_if(steps, IsMenuTutorialViewed);
    // Leaves before anything is noted, so the steps can still be shown by a later call.
    if (steps.empty() || ToolTipSystem::IsActive()) return;
    std::vector<ToolTipSystem::ToolTipConfig> tips;
    for (const MenuTutorial step : steps) {
        const bool isSilent = step == MenuTutorial::Settings;
        const bool isRound = step == MenuTutorial::Connect;  // as the button is
        // Coach has the number 4 and thus the text "_MenuTutorial_4".
        tips.push_back({.Text = isSilent ? Wording() : Key(fmt::format("_MenuTutorial_{}", static_cast<int>(step))),
                        .Target = target,
                        .Shape = isRound ? ToolTipSystem::maskShape::CIRCLE : ToolTipSystem::maskShape::SQUARE,
                        .ShowPointer = step != MenuTutorial::BrushMemory,
                        .PointsFromSide = isRound || step == MenuTutorial::Coach,
                        .PressesTarget = step == MenuTutorial::Game || step == MenuTutorial::Coach});
        GameData::Instance()->globalTutorialsViewed.push_back(static_cast<int>(step));
    }
    ToolTipSystem::ShowTooltip(std::move(tips));
    GameData::Instance()->SAVE();
}

}  // namespace App
