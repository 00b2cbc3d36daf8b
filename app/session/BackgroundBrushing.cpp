#include "app/session/BackgroundBrushing.h"

#include <string>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/session/GameSessionManager.h"
#include "app/shell/GlobalUIController.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;

namespace {

constexpr float LongestPause = 15;  // seconds without a link, or before the brush is switched on
constexpr float LongestRest = 60;   // seconds that a brush without a motor touches no side
constexpr Duration LongestAbsence = std::chrono::minutes(5);

void SayThatBrushIsOff() {
    GlobalUIController::ShowPopup(
        {.Text = Key("_AdultStart_NotSwitchedOn"), .IsSolved = [] { return Sdk().IsMotorRunning(1); }});
}

void SayThatNoBrushIsConnected() {
    GlobalUIController::ShowPopup({.Text = Key("_AdultStart_NoBrush"),
                                   .IsSolved = [] { return Sdk().GetConnectionState(1) == ConnectionState::Ready; }});
}

std::string WhoBrushes() {
    return UserAccount::Instance()->GetUserId();
}

}  // namespace

void BackgroundBrushing::Toggle() {
    if (!recording) return Begin();
    recording.reset();
    isUnwanted = true;
}

void BackgroundBrushing::Begin() {
    recording.emplace();  // what is said next is of this session
    GameSessionManager::PrepareOnlineSessionBrushSdk(WhoBrushes(), "Background Brush", 1);
    brushed = 0;
}

void BackgroundBrushing::Watch(float seconds) {
    const bool isReady = Sdk().GetConnectionState(1) == ConnectionState::Ready;
    const bool isElectric = Sdk().IsElectric(1);
    const bool isRunning = isElectric && Sdk().IsMotorRunning(1);
    if (!isRunning) isUnwanted = false;
    if (isRunning && !recording && !isUnwanted && !Sdk().IsFirmwareUpdateInProgress(1)) Begin();
    if (recording && recording->Absence.WasLongerThan(LongestAbsence)) {
        // Who opens the app next morning, perhaps with the brush already running, brushes anew.
        recording.reset();
    } else if (recording) {
        Follow(isReady, isReady && (isRunning || !isElectric), seconds);
        if (recording && isReady && !isElectric) EndIfForgotten(seconds);
    } else if (isReady && !isRunning) {
        FetchWhatTheBrushRemembers();
    }
}

// It ends with the motor, or when that does not run for a while.
void BackgroundBrushing::Follow(bool isReady, bool isBrushing, float seconds) {
    if (isBrushing) {
        brushed += seconds;
        recording->Pause = 0;
        return;
    }
    recording->Pause += seconds;
    const bool isGivenUp = recording->Pause >= LongestPause;
    if (isGivenUp && brushed <= 0) {
        isReady ? SayThatBrushIsOff() : SayThatNoBrushIsConnected();
    }
    if (isGivenUp || (isReady && brushed > 0)) recording.reset();
}

// No motor says when it is over. The rest is no part of it.
void BackgroundBrushing::EndIfForgotten(float seconds) {
    const bool isAtWork = Sdk().GetDirection(1) != Molarix::Mobile::UIKit::BrushingDirection::None;
    recording->Rest = isAtWork ? 0 : recording->Rest + seconds;
    if (recording->Rest < LongestRest) return;
    brushed -= recording->Rest;
    recording.reset();
}

void BackgroundBrushing::FetchWhatTheBrushRemembers() {
    if (!Sdk().IsOfflineDataAvailable(1) || Sdk().IsFirmwareUpdateInProgress(1)) return;
    Sdk().SetUserInfo(WhoBrushes(), WhoBrushes(), 1);
    Sdk().RetrieveOfflineData(1);
}

}  // namespace App
