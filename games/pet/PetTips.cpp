/*
 * Narrows a list of tips to those whose numbers are not yet among the viewed ones, unless forced,
 * and hands them to the tooltip system as one sequence. A number is saved when its tip is queued,
 * not when the player has read it.
 */
#include "games/pet/PetTips.h"

#include <algorithm>
#include <string>

#include "app/profiles/GameData.h"

namespace App {

bool WasTipShown(int number) {
    const std::vector<int>& viewed = GameData::Instance()->globalTutorialsViewed;
    return std::ranges::find(viewed, number) != viewed.end();
}

void NoteTip(int number) {
    if (WasTipShown(number)) return;
    GameData::Instance()->globalTutorialsViewed.push_back(number);
    GameData::Instance()->SAVE();
}

void ShowTips(const std::vector<PetTip>& tips, bool force) {
    // Leaves before any number is noted, so these tips stay new for a later call.
    if (ToolTipSystem::IsActive()) return;
    std::vector<ToolTipSystem::ToolTipConfig> steps;
    for (const PetTip& tip : tips) {
        if (!force && WasTipShown(tip.Number)) continue;
        steps.push_back({.Text = Key("_MenuTutorial_" + std::to_string(tip.Number)),
                         .Target = tip.Target,
                         .Shape = tip.Shape,
                         .ShowPointer = true});
        NoteTip(tip.Number);
    }
    if (!steps.empty()) ToolTipSystem::ShowTooltip(std::move(steps));
}

}  // namespace App
