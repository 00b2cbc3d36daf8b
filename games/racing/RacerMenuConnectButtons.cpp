/*
 * Puts up a button for each of two brushes and asks the Sdk in every frame how they are, so no
 * state of a connection is kept here. A tap lets go of a brush that is ready; otherwise it goes
 * through ConnectBrush, which also guards against seeking both at once. The buttons count from 0,
 * the brushes of the Sdk from 1, hence the additions.
 */
#include "games/racing/RacerMenuConnectButtons.h"

#include "app/session/BatterySign.h"
#include "app/session/GameSessionManager.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/Sdk.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

// Until it is ready, however many tries that takes.
bool IsBeingSought(int player) {
    return Sdk().AutoReconnectInProgress(player);
}

bool IsThere(int player) {
    return Sdk().GetConnectionState(player) == UIKit::ConnectionState::Ready;
}

}  // namespace

void RacerMenuConnectButtons::OnCreated() {
    for (int player = 0; player < 2; ++player) {
        Button& button = PutButton(*this, At(Anchor::Right, {}, {100, 100}), Wording(), Palette::Paper);
        button.Object().Name = player == 0 ? "Brush 1" : "Brush 2";
        button.Clicked.Add(this, [player] {
            if (IsThere(player + 1)) return Sdk().DisconnectMolarix(player + 1);
            ConnectBrush(player + 1);
        });
        buttons[player].Picture = &button.Put<Image>(Fill(18), GetPicture("icons/brush"));
        buttons[player].Picture->CatchesTouches = false;
        buttons[player].Searching = &button.Put<LoadingRing>(Fill(4));
        const Color colour = player == 0 ? CorporateColors::brivonRed : CorporateColors::brivonBlue;
        Image& number = button.Put<Image>(At(Anchor::Bottom, {0, -30}, {48, 48}), Shapes::Circle(), colour);
        number.Put<Label>(Fill(), std::to_string(player + 1), Texts::Heading, Palette::Paper).FitBetween(28, 38);
        buttons[player].Number = &number;
    }
    // Starts out for one player, until the owner says otherwise.
    SetMuliplayerButtons(false);
}

void RacerMenuConnectButtons::SetMuliplayerButtons(bool useMultiplayer) {
    // The parent of the picture is the button itself, to which no pointer is kept. Both buttons
    // are put at the same place, so the first moves 120 to the left to make room for the second.
    buttons[0].Picture->Object().Parent()->Get<Box>()->SetPosition({useMultiplayer ? -120.0f : 0, 0});
    buttons[1].Picture->Object().Parent()->SetActive(useMultiplayer);
    for (const ConnectButton& button : buttons) button.Number->Object().SetActive(useMultiplayer);
}

bool RacerMenuConnectButtons::IsSearching() {
    return IsBeingSought(1) || IsBeingSought(2);
}

void RacerMenuConnectButtons::ConnectBrush(int brushNum) {
    // 3 - brushNum is the other brush: 2 for 1, and 1 for 2. While that one is sought, the call
    // does nothing.
    if (!IsBeingSought(3 - brushNum) && !IsThere(brushNum)) Sdk().ConnectMolarix(brushNum);
}

void RacerMenuConnectButtons::OnFrame() {
    for (int player = 0; player < 2; ++player) {
        buttons[player].Searching->Object().SetActive(IsBeingSought(player + 1));
        // The battery is only asked for while the brush is ready.
        buttons[player].Picture->Sprite =
            GetPicture(IsThere(player + 1) ? BatterySign(Sdk().GetBatteryLevel(player + 1)) : "icons/brush-missing");
    }
}

}  // namespace App
