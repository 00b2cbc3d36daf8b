#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace Engine {
class PageStrip;
}

namespace App {

// The worlds, stages or chapters of a game, side by side: a swipe or an arrow brings the next one.
// Those that the child has not reached yet are dark, with a lock on them.
//
//     LevelStrip& strip = page.Put<LevelStrip>(At(Anchor::Center, {}, {886, 700}));
//     strip.SetLevels(levels, child.level - 1);
//     strip.Settled.Add(this, &Menu::ShowStart);
class LevelStrip final : public Widget {
public:
    struct Level {
        Sprite Picture;
        Wording Name = {};
        bool IsLocked = false;
    };

    void SetLevels(std::vector<Level> shown, int first);
    int GetLevel() const;
    bool IsLocked(int level) const { return levels[static_cast<std::size_t>(level)].IsLocked; }
    void GoTo(int level) const;

    Event<> Moving;
    Event<int> Settled;
    Event<int> Pressed;  // a tap on the level that is seen

    void OnCreated() override;

private:
    void Settle(int level);
    void Step(int by) const;

    std::vector<Level> levels;
    std::vector<Button*> cards;
    PageStrip* strip = nullptr;
    Button* back = nullptr;
    Button* forward = nullptr;
};

}  // namespace App
