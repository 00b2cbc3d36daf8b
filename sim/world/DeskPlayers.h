#pragma once

#include <array>
#include <functional>
#include <optional>
#include <set>

#include "engine/core/Event.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Screen.h"
#include "sim/brush/Hand.h"

namespace Molarix::Mobile::UIKit {
class BrushSdkController;
}

namespace Sim {

class SimBrush;

// Lets people at a desk play with simulated brushes.
//
// They hold them with the keyboard: the arrows brush a side, Shift brushes too fast, Space
// switches the motor; W, A, S, D, Q and E do the same with the second brush. Who brushes the side on which a
// game asks for a region is in that region. While a text is being
// typed, all keys belong to it. When a game waits for brushing and nobody has touched one of the
// keys for a while, a simulated child brushes what the game asks for; it also switches the brush on for
// those who wait.
class DeskPlayers final : public Engine::Tracked {
public:
    static constexpr const char* Manual = "arrows brush, Shift: fast, Space: motor | player 2: W A S D, Q, E";

    DeskPlayers(Engine::Screen& screen, const Molarix::Mobile::UIKit::BrushSdkController& sdk, SimBrush& first,
                SimBrush& second);

    // The player who is asked to switch the brush on; 0 for none.
    std::function<int()> FindAwaitedMotor = [] { return 0; };

private:
    struct Keys;
    struct Player {
        const Keys* Controls;
        SimBrush* Brush;
        int Number;
        bool IsMovedByChild = false;
        std::optional<Hand> Interrupted = {};  // what the child was doing when the game asked for a place
        Region Asked = {};                     // where the game wants it, if anywhere
        Engine::SteadyTime LastBrushed = {};   // by the child, as it likes
        std::optional<Engine::SteadyTime> MotorAwaited = {};  // since then
    };

    void TakeKey(const Engine::KeyPress& press);
    void Hold(const Player& player) const;
    void Watch();
    void SwitchOnForThoseWhoWait(Player& player, Engine::SteadyTime now) const;
    void MoveByChild(Player& player) const;

    const Molarix::Mobile::UIKit::BrushSdkController& sdk;
    std::array<Player, 2> players;
    std::set<Engine::KeyCode> held;
    Engine::SteadyTime lastKey;
};

}  // namespace Sim
