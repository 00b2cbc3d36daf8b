#pragma once

#include <array>
#include <string>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"
#include "sdk/facade/BrushValues.h"

namespace App {

using Molarix::Mobile::UIKit::BatteryLevel;

// A button for each player's brush: one to connect it, and once it is there one that shows its
// battery and lets it go. Below stands the name that the family gave the brush.
//
// Game worlds have another one in the middle, to play.
class MXUI_MenuButtons final : public Widget {
public:
    explicit MXUI_MenuButtons(int playerCount) : playerCount(playerCount) {}

    // Players count from 0.
    Event<int> ConnectionTapped;
    Event<> PlayTapped;

    void ShowConnection(int player, bool isConnected, bool isSeeking);
    void SetBatteryLevel(int player, BatteryLevel level);
    // Gives an unknown brush a name first, as soon as the account is there. Adults' brushes have none.
    void ShowBrushName(int player, std::string serialNumber);

    // For those who point at it.
    Box& GetButton(int player) const;

    void OnCreated() override;

private:
    struct Brush {
        Button* Connect = nullptr;
        Box* Seeking = nullptr;
        Button* Disconnect = nullptr;
        Image* Battery = nullptr;
        Label* Name = nullptr;
        TaskScope Naming;
    };

    void PutBrush(int player, const Place& connect, const Place& disconnect);
    Task<> NameBrush(int player, std::string serialNumber);

    const int playerCount;
    std::array<Brush, 2> brushes;
    Button* play = nullptr;
};

}  // namespace App
