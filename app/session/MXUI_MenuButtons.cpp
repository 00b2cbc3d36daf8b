/*
 * Puts up the round buttons of a menu: for each player one that connects a brush and one that
 * shows the connected brush with battery and name, and in the game worlds a play button. Only one
 * of a player's two is active at a time; ShowConnection switches between them, and both raise
 * ConnectionTapped, so the listener has to know which was meant. The play button appears once all
 * players have a brush. Names come from the account, which may have to be waited for.
 */
#include "app/session/MXUI_MenuButtons.h"

#include <algorithm>
#include <ranges>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/session/BatterySign.h"
#include "app/session/ScanningAnimation.h"
#include "app/shell/AppStartHook.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"

namespace App {

namespace {

// As the family calls it.
std::string NameOf(const std::string& serialNumber) {
    // An unknown brush and one without a name both give an empty text, which NameBrush takes as
    // not yet named.
    const molarixData* brush = UserAccount::Instance()->FindMolarix(serialNumber);
    return brush != nullptr ? brush->name : "";
}

}  // namespace

// Where the buttons stand depends on the page that they lie on.
void MXUI_MenuButtons::OnCreated() {
    const AppType app = AppStartHook::Current().GetCurrentApp();
    const auto corner = [](Vector2 position, float side) { return At(Anchor::TopRight, position, {side, side}); };
    if (app == AppType::MOLARIXAPP || app == AppType::ADULTAPP) {
        const Place place = corner({-30, -30}, 120);
        for (int player = 0; player < playerCount; ++player) {
            Place own = place;
            // The second player's button stands 150 further left, at -180, which leaves 30 between
            // two buttons 120 wide.
            own.Position.X -= 150.0f * static_cast<float>(player);
            PutBrush(player, own, own);
        }
        // No play button is made here, so play stays null and ShowConnection stops before it.
        return;
    }
    const bool isWide = app == AppType::DANCE;
    const Place middle = isWide ? At(Anchor::Top, {0, -55}, {220, 220}) : At(Anchor::Center, {0, -530}, {220, 220});
    if (playerCount == 1) {
        // A single player's connected brush moves to the corner, which frees the middle for the
        // play button. Two brushes stand at either side of it instead and keep their places.
        PutBrush(0, middle, corner({-30, -30}, 150));
    } else {
        for (int player = 0; player < playerCount; ++player) {
            Place own = middle;
            own.Position.X = player == 0 ? -350 : 350;
            own.Size = {180, 180};
            PutBrush(player, own, own);
        }
    }
    play = &PutIconButton(*this, middle, GetPicture("icons/play"), Palette::Leaf);
    play->Clicked.Add(this, [this] { PlayTapped.Raise(); });
    play->Object().SetActive(false);
}

void MXUI_MenuButtons::PutBrush(int player, const Place& connect, const Place& disconnect) {
    Brush& brush = brushes[static_cast<std::size_t>(player)];
    brush.Connect = &PutIconButton(*this, connect, GetPicture("icons/brush"), Palette::Sun);
    brush.Connect->Object().Name = "ConnectButton_" + std::to_string(player);
    const float side = connect.Size.X;
    // Sized by the button: at 220 the strip is 154 by 35.2 and is set off by 57.2 below the bottom
    // anchor.
    brush.Seeking =
        &brush.Connect->GetBox().Put<Box>(At(Anchor::Bottom, {0, -side * 0.26f}, {side * 0.7f, side * 0.16f}));
    brush.Seeking->Object().Add<ScanningAnimation>();
    brush.Disconnect = &PutIconButton(*this, disconnect, Sprite(), Palette::Paper);
    brush.Disconnect->Object().Name = "DisConnButton_" + std::to_string(player);
    // Found by its position among the children that PutIconButton makes, so a change in their
    // order there has to be followed here. The picture itself is set by SetBatteryLevel.
    brush.Battery = brush.Disconnect->Object().Child(2).Get<Image>();
    brush.Battery->Tint = Colors::White;  // the pictures have colours of their own
    for (Button* button : {brush.Connect, brush.Disconnect}) {
        button->Clicked.Add(this, [this, player] { ConnectionTapped.Raise(player); });
    }
    brush.Name =
        &brush.Disconnect->Put<Label>(At(Anchor::Bottom, {0, -54}, {side + 28, 52}), Wording(),
                                      TextStyle{.Size = 40, .IsBold = true, .Alignment = TextAlignment::Center});
    brush.Name->FitBetween(28, 40);
    brush.Name->Shorten();
    brush.Name->Outline = 5;  // some games have a dark sky
    brush.Name->OutlineColor = Palette::Paper;
    ShowConnection(player, false, false);
}

void MXUI_MenuButtons::ShowConnection(int player, bool isConnected, bool isSeeking) {
    const Brush& brush = brushes[static_cast<std::size_t>(player)];
    brush.Connect->Object().SetActive(!isConnected);
    brush.Disconnect->Object().SetActive(isConnected);
    brush.Seeking->Object().SetActive(isSeeking);
    if (play == nullptr) return;
    const auto isThere = [](const Brush& each) { return each.Disconnect->Object().IsActiveItself(); };
    // Only the first playerCount entries have buttons; looking further would follow null pointers.
    play->Object().SetActive(std::ranges::all_of(brushes | std::views::take(playerCount), isThere));
}

void MXUI_MenuButtons::SetBatteryLevel(int player, BatteryLevel level) {
    brushes[static_cast<std::size_t>(player)].Battery->Sprite = GetPicture(BatterySign(level));
}

void MXUI_MenuButtons::ShowBrushName(int player, std::string serialNumber) {
    TaskScope& naming = brushes[static_cast<std::size_t>(player)].Naming;
    // Stops the naming of an earlier brush, which could otherwise end late and write its name over
    // this one's.
    naming.Clear();
    if (IsAdultApp()) return;  // their backend keeps no brushes
    naming.Start(NameBrush(player, std::move(serialNumber)));
}

// The serial number is taken by value because it has to outlive the caller: the coroutine keeps
// its own copy, to which the wait below refers.
Task<> MXUI_MenuButtons::NameBrush(int player, std::string serialNumber) {
    UserAccount& account = *UserAccount::Instance();
    Label& label = *brushes[static_cast<std::size_t>(player)].Name;
    // Shows at once what is already known, and is put right below when the account has arrived.
    label.SetText(NameOf(serialNumber));
    co_await Until([&account] { return !account.IsWaitingForAccountInfo(); });
    if (account.IsUserLoggedIn() && NameOf(serialNumber).empty()) {
        account.WelcomeMolarix(serialNumber);
        // May last as long as no name comes; clearing Naming ends it.
        co_await Until([&serialNumber] { return !NameOf(serialNumber).empty(); });
    }
    label.SetText(NameOf(serialNumber));
}

Box& MXUI_MenuButtons::GetButton(int player) const {
    const Brush& brush = brushes[static_cast<std::size_t>(player)];
    // Gives the button that is seen at the moment, so its place has to be asked for anew after a
    // change of connection.
    return (brush.Connect->Object().IsActiveItself() ? brush.Connect : brush.Disconnect)->GetBox();
}

}  // namespace App
