/*
 * Runs the brushes of a menu frame by frame: OnFrame reads each player's state from the SDK, lets
 * that player's BrushSearch follow it, then seeks again, greets a brush that has just become
 * ready, or watches battery and motor. What has to be told goes through ShowPopup, which refuses
 * at a wrong moment; HidePopupIfSolved closes the popup when its cause is gone, and Answer acts on
 * the reply. A game is launched by the play button, by a motor switched on, or by the popup that
 * waits for motors. OnCreated has to come first, since the rest uses the buttons and popups it
 * makes.
 */
#include "app/session/MXConnectUI.h"

#include <array>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/session/ETB_ModeSelect.h"
#include "app/session/FlightMode.h"
#include "app/session/GameSessionManager.h"
#include "app/session/MXUI_MenuButtons.h"
#include "app/session/RateAppPopup.h"
#include "app/session/RecommendationSystem.h"
#include "app/session/UpgradePopup.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Chronos.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Services.h"
#include "app/shell/SlideToggle.h"
#include "app/shell/Texts.h"
#include "app/shell/UIAnimator.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Look.h"

namespace App {

using UIKit::BleInterfaceState;
using UIKit::OfflineNotifications;

namespace {

// In seconds, since batteryAge adds up FrameSeconds(): at 60 frames a second the level is read
// about every 30 frames.
constexpr float BetweenBatteryLooks = 0.5f;
constexpr Duration LongestSwitchingOn = 4s;
// After this time SeekAfterRest lets the quiet search take up again a brush that was let go by its
// button.
constexpr Duration LongestRest = 30s;

// The SDK counts players from 1.
int Number(int index) {
    return index + 1;
}

// Adults are spoken to in their own way.
Wording HintFor(int attempt) {
    // The attempt is what ShowPopup finds in GetAttempts(): 1 and 2 have hints of their own, and
    // any other number, 3 as well as 7, gets the third. LookOf splits the pictures in the same
    // way, so both have to change together.
    if (IsAdultApp()) {
        return Key(attempt == 1   ? "_MolarixConnectionError_NotFound_1_Plover"
                   : attempt == 2 ? "_MolarixConnectionError_NotFound_2_IOS_Plover"
                                  : "_MolarixConnectionError_NotFound_3_Plover");
    }
    if (attempt == 1) {
        return Wording("%1\n%2")
            .With("%1", Key("_MolarixConnectionError_NotFound_1_A"))
            .With("%2", Key("_MolarixConnectionError_NotFound_1_B"));
    }
    return Key(attempt == 2 ? "_MolarixConnectionError_NotFound_2_IOS" : "_MolarixConnectionError_NotFound_3");
}

// Only adults' brushes come with a charger of their own.
Wording LowBattery() {
    const Wording isLow = ForReader("_BATTERYALERT");
    // The charger is mentioned only when player 1's brush is an adults' one; with another brush an
    // adult reads the general line alone.
    if (!IsAdultApp() || !Sdk().IsAdults(1)) return isLow;
    return Wording("%1\n%2").With("%1", isLow).With("%2", Key("_MolarixConnectionAlert_Battery_Plover"));
}

// Three rules hang on this group: its popups name no player, may appear where AllowPopups is off
// if somebody asked for a brush, and count as solved once Bluetooth is on. A new type about
// Bluetooth has to be added here.
bool IsAboutBluetooth(MXConnectUI::PopupType type) {
    using enum MXConnectUI::PopupType;
    return type == BLUETOOTH || type == BLUETOOTHFORBIDDEN || type == BLUETOOTHBLOCKED || type == BLUETOOTHMISSING;
}

// A popup that gives no labels gets OK to confirm and an empty label to cancel.
struct PopupLook {
    const char* Picture;
    Wording Text;
    Wording Confirm = Key("_GenericText_OK");
    Wording Cancel = {};
};

PopupLook LookOf(MXConnectUI::PopupType type, int attempt) {
    using enum MXConnectUI::PopupType;
    switch (type) {
        case BLUETOOTH:
            return {"connect/bluetooth-off", Key("_MolarixConnectionError_BluetoothPermission_Android_12"),
                    Key("_GenericText_Yes"), Key("_GenericText_No")};
        case LOWBATTERY:
            return {"connect/battery-low", LowBattery()};
        case MISSINGDEVICE:
            return {"connect/search",
                    Wording("%1\n\n%2").With("%1", ForReader("_IFHAVEMX")).With("%2", ForReader("_FINDMOREMX")),
                    ForReader("_Connect_HaveBrush"), Key("_Connect_LearnMore")};
        case NOCONNECTION:
            return {attempt == 1   ? "connect/not-found"
                    : attempt == 2 ? "connect/wake"
                                   : "connect/charge",
                    HintFor(attempt)};
        // The empty braces replace the OK label: there is nothing to confirm, as HidePopupIfSolved
        // goes on to the game by itself once the motors run.
        case ETBOFF:
            return {"connect/motor-on", Key("_MXAlert_ETB_MotorOff"), {}, Key("_GenericPopup_Cancel")};
        case BLUETOOTHFORBIDDEN:
            return {"connect/bluetooth-off", Key("_MolarixConnectionError_BluetoothForbidden")};
        case BLUETOOTHBLOCKED:
            return {"connect/bluetooth-off", Key("_MolarixConnectionError_BluetoothBlocked")};
        case BLUETOOTHMISSING:
            return {"connect/bluetooth-off", Key("_MolarixConnectionError_BluetoothMissing")};
        case WAITING:
            return {"connect/search", Key(IsAdultApp() ? "_AdultStart_NoBrush" : "_PCTYPF")};
    }
    // The switch has a case for each type, so this is reached only by a value outside the enum.
    return {"connect/search", {}};
}

}  // namespace

void MXConnectUI::OnCreated() {
    instance = this;
    playerCount = AppStartHook::Current().IsSinglePlayer() ? 1 : 2;
    buttons = &Put<MXUI_MenuButtons>(Fill(), playerCount);
    buttons->ConnectionTapped.Add(this, &MXConnectUI::ToggleBrush);
    buttons->PlayTapped.Add(this, &MXConnectUI::Play);
    UserAccount::Instance()->BrushRenamed.Add(this, &MXConnectUI::ShowBrushNames);

    Box& front = Put<Box>(Fill());
    // Popups lie on a canvas of their own, apart from the buttons, which is why PointAtButton has
    // to convert places from one to the other.
    AddCanvas(front.Object(), Cover::Hud);
    update = &front.Put<UpgradePopup>(Fill());
    popup = &front.Put<GenericPopupController>(Fill());
    PutSeasonSwitch();
}

void MXConnectUI::OnEnabled() {
    StartRoutine(ExplainSeasonSwitch());
}

void MXConnectUI::OnDestroyed() {
    // The next page may have been created before this one goes and has then entered itself;
    // clearing without a look would remove its entry.
    if (instance == this) instance = nullptr;
}

void MXConnectUI::OnFrame() {
    // During a game the kids' menus stand still, batteryAge and the remembered states included.
    // That of adults goes on, since the recording below needs its frames.
    if (Sdk().IsInGameplay() && !IsAdultApp()) return;
    batteryAge += FrameSeconds();
    for (int index = 0; index < playerCount; ++index) WatchPlayer(index);
    // Cleared only after the loop, so that WatchMotor sees the same value for both players. The
    // battery clock is set back here and not in WatchReadyBrush for the same reason: player 1
    // would otherwise use up player 2's look.
    hasStayed = false;
    if (batteryAge >= BetweenBatteryLooks) batteryAge = 0;
    if (IsAdultApp()) {
        backgroundBrushing.Watch(FrameSeconds());
        AskForMode();
    }
    // Comes last, so that it judges the popup by the states read in this frame.
    HidePopupIfSolved();
}

void MXConnectUI::WatchPlayer(int index) {
    Player& player = players[static_cast<std::size_t>(index)];
    const int number = Number(index);
    const ConnectionState state = Sdk().GetConnectionState(number);
    // With Bluetooth on, the next time it goes off is news again and may be told once more.
    if (Sdk().IsBluetoothEnabled()) isBluetoothTold = Sdk().BlePermissionDenied = false;
    // The state before is needed below: only a brush that was ready can have been lost now, and
    // OnReady has to run once for a connection, not in every frame.
    const ConnectionState before = std::exchange(player.State, state);
    if (before >= ConnectionState::Ready && Sdk().HasLostBrush(number)) player.Search.Forget();
    const bool isUpdating = Sdk().IsFirmwareUpdateInProgress(number);
    const BrushSearch::News news = player.Search.Follow(state, isUpdating || Sdk().AutoReconnectInProgress(number));
    // With Bluetooth off the check puts up its own popup and fails, so nobody is sent looking for
    // a brush that couldn't answer anyway.
    if (news != BrushSearch::News::Nothing && IsBluetoothUsable(true)) {
        ShowPopup(news == BrushSearch::News::NotFound ? PopupType::NOCONNECTION : PopupType::MISSINGDEVICE, index);
    }
    if (state == ConnectionState::Ready) {
        if (before != state) OnReady(index);
        WatchReadyBrush(index);
    } else if (index == 0) {
        CalibratedPressure.reset();
    }
    // A brush that is being updated may count as disconnected for a while, but it isn't one to be
    // sought.
    if (state <= ConnectionState::Disconnected && !isUpdating) SeekQuietly(index);
    buttons->ShowConnection(index, state == ConnectionState::Ready, player.Search.IsByHand());
}

void MXConnectUI::OnReady(int index) {
    Player& player = players[static_cast<std::size_t>(index)];
    const int number = Number(index);
    player.IsBatteryTold = false;
    // Ends the wait of SeekAfterRest if the brush has come back within it.
    player.Rest.Clear();
    hasHadBrush = true;
    // Makes the battery due at once: WatchReadyBrush follows in the same frame and would otherwise
    // leave the sign as it was for up to half a second.
    batteryAge = BetweenBatteryLooks;
    buttons->ShowBrushName(index, Sdk().GetSerial(number));
    SendSessionDuration(index);
    // The account remembers the brush of player 1 alone; the second one needs no more than its
    // name, battery and duration.
    if (index != 0) return;
    // Two can't begin without the other brush, and not everybody finds its button.
    const bool isAlone = playerCount == 2 && Sdk().GetConnectionState(2) != ConnectionState::Ready;
    // The exchange stands last, so the one search is used up only when the second brush is really
    // missing. Later returns of the first brush don't start it again.
    if (isAlone && !std::exchange(hasSoughtSecond, true)) SeekAloud(1);

    UserAccount& account = *UserAccount::Instance();
    account.lastMolarixDevice = Sdk().GetSerial(number);
    account.lastMolarixFirmware = Sdk().GetFirmwareRevision(number);
    account.lastMolarixAddress = Sdk().GetAddress();
    BrushInFlightMode() = false;
    account.RefreshSoon();
    if (!IsAdultApp()) return;
    if (!account.HasR8Brush() && account.IsLastBrushR8()) account.SetHasR8Brush();
    // Whatever adults brush counts, and without a motor nothing says when that begins.
    Sdk().KeepPieces();
    Sdk().NoteUnaskedBrushing(Sdk().IsElectric(1) ? nullptr : Chronos::GetPlayTime);
}

// Whoever has never chosen is asked once, before or after the brushing.
void MXConnectUI::AskForMode() {
    constexpr const char* asked = "FirstRunBrushmodeInstantiated";
    // New firmware comes first: as long as there is some for this brush, the question waits.
    const bool isSettled = players[0].State == ConnectionState::Ready && !Sdk().IsNewerFirmwareAvailable(1);
    if (!isSettled || !Sdk().IsElectric(1) || !IsMomentToSpeak()) return;
    Settings& settings = Services::Current().Settings;
    if (settings.Has(asked)) return;
    // Written when the question appears, not when it is answered, so closing it without a choice
    // counts as asked.
    settings.Set(asked, 1);
    modeQuestion = ETB_ModeSelect::ShowFirstRun(*this);
}

void MXConnectUI::ShowBrushNames() {
    for (int index = 0; index < playerCount; ++index) {
        const bool isReady = players[static_cast<std::size_t>(index)].State == ConnectionState::Ready;
        if (isReady) buttons->ShowBrushName(index, Sdk().GetSerial(Number(index)));
    }
}

void MXConnectUI::WatchReadyBrush(int index) {
    Player& player = players[static_cast<std::size_t>(index)];
    const int number = Number(index);
    if (batteryAge >= BetweenBatteryLooks) {
        const BatteryLevel level = Sdk().GetBatteryLevel(number);
        buttons->SetBatteryLevel(index, level);
        const bool isLow = level == BatteryLevel::Critical || level == BatteryLevel::Low;
        // The order matters: IsMomentToSpeak comes before the exchange, so a low battery noticed
        // behind another popup isn't marked as told and is tried again at the next look. OnReady
        // takes the mark away, which allows one message for each connection.
        if (isLow && IsMomentToSpeak() && !std::exchange(player.IsBatteryTold, true)) {
            ShowPopup(PopupType::LOWBATTERY, index);
        }
    }
    if (!Sdk().IsElectric(number)) return;
    // The exchange stores the present mode and hands back the one before, so the block runs only
    // on a change. motorMode is a single field, hence player 1 alone.
    if (index == 0 && std::exchange(motorMode, Sdk().GetMotorMode(number)) != Sdk().GetMotorMode(number)) {
        CalibratedPressure.reset();
        // Adults' brushes shine when something is wrong.
        if (IsAdultApp()) {
            Sdk().SetOfflineNotifications(OfflineNotifications::EnableOverActivity |
                                              OfflineNotifications::EnableLedNotification |
                                              OfflineNotifications::DisableVibrationNotification,
                                          number);
        }
    }
    WatchMotor(index);
}

// In the kids' app a game is chosen first; in the game worlds it begins by switching the brush on.
void MXConnectUI::WatchMotor(int index) {
    Player& player = players[static_cast<std::size_t>(index)];
    const bool isRunning = Sdk().IsMotorRunning(Number(index));
    // Leaves before the motor is remembered: if DidMotorRun was false it stays so, and a motor
    // still running when the popup is closed counts as switched on then.
    if (isRunning && update->IsComplete()) return;  // it counts once the good news are read
    // Remembered before it is asked whether a start is wanted. A motor switched on while the menu
    // is covered is thereby old news later, and doesn't start a game when the cover goes.
    const std::optional<bool> before = std::exchange(player.DidMotorRun, isRunning);
    const AppType app = AppStartHook::Current().GetCurrentApp();
    const bool startsGames = app != AppType::MOLARIXAPP && app != AppType::ADULTAPP;
    const bool isWanted = startsGames && !update->IsVisible() && stays == 0 && !hasStayed;
    // An unknown value differs from false too, so a brush first seen with its motor running starts
    // nothing.
    if (!isRunning || before != false || !isWanted) return;
    // With two players the last motor starts the game: when the first begins to run, FindUnready
    // still names the other; when that one follows, it names nobody.
    if (FindUnready() || Sdk().IsInGameplay()) return;
    // Whoever brushes doesn't wait for answers, and nothing may cover the game.
    popup->Hide();
    GlobalUIController::ForceHideAlertPopup();
    GlobalUIController::ForceHideAgeRequest();
    RateAppPopup::Hide();
    if (RecommendationSystem::IsOpen()) RecommendationSystem::Instance()->Exit();
    menu.Launch();
}

// Asks the SDK itself rather than the remembered states. A brush without a motor is ready as soon
// as it is connected; one with a motor has to run as well.
std::optional<int> MXConnectUI::FindUnready() const {
    for (int index = 0; index < playerCount; ++index) {
        const int number = Number(index);
        const bool isReady = Sdk().GetConnectionState(number) == ConnectionState::Ready;
        if (!isReady || (Sdk().IsElectric(number) && !Sdk().IsMotorRunning(number))) return index;
    }
    return std::nullopt;
}

void MXConnectUI::Play() {
    if (menu.Refuses()) return;
    const std::optional<int> unready = FindUnready();
    // Only two players are held up until both brushes are ready; a single one gets into the game
    // from here even without a brush. The launch is then left to HidePopupIfSolved.
    if (playerCount == 2 && unready) return ShowPopup(PopupType::ETBOFF, *unready);
    menu.Launch();
}

// Two players get a brush each once somebody has asked for it.
void MXConnectUI::SeekQuietly(int index) {
    Player& player = players[static_cast<std::size_t>(index)];
    BrushSearch& search = player.Search;
    const int number = Number(index);
    const bool isWanted = playerCount == 1 || search.GetAttempts() > 0 || Sdk().HasLostBrush(number);
    // The Bluetooth check stands last because it may put up a popup, which should happen only when
    // a search would really begin. isBluetoothTold keeps that from being repeated in each frame.
    if (!isWanted || isBluetoothTold || search.IsSeeking() || search.IsAtRest() || !IsBluetoothUsable(false)) return;
    search.BeginQuietly();
    // Who asked for one and reads that it is missing may switch another on.
    const bool isAwaited = player.TakesAny && search.GetAttempts() > 0 && popup->IsShown() && popupPlayer == index;
    isAwaited ? Sdk().ConnectMolarix(number) : Sdk().SeekMolarix(number);
}

void MXConnectUI::SeekAloud(int index, bool takesAny) {
    if (Sdk().IsFirmwareUpdateInProgress(Number(index))) return;
    if (playerCount == 2 && players[static_cast<std::size_t>(1 - index)].Search.IsByHand()) return;  // one by one
    Player& player = players[static_cast<std::size_t>(index)];
    // Bluetooth is checked before the search begins, so that an attempt that can't succeed isn't
    // counted as one. BeginByHand may still decline, and then the SDK isn't called.
    if (!IsBluetoothUsable(true) || !player.Search.BeginByHand()) return;
    player.TakesAny = takesAny;
    takesAny ? Sdk().ConnectMolarix(Number(index)) : Sdk().SeekMolarix(Number(index));
}

void MXConnectUI::ToggleBrush(int index) {
    GlobalSoundManager::PlayButtonSound(true);
    if (players[static_cast<std::size_t>(index)].State != ConnectionState::Ready) return SeekAloud(index);
    if (backgroundBrushing.IsUnderWay()) backgroundBrushing.Toggle();  // which would fetch its brush again
    Sdk().DisconnectMolarix(Number(index));
    if (IsAdultApp()) return;
    TaskScope& rest = players[static_cast<std::size_t>(index)].Rest;
    // Letting the brush go once more starts the thirty seconds anew, instead of leaving two waits
    // running.
    rest.Clear();
    rest.Start(SeekAfterRest(index));
}

// A child that has only touched the battery still expects to play by switching the brush on.
Task<> MXConnectUI::SeekAfterRest(int index) {
    co_await GameTime(LongestRest);
    Player& player = players[static_cast<std::size_t>(index)];
    // The search may have moved on during the wait, and only one still at rest may be reset.
    if (player.Search.IsAtRest()) player.Search.Forget();
}

void MXConnectUI::AskForBrush() {
    // A partner's may run nearby.
    const bool takesAny = !IsAdultApp() || players[0].Search.IsMissed();
    if (players[0].State != ConnectionState::Ready) {
        // False rather than unknown, since WatchMotor ignores a motor whose earlier state is
        // unknown.
        players[0].DidMotorRun = false;  // whoever presses its button now begins by that
        SeekAloud(0, takesAny);
    }
    // SeekAloud may just have put up a popup about Bluetooth, which tells more and mustn't be
    // replaced.
    if (!IsPopupActive()) ShowPopup(PopupType::WAITING);
}

// One that goes off while a brush is there comes back by itself, or is missed by whoever asks.
bool MXConnectUI::IsBluetoothUsable(bool isAsked) {
    const BleInterfaceState state = Sdk().GetBleInterfaceState();
    const bool isOff = state == BleInterfaceState::Off || state == BleInterfaceState::Deinitialised;
    // An asked search tells it each time. An unasked one does so only if it wasn't told yet and no
    // brush has been ready since the menu was opened.
    if (isOff && (isAsked || (!isBluetoothTold && !hasHadBrush))) {
        // Has to be set before the popup is shown, since MayShow reads it there.
        isBluetoothAsked = isAsked;
        TellBluetoothIsOff(PopupType::BLUETOOTH);
    }
    return IsUsable(state);
}

void MXConnectUI::TellBluetoothIsOff(PopupType otherwise) {
    // What can't be changed goes first: no Bluetooth at all, then a refused permission, then the
    // caller's own guess, which is BLUETOOTH for a search and BLUETOOTHBLOCKED after switching on
    // has failed.
    ShowPopup(!Sdk().HasBluetooth()       ? PopupType::BLUETOOTHMISSING
              : Sdk().BlePermissionDenied ? PopupType::BLUETOOTHFORBIDDEN
                                          : otherwise);
}

void MXConnectUI::SendSessionDuration(int index) {
    TaskScope& duration = players[static_cast<std::size_t>(index)].Duration;
    // A wait from an earlier call is dropped, so only the latest one hands over a duration.
    duration.Clear();
    duration.Start(HandOverDuration(Number(index)));
}

Task<> MXConnectUI::HandOverDuration(int number) {
    co_await NextFrame();
    co_await Until([number] { return !Sdk().IsOfflineDataAvailable(number); });
    // The play time is read after the wait, so a change made meanwhile is still taken in.
    Sdk().SetTargetSessionDuration(Chronos::GetPlayTime(), number);
}

// Whoever comes back to the app finds a brush as at the start.
void MXConnectUI::OnFocus(bool hasFocus) {
    if (hasFocus && Sdk().GetConnectionState(1) != ConnectionState::Ready) players[0].Search.Forget();
}

Task<> MXConnectUI::SwitchBluetoothOn() {
    Sdk().EnableBluetooth();
    co_await Delay(LongestSwitchingOn);
    // Another popup open by now is left alone, and the failure goes untold.
    if (!Sdk().IsBluetoothEnabled() && !IsPopupActive()) TellBluetoothIsOff(PopupType::BLUETOOTHBLOCKED);
}

void MXConnectUI::ShowPopup(PopupType type, int index) {
    if (Sdk().IsInGameplay() || !MayShow(type) || update->IsVisible()) return;
    // Marked only after the checks above: a message that was refused hasn't been told and may come
    // later.
    if (IsAboutBluetooth(type)) isBluetoothTold = true;
    const PopupLook look = LookOf(type, players[static_cast<std::size_t>(index)].Search.GetAttempts());
    // Bluetooth concerns the whole device, so with two players these popups carry no player's
    // number either.
    const bool isForBoth = playerCount == 1 || IsAboutBluetooth(type);
    shownPopup = type;
    popupPlayer = index;
    popup->Show(
        {.Text = look.Text,
         .Header = isForBoth ? Wording() : Key("_Connect_Player").With("%#PLAYER#%", std::to_string(Number(index))),
         .Picture = GetPicture(look.Picture),
         .ConfirmLabel = look.Confirm,
         .CancelLabel = look.Cancel},
        Receiver(this, &MXConnectUI::Answer));
    if (type == PopupType::NOCONNECTION && AppStartHook::Current().IsMXKidsApp()) PointAtButton();
}

// Over the popup's shade.
void MXConnectUI::PointAtButton() {
    // The hint can be shown anew while an arrow is still there, and there should be one only.
    if (pointer) pointer->Destroy();
    const Box& button = buttons->GetButton(0);
    const Box& front = popup->GetBox();
    // Y grows upwards. A button 120 high gives 60 + 100, so the arrow's middle lies 160 below that
    // of the button.
    const Vector2 below = button.Area().Center() - Vector2(0, button.Area().Size.Y / 2 + 100);
    const Vector2 place = front.FromScreen(button.ToScreen(below));
    // The place is measured from the centre of the popup's box, as the anchor is the centre; hence
    // the subtraction.
    Box& spot = popup->Put<Box>(At(Anchor::Center, place - front.Area().Center(), {170, 170}));
    Image& arrow = spot.Put<Image>(Fill(), GetPicture("icons/pointer"));
    arrow.CatchesTouches = false;
    UIAnimator::Bounce(arrow.GetBox(), {0, 1}, 1, 40);
    pointer = spot.Object();
}

bool MXConnectUI::MayShowPopups() const {
    return AllowPopups && !LoadingOverlay::IsShown();
}

// Whoever taps the button hears on every page why no brush can come.
bool MXConnectUI::MayShow(PopupType type) const {
    return MayShowPopups() || (isBluetoothAsked && IsAboutBluetooth(type) && !LoadingOverlay::IsShown());
}

bool MXConnectUI::IsMomentToSpeak() const {
    return !Sdk().IsInGameplay() && MayShowPopups() && !IsPopupActive() && !GlobalUIController::IsAlertShown();
}

bool MXConnectUI::IsPopupActive() const {
    // The question about the mode counts as well, though it isn't shown by ShowPopup, so that
    // nothing else speaks up over it.
    return popup->IsShown() || update->IsVisible() || modeQuestion;
}

int MXConnectUI::FindAwaitedMotor() const {
    return popup->IsShown() && shownPopup == PopupType::ETBOFF ? Number(popupPlayer) : 0;
}

void MXConnectUI::HidePopupIfSolved() {
    if (!popup->IsShown()) {
        // The popup can be closed in several ways; clearing the arrow here covers them all.
        if (pointer) pointer->Destroy();
        return;
    }
    // A popup that was allowed when it opened goes as soon as it no longer would be, as when the
    // loading overlay appears.
    if (!MayShow(shownPopup) || update->IsVisible()) return popup->Hide();
    if (shownPopup == PopupType::ETBOFF) {
        if (const std::optional<int> unready = FindUnready()) {
            // Once the first brush runs, the popup moves on to the other player. The comparison
            // keeps it from being rebuilt in each frame.
            if (unready != popupPlayer) ShowPopup(PopupType::ETBOFF, *unready);
            return;
        }
        popup->Hide();
        return menu.Launch();
    }
    const ConnectionState state = players[static_cast<std::size_t>(popupPlayer)].State;
    const BatteryLevel level = Sdk().GetBatteryLevel(Number(popupPlayer));
    // What is about a missing brush is solved by a ready one, a low battery only by a level above
    // Low.
    const bool isSolved = IsAboutBluetooth(shownPopup)          ? Sdk().IsBluetoothEnabled()
                          : shownPopup == PopupType::LOWBATTERY ? level > BatteryLevel::Low
                                                                : state >= ConnectionState::Ready;
    if (isSolved) popup->Hide();
}

void MXConnectUI::Answer(PopupAnswer answer) {
    if (shownPopup == PopupType::BLUETOOTH && answer == PopupAnswer::Confirm) {
        // Lets player 1's search start afresh once Bluetooth is on, whatever came of the earlier
        // attempts.
        players[0].Search.Forget();
        switchingOn.Clear();
        switchingOn.Start(SwitchBluetoothOn());
    }
    // Perhaps it has been allowed meanwhile; if not, that is said anew.
    if (shownPopup == PopupType::BLUETOOTHFORBIDDEN) {
        Sdk().BlePermissionDenied = false;
        Sdk().EnableBluetooth();
    }
    if (shownPopup == PopupType::MISSINGDEVICE && answer == PopupAnswer::Cancel) {
        Services::Current().Phone.OpenLink(Text("_LinkToMolarixWebsite"));
    }
}

// In winter the game worlds can dress up.
void MXConnectUI::PutSeasonSwitch() {
    AppStartHook& app = AppStartHook::Current();
    const AppType world = app.GetCurrentApp();
    const bool canDressUp =
        world == AppType::GLIMMORA || world == AppType::MAGIC || world == AppType::SKY || world == AppType::DANCE;
    if (!canDressUp || !app.IsChristmasAvailable()) return;
    // Between the way back and the brushes; on a page that stands, beside the button that begins.
    const Place free = world == AppType::DANCE ? At(Anchor::TopLeft, {200, -50}, {300, 100})
                                               : At(Anchor::Center, {-275, -530}, {300, 100});
    Box& place = Put<Box>(free);
    place.Put<Image>(At(Anchor::Left, {0, 0}, {90, 90}), GetPicture("icons/gift"));
    PutSlideToggle(place, At(Anchor::Right, {0, 0}, {190, 92}), app.IsChristmasActive())
        .Changed.Add(this, [this](bool isOn) {
            AppStartHook::Current().UpdateChristmasActiveState(isOn);
            if (menu.Refresh) menu.Refresh();
        });
    // Tells ExplainSeasonSwitch that there is something to explain; it stays false on pages that
    // return above.
    hasSeasonSwitch = true;
}

// Once, and only when it can be seen: the first page may open behind its explanation.
Task<> MXConnectUI::ExplainSeasonSwitch() const {
    constexpr const char* seen = "SeenChristmasPopup";
    Settings& settings = Services::Current().Settings;
    if (!hasSeasonSwitch || settings.Has(seen)) co_return;
    co_await GameTime(1s);
    // Written after the wait, so a page that is left within the first second, ending the routine,
    // keeps the explanation for another time.
    settings.Set(seen, 1);
    GlobalUIController::ShowTextAlert(Text("_ChristmasPopup_SeasonGreeting") + "\n\n" +
                                      Text("_ChristmasPopup_ContentText"));
}

}  // namespace App
