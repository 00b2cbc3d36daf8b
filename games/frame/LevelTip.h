#pragma once

#include <optional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/Widget.h"
#include "engine/ui/Wording.h"

namespace App {

using Engine::Sprite;
using Engine::Wording;

// Says before a level how the child comes to a reward that it lacks. A tap anywhere goes on, and so does
// waiting for a moment: who holds a brush has no finger left.
//
//     const std::optional<int> reward = MissingReward(child.rewardArray);
//     if (!reward) return StartLevel();
//     pages.Open([&](Box& page) {
//         page.Put<LevelTip>(Fill(), GetPicture(…), Key(Tips[*reward])).Done.Add(this, &Menu::StartLevel);
//     });
class LevelTip final : public Engine::Widget {
public:
    LevelTip(Sprite picture, Wording text) : picture(std::move(picture)), text(std::move(text)) {}

    Engine::Event<> Done;  // once, unless the page closes before

    void OnCreated() override;

private:
    Engine::Task<> GoOnLater();
    void GoOn();

    const Sprite picture;
    const Wording text;
    bool isDone = false;
};

// One that is still below its top tier, by chance; nothing when none is. Without tiers a reward is there or not.
std::optional<int> MissingReward(const std::vector<int>& rewards, int topTier = 1);

}  // namespace App
