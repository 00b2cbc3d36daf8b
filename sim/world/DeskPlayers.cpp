/*
 * Turns keys and the wishes of a game into strokes of two simulated hands. TakeKey maintains the
 * set of held keys and Hold translates it into a stroke; Watch runs in the loop's input phase,
 * follows the region the SDK expects and lets MoveByChild take over once the playing keys have
 * rested for ten seconds. IsMovedByChild tells whose stroke it is: a brushing key clears it, so
 * Watch stops the child's hand but not the player's.
 */
#include "sim/world/DeskPlayers.h"

#include <algorithm>
#include <utility>

#include "engine/ui/Input.h"
#include "sdk/facade/BrushSdkController.h"
#include "sim/brush/SimBrush.h"

namespace Sim {

using Engine::KeyCode;

namespace {

constexpr Duration Patience = 10s;
// A held key has no end of its own; Hold stops the stroke when the key is released.
constexpr Duration Forever = 24h;
constexpr Duration Rest = 2s;  // after the whole mouth: a session that ends with the motor ends meanwhile

}  // namespace

struct DeskPlayers::Keys {
    std::array<std::pair<KeyCode, Direction>, 4> Sides;
    KeyCode Fast;
    KeyCode Motor;

    bool Has(KeyCode key) const {
        return key == Fast || key == Motor ||
               std::ranges::any_of(Sides, [key](const auto& side) { return side.first == key; });
    }
    static const std::array<Keys, 2> Of;
};

// The order of the sides is their rank: with Up and Left both held, Hold finds Up first and
// brushes there.
const std::array<DeskPlayers::Keys, 2> DeskPlayers::Keys::Of{{
    {{{{KeyCode::Up, Direction::Up},
       {KeyCode::Down, Direction::Down},
       {KeyCode::Left, Direction::Left},
       {KeyCode::Right, Direction::Right}}},
     KeyCode::Shift,
     KeyCode::Space},
    {{{{KeyCode::W, Direction::Up},
       {KeyCode::S, Direction::Down},
       {KeyCode::A, Direction::Left},
       {KeyCode::D, Direction::Right}}},
     KeyCode::Q,
     KeyCode::E},
}};

DeskPlayers::DeskPlayers(Engine::Screen& screen, const Molarix::Mobile::UIKit::BrushSdkController& sdk, SimBrush& first,
                         SimBrush& second)
    : sdk(sdk),
      players{{{&Keys::Of[0], &first, 1}, {&Keys::Of[1], &second, 2}}},
      lastKey(Engine::Loop::Current().Now()) {
    screen.KeyPressed.Add(this, &DeskPlayers::TakeKey);
    Engine::Loop::Current().On(Engine::Phase::Input).Add(this, &DeskPlayers::Watch);
}

void DeskPlayers::TakeKey(const Engine::KeyPress& press) {
    // Only presses can belong to a text. A release always gets through, or a key held since before
    // the typing would stay in held.
    const bool isTyping = press.IsDown && Engine::Input::Current().Wants(press.Key);
    const auto player = std::ranges::find_if(players, [&](const Player& any) { return any.Controls->Has(press.Key); });
    if (isTyping || player == players.end()) return;
    lastKey = Engine::Loop::Current().Now();
    // A repeated press is already in the set and ends here, so a key kept down doesn't toggle the
    // motor again. It has still renewed lastKey.
    const bool isNew = press.IsDown ? held.insert(press.Key).second : held.erase(press.Key) != 0;
    if (!isNew) return;
    if (press.Key == player->Controls->Motor) {
        if (press.IsDown) player->Brush->PressButton();
    } else {
        player->IsMovedByChild = false;
        player->Interrupted.reset();
        Hold(*player);
    }
}

void DeskPlayers::Hold(const Player& player) const {
    Hand& hand = player.Brush->Hand().Stop();
    const Stroke stroke{.Speed = held.contains(player.Controls->Fast) ? Speed::Fast : Speed::Good};
    for (const auto& [key, side] : player.Controls->Sides) {
        if (!held.contains(key)) continue;
        // Brushing the side of the expected region counts as brushing that region; any other side
        // is brushed as such.
        const bool isThere = player.Asked != Region{} && Hand::DirectionIn(player.Asked) == side;
        isThere ? hand.Brush(player.Asked, Forever, stroke) : hand.Brush(side, Forever, stroke);
        return;
    }
}

void DeskPlayers::Watch() {
    const Engine::SteadyTime now = Engine::Loop::Current().Now();
    const bool isWaiting = sdk.IsInGameplay() && now - lastKey >= Patience;
    for (Player& player : players) {
        SwitchOnForThoseWhoWait(player, now);
        const auto asked = static_cast<Region>(sdk.GetExpectedRegion(player.Number));
        const bool isElsewhere = std::exchange(player.Asked, asked) != asked;
        if (isElsewhere && !held.empty()) Hold(player);
        if (isWaiting) {
            MoveByChild(player);
        } else if (std::exchange(player.IsMovedByChild, false)) {
            player.Brush->Hand().Stop();
            player.Interrupted.reset();
        }
    }
}

// Whoever closes the question and is asked again has waited since the first time.
void DeskPlayers::SwitchOnForThoseWhoWait(Player& player, Engine::SteadyTime now) const {
    if (sdk.IsMotorRunning(player.Number)) player.MotorAwaited.reset();
    if (FindAwaitedMotor() != player.Number) return;
    if (!player.MotorAwaited) player.MotorAwaited = now;
    if (now - std::max(*player.MotorAwaited, lastKey) < Patience) return;
    player.Brush->PressButton();
    // The wait starts anew, since a second press in the next pass could switch the motor off
    // again.
    player.MotorAwaited = now;
}

void DeskPlayers::MoveByChild(Player& player) const {
    Hand& hand = player.Brush->Hand();
    const auto side = static_cast<Direction>(sdk.GetExpectedDirection(player.Number));
    const bool isAsked = player.Asked != Region{} || side != Direction::None;
    // Saved once, when the asking begins: the child's hand with what is left of its brushing, or
    // an empty one if the child wasn't at work.
    if (isAsked && !player.Interrupted) player.Interrupted = player.IsMovedByChild ? hand : Hand();
    if (player.Asked != Region{}) {
        // Renewed in each pass, so the one-second stroke doesn't run out while the game asks.
        hand.Stop().SwitchOn().Brush(player.Asked, 1s);
    } else if (side != Direction::None) {
        hand.Stop().SwitchOn().Brush(side, 1s);
    } else if (player.Interrupted) {
        hand = *std::exchange(player.Interrupted, std::nullopt);
    } else if (!hand.IsDone()) {
        player.LastBrushed = Engine::Loop::Current().Now();
        // Leaves IsMovedByChild as it is: a stroke from a key held for more than ten seconds
        // remains the player's, and Watch won't stop it.
        return;
    } else if (Engine::Loop::Current().Now() - player.LastBrushed >= Rest) {
        hand.BrushTeeth();
    }
    player.IsMovedByChild = true;
}

}  // namespace Sim
