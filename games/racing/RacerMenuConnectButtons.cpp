#include "games/racing/RacerMenuConnectButtons.h"

#include "app/session/BatterySign.h"
#include "app/session/GameSessionManager.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/Sdk.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

using UIKit::ConnectionState;

bool IsBeingSought(ConnectionState state) {
    return state == ConnectionState::Scanning || state == ConnectionState::Connecting;
}

bool IsThere(ConnectionState state) {
    return state == ConnectionState::Connected || state == ConnectionState::Ready;
}

}  // namespace

void RacerMenuConnectButtons::OnCreated() {
    for (int player = 0; player < 2; ++player) {
        const float x = -120 * static_cast<float>(player);
        Button& button = PutButton(*this, At(Anchor::Right, {x, 0}, {100, 100}), Wording(), Palette::Paper);
        button.Object().Name = player == 0 ? "Brush 1" : "Brush 2";
        button.Clicked.Add(this, [player] {
            if (IsThere(Sdk().GetConnectionState(player + 1))) return Sdk().DisconnectMolarix(player + 1);
            ConnectBrush(player + 1);
        });
        buttons[player].Picture = &button.Put<Image>(Fill(18), GetPicture("icons/brush"));
        buttons[player].Picture->CatchesTouches = false;
        buttons[player].Searching = &button.Put<LoadingRing>(Fill(4));
    }
    SetMuliplayerButtons(false);
}

void RacerMenuConnectButtons::SetMuliplayerButtons(bool useMultiplayer) {
    buttons[1].Picture->Object().Parent()->SetActive(useMultiplayer);
}

bool RacerMenuConnectButtons::IsSearching() {
    return IsBeingSought(Sdk().GetConnectionState(1)) || IsBeingSought(Sdk().GetConnectionState(2));
}

void RacerMenuConnectButtons::ConnectBrush(int brushNum) {
    const bool isBusy = IsBeingSought(Sdk().GetConnectionState(3 - brushNum));
    if (isBusy || IsThere(Sdk().GetConnectionState(brushNum))) return;
    Sdk().ConnectMolarix(brushNum);
}

void RacerMenuConnectButtons::OnFrame() {
    for (int player = 0; player < 2; ++player) {
        const ConnectionState state = Sdk().GetConnectionState(player + 1);
        buttons[player].Searching->Object().SetActive(IsBeingSought(state));
        buttons[player].Picture->Sprite =
            GetPicture(IsThere(state) ? BatterySign(Sdk().GetBatteryLevel(player + 1)) : "icons/brush-missing");
    }
}

}  // namespace App
