#pragma once

#include <array>

#include "app/shell/AppState.h"
#include "engine/core/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/Look.h"

namespace App {

class SideBars;
struct BrusherProfile;

// What the players see over the race, each in their own part of the screen: the sides of the mouth,
// their coins, how far the booster is; and the time that is left.
class RaceHud final : public Component {
public:
    explicit RaceHud(int players) : players(players) {}

    Event<> QuitWanted;

    // Players count from 0.
    void PointAt(Direction side, int player) const;
    void ShowCoins(int coins, int player);
    void ShowMeter(float filled, bool isBoosting, int player) const;
    void Hide() const;

    // On the colour by which the child is known.
    static void PutNameTag(Ground ground, const Place& at, const BrusherProfile& child);

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Half {
        SideBars* Sides = nullptr;
        Label* Coins = nullptr;
        Image* Meter = nullptr;
        int ShownCoins = 0;
    };

    const int players;
    std::array<Half, 2> halves;
    Label* time = nullptr;
};

}  // namespace App
