/*
 * Fills the page with one large button that shows a picture, a text and a pulsing hint to go on. A
 * tap and a wait of four seconds both end in GoOn, which reports only the first of them.
 * MissingReward chooses the reward such a tip can be about.
 */
#include "games/frame/LevelTip.h"

#include <utility>

#include "app/shell/GlobalSoundManager.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"

namespace App {

void LevelTip::OnCreated() {
    Button& ground = Put<Button>(Fill());
    ground.Object().Name = "Go on";
    ground.Put<Image>(Fill(), Palette::Sky);
    Image& shown = ground.Put<Image>(Part({{0, 0.4f}, {1, 0.55f}}, 60), picture);
    shown.KeepsAspect = true;
    // Lets a tap on the picture reach the button beneath it.
    shown.CatchesTouches = false;
    ground.Put<Label>(Part({{0, 0.14f}, {1, 0.26f}}, 60), text, Texts::Title).FitBetween(32, 60);
    Label& onward = ground.Put<Label>(Part({{0, 0.03f}, {1, 0.09f}}, 10), Key("_LevelTip_GoOn"), Texts::Centered);
    onward.FitBetween(28, 40);
    Tween::Scale(onward.Object(), 1.06f, 0.7f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    ground.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        GoOn();
    });
    StartRoutine(GoOnLater());
}

Task<> LevelTip::GoOnLater() {
    co_await GameTime(4s);
    GoOn();
}

void LevelTip::GoOn() {
    // Sets the flag before raising, so the later of tap and wait finds it true and does nothing.
    if (!std::exchange(isDone, true)) Done.Raise();
}

// With rewards 1, 0 and 2 and a topTier of 2, the indices 0 and 1 are missing, and chance takes
// one of them.
std::optional<int> MissingReward(const std::vector<int>& rewards, int topTier) {
    std::vector<int> missing;
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        if (rewards[i] < topTier) missing.push_back(static_cast<int>(i));
    }
    if (missing.empty()) return std::nullopt;
    const int chosen = Loop::Current().GetRandom().Range(0, static_cast<int>(missing.size()));
    return missing[static_cast<std::size_t>(chosen)];
}

}  // namespace App
