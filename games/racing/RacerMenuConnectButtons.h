#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// A button for each player's brush: its battery, or how to find it.
class RacerMenuConnectButtons final : public Widget {
public:
    void SetMuliplayerButtons(bool useMultiplayer);
    // One brush is sought at a time.
    static bool IsSearching();  // for either brush
    static void ConnectBrush(int brushNum);

    void OnCreated() override;
    void OnFrame() override;

private:
    struct ConnectButton {
        Image* Picture = nullptr;
        Image* Number = nullptr;  // whose it is, where two play
        Widget* Searching = nullptr;
    };

    std::array<ConnectButton, 2> buttons;
};

}  // namespace App
