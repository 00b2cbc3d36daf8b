#include "games/dance/Dance_ToolTips.h"

#include <fmt/format.h>

#include "app/shell/ToolTipSystem.h"
#include "games/dance/Dance_GameData.h"

namespace App {

void Dance_ToolTips::Trigger(const std::vector<Step>& steps) {
    std::vector<int>& viewed = Dance_GameData::GetActiveProfile()->tutorialViewed;
    std::vector<ToolTipSystem::ToolTipConfig> shown;
    for (const Step& step : steps) {
        const auto id = static_cast<std::size_t>(step.Id);
        viewed.resize(std::max(viewed.size(), id + 1));
        if (std::exchange(viewed[id], 1) == 1) continue;
        shown.push_back({.Text = Key(fmt::format("_TUTORIAL{}", step.Id + 1)),
                         .Target = step.Target,
                         .Shape = ToolTipSystem::maskShape::SQUARE,
                         .ShowPointer = true});
    }
    if (!shown.empty()) ToolTipSystem::ShowTooltip(std::move(shown));
}

}  // namespace App
