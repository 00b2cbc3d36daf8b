#include "app/menu/MenuTutorial.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/profiles/GameData.h"
#include "app/shell/ToolTipSystem.h"
#include "engine/ui/Box.h"

namespace App {

bool IsMenuTutorialViewed(MenuTutorial step) {
    const std::vector<int>& viewed = GameData::Instance()->globalTutorialsViewed;
    return std::ranges::find(viewed, static_cast<int>(step)) != viewed.end();
}

void ShowMenuTutorial(MenuTutorial step, Box& target) {
    if (IsMenuTutorialViewed(step) || ToolTipSystem::IsActive()) return;
    const bool isSilent = step == MenuTutorial::Settings;
    const bool isSquare = isSilent || step == MenuTutorial::Game;
    ToolTipSystem::ShowTooltip(
        {{.Text = isSilent ? Wording() : Key(fmt::format("_MenuTutorial_{}", static_cast<int>(step))),
          .Target = target,
          .Shape = isSquare ? ToolTipSystem::maskShape::SQUARE : ToolTipSystem::maskShape::CIRCLE,
          .ShowPointer = true}});
    GameData::Instance()->globalTutorialsViewed.push_back(static_cast<int>(step));
    GameData::Instance()->SAVE();
}

}  // namespace App
