#include "app/menu/MenuTutorial.h"

#include <fmt/format.h>

#include <algorithm>

#include "app/profiles/GameData.h"
#include "app/shell/ToolTipSystem.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Input.h"

namespace App {

bool IsMenuTutorialViewed(MenuTutorial step) {
    const std::vector<int>& viewed = GameData::Instance()->globalTutorialsViewed;
    return std::ranges::find(viewed, static_cast<int>(step)) != viewed.end();
}

bool IsReachable(const Box& target) {
    const Vector2 middle = target.Object().GetAbove<Canvas>()->ToScreen(target.Area().Center(), target);
    const GameObject* touched = Input::Current().ObjectAt(middle);
    while (touched != nullptr && touched != &target.Object()) touched = touched->Parent();
    return touched != nullptr;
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
