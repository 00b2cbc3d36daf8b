#pragma once

#include <array>
#include <functional>
#include <optional>

#include "app/session/BackgroundBrushing.h"
#include "app/session/BrushSearch.h"
#include "app/shell/GenericPopupController.h"
#include "app/shell/Sdk.h"

namespace App {

class MXUI_MenuButtons;
class UpgradePopup;

// Looks after the brushes of both players while a menu is open: seeks them, shows them, says what is
// wrong, and offers new firmware. In most editions it also starts a game when somebody switches the
// brush on; that of adults records the brushing.
//
//     canvas.Put<MXConnectUI>(Fill(), MXConnectUI::Menu{.Launch = [this] { StartGame(); }});
//
// It rests while a game is played. Players count from 0 here.
class MXConnectUI final : public Widget {
public:
    enum class PopupType {
        BLUETOOTH,
        LOWBATTERY,
        MISSINGDEVICE,
        NOCONNECTION,
        ETBOFF,
        BLUETOOTHFORBIDDEN,
        BLUETOOTHBLOCKED,
        BLUETOOTHMISSING,
        WAITING,
    };

    // What the menu does for it.
    struct Menu {
        std::function<void()> Launch;
        std::function<void()> Refresh = {};  // the season has been switched on or off
        // Whether a tap begins nothing, as where a stage is still closed. It says so by itself: nobody has to
        // switch a brush on for that.
        std::function<bool()> Refuses = [] { return false; };
    };

    explicit MXConnectUI(Menu menu) : menu(std::move(menu)) {}

    // That of the present page, if it has one.
    static MXConnectUI* Instance() { return instance.Get(); }

    MXUI_MenuButtons& GetButtons() const { return *buttons; }
    // Somebody needs player 1's brush: seeks it, and says so unless something else stands in the way. An adult gets
    // another than the own one only after asking again.
    void AskForBrush();

    // Nothing is shown while somebody plays, a page waits for the backend or popups are not allowed.
    void ShowPopup(PopupType type, int player = 0);
    bool IsPopupActive() const;
    // Whose brush has to run before a game begins, as the SDK counts; 0 for nobody's.
    int FindAwaitedMotor() const;
    bool AllowPopups = true;

    // Asks for whatever is missing, then lets the menu begin.
    void Play();

    // How long the brush itself counts a brushing; as soon as it has told what it remembers.
    void SendSessionDuration(int player);

    // How hard player 1 was found to press, from 0 to 10. It is forgotten with the brush, and when
    // its motor runs in another mode.
    std::optional<float> CalibratedPressure;

    // Adults brush without a game.
    void ToggleBackgroundBrushing() { backgroundBrushing.Toggle(); }
    bool IsBackgroundBrushing() const { return backgroundBrushing.IsUnderWay(); }
    // Of the present one, or of the last.
    float GetBackgroundSeconds() const { return backgroundBrushing.GetSeconds(); }

    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnFocus(bool hasFocus) override;
    void OnDestroyed() override;

private:
    friend class StayInMenu;

    struct Player {
        BrushSearch Search;
        bool TakesAny = false;  // who has asked last
        ConnectionState State = ConnectionState::None;
        std::optional<bool> DidMotorRun;  // unknown until it was seen once
        bool IsBatteryTold = false;
        TaskScope Duration;
        TaskScope Rest;  // after it was let go
    };

    void WatchPlayer(int index);
    void OnReady(int index);
    void ShowBrushNames();
    void WatchReadyBrush(int index);
    void WatchMotor(int index);
    void AskForMode();
    // As its button does: connects the brush, or lets it go.
    void ToggleBrush(int index);
    Task<> SeekAfterRest(int index);
    void SeekQuietly(int index);
    // For somebody who is told when there is none.
    void SeekAloud(int index, bool takesAny = true);
    // Whether there is any sense in looking for a brush; says so when Bluetooth is off.
    bool IsBluetoothUsable(bool isAsked);
    // Says what keeps it off, if that is known, or else what is given.
    void TellBluetoothIsOff(PopupType otherwise);
    // The first player whose brush is missing or rests.
    std::optional<int> FindUnready() const;
    Task<> HandOverDuration(int player);
    Task<> SwitchBluetoothOn();

    bool MayShowPopups() const;
    bool MayShow(PopupType type) const;
    // Nothing else is shown that wants an answer.
    bool IsMomentToSpeak() const;
    void PointAtButton();
    void PutSeasonSwitch();
    Task<> ExplainSeasonSwitch() const;
    void HidePopupIfSolved();
    void Answer(PopupAnswer answer);

    static inline Ref<MXConnectUI> instance;

    const Menu menu;
    int playerCount = 1;
    std::array<Player, 2> players;
    MXUI_MenuButtons* buttons = nullptr;
    UpgradePopup* update = nullptr;
    int stays = 0;           // see StayInMenu
    bool hasStayed = false;  // since the last frame: a menu that was covered hasn't seen the motors
    bool isBluetoothTold = false;
    bool isBluetoothAsked = false;  // when it was told last
    bool hasSeasonSwitch = false;
    bool hasHadBrush = false;  // since the menu was opened
    bool hasSoughtSecond = false;
    Molarix::Mobile::UIKit::MotorMode motorMode{};
    BackgroundBrushing backgroundBrushing;
    Ref<GameObject> modeQuestion;
    float batteryAge = 0;
    TaskScope switchingOn;

    GenericPopupController* popup = nullptr;
    PopupType shownPopup{};
    int popupPlayer = 0;
    Ref<GameObject> pointer;
};

}  // namespace App
