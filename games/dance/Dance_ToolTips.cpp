/*
 * Shows tool tips once and notes each as seen when it is dismissed, not when it appears. Trigger
 * keeps that memory in the active profile, while ShowNewChild keeps it in the settings as a joined
 * list of ids. Both build their tips with Explain and leave the showing to ToolTipSystem.
 */
#include "games/dance/Dance_ToolTips.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <functional>
#include <string>
#include <utility>

#include "app/shell/Services.h"
#include "app/shell/ToolTipSystem.h"
#include "engine/core/Text.h"
#include "engine/storage/Settings.h"
#include "games/dance/Dance_GameData.h"

namespace App {

namespace {

constexpr int NewChild = 17;
constexpr std::array AskForTap{7, 15, NewChild};
constexpr std::string_view Separator = "%^*";  // between the tips that the whole family has seen

ToolTipSystem::ToolTipConfig Explain(const Dance_ToolTips::Step& step, std::function<void()> dismissed) {
    // The text numbers run one ahead of the step ids: NewChild, 17, reads "_TUTORIAL18". AskForTap
    // is compared with the id before that addition.
    return {.Text = Key(fmt::format("_TUTORIAL{}", step.Id + 1)),
            .Target = step.Target,
            .Shape = ToolTipSystem::maskShape::SQUARE,
            .ShowPointer = true,
            .PressesTarget = std::ranges::find(AskForTap, step.Id) != AskForTap.end(),
            .Dismissed = std::move(dismissed)};
}

}  // namespace

void Dance_ToolTips::Trigger(const std::vector<Step>& steps) {
    std::vector<ToolTipSystem::ToolTipConfig> shown;
    for (const Step& step : steps) {
        if (Dance_GameData::GetActiveProfile()->HasSeenTip(step.Id)) continue;
        // The id is copied because the steps belong to the caller. The profile is asked for again
        // on dismissal, so the tip is noted for whoever is active then.
        shown.push_back(Explain(step, [id = step.Id] { Dance_GameData::GetActiveProfile()->NoteTip(id); }));
    }
    if (!shown.empty()) ToolTipSystem::ShowTooltip(std::move(shown));
}

void Dance_ToolTips::ShowNewChild(Engine::Box& tile) {
    Engine::Settings& settings = Services::Current().Settings;
    const std::string key = Dance_GameData::Instance()->KeyOf("GlobalTutorialsViewed");
    const std::string seen = settings.Get(key, "");
    const std::string id = std::to_string(NewChild);
    const auto ids = Split(seen, Separator);
    // Whole ids are compared, so 17 is not mistaken for a part of 117.
    if (std::ranges::find(ids, id) != ids.end()) return;
    ToolTipSystem::ToolTipConfig tip = Explain({NewChild, tile}, [&settings, key, seen, id] {
        // The first id is stored alone as "17"; after an earlier 7 the list becomes "7%^*17".
        settings.Set(key, seen.empty() ? id : seen + std::string(Separator) + id);
    });
    tip.PointsFromSide = true;  // the child's name stands below the picture
    ToolTipSystem::ShowTooltip({std::move(tip)});
}

}  // namespace App
