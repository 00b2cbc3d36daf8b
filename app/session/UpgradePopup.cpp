/*
 * Runs the dialogue around a brush's firmware update, from the offer to the result. OnFrame
 * watches the connection and starts one flow at a time; OfferUpdate and ResumeUpdate lead on to
 * FollowUpdate, which asks UpdateProgress through LookAtUpdate in each frame while the app is in
 * front. The flows are coroutines that wait for answer or for a change of the brush. Show switches
 * between the pages and clears the answer, so each wait concerns the page that is shown now.
 */
#include "app/session/UpgradePopup.h"

#include <algorithm>
#include <utility>

#include "app/session/QuizController.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/KeepAwake.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Sdk.h"
#include "engine/core/Loop.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"

namespace App {

using Molarix::Mobile::UIKit::BatteryLevel;

namespace {

// What a message needs for one state. Without MoreText, Join leaves the first text as it is.
struct Look {
    const char* Picture;
    Wording Text;
    Wording MoreText = {};
    Wording CancelLabel = {};
};

Look LookOf(UpgradePopup::PopupState state) {
    using enum UpgradePopup::PopupState;
    switch (state) {
        case LOWBATTERY:
            return {"connect/charge", Key("_Text_MenuMessage_FirmwareUpdate_LowBattery_1"),
                    Key("_Text_MenuMessage_FirmwareUpdate_LowBattery_2")};
        case UPGRADEAVAILABLE:
            return {"connect/update", ForReader("_Text_MenuMessage_FirmwareUpdate_Available_1"),
                    ForReader("_Text_MenuMessage_FirmwareUpdate_Available_2"), Key("_GenericPopup_Cancel")};
        case RETRY:
            return {"connect/update", ForReader("_Text_MenuMessage_FirmwareUpdate_Retry")};
        case COMPLETE:
            return {"connect/found", ForReader("_Text_MenuMessage_FirmwareUpdate_Complete")};
        case NOBLUETOOTH:
            return {"connect/bluetooth-off", Key("_Text_MenuMessage_FirmwareUpdate_NoBluetooth")};
        case NOFIRMWARE:
            return {"connect/update", Key("_Text_MenuMessage_FirmwareUpdate_NoFirmware")};
        // FAILED ends up here. INPROGRESS and NONE don't, because Show returns before it asks for
        // a look.
        default:
            return {"connect/not-found", ForReader("_Text_MenuMessage_FirmwareUpdate_Failed_1"),
                    ForReader("_Text_MenuMessage_FirmwareUpdate_Failed_2")};
    }
}

Wording Join(const Wording& text, const Wording& more) {
    return more.IsEmpty() ? text : Wording("%1\n\n%2").With("%1", text).With("%2", more);
}

bool IsBrushThere() {
    return Sdk().GetConnectionState(1) >= ConnectionState::Ready;
}

// Adults may begin to brush while they are asked.
bool IsMomentToOffer() {
    return IsBrushThere() && !Sdk().IsInGameplay();
}

}  // namespace

void UpgradePopup::OnCreated() {
    message = &Put<GenericPopupController>(Fill());
    const bool hasQuiz = !IsAdultApp();
    const PopupPanel popup = PutPopupPanel(*this, {820, hasQuiz ? 960.0f : 800.0f});
    waiting = &popup.Ground;
    waiting->Object().Add<BackKey>();  // nobody leaves the page below
    popup.Panel.Put<Image>(At(Anchor::Top, {0, -50}, {414, 288}), GetPicture("connect/update-wait"));
    popup.Panel
        .Put<Label>(At(Anchor::Top, {0, -350}, {720, 260}),
                    Join(ForReader("_Text_MenuMessage_FirmwareUpdate_InProgress_1"),
                         ForReader("_Text_MenuMessage_FirmwareUpdate_InProgress_2")),
                    Texts::Centered)
        .FitBetween(28, 44);
    bar = &PutProgressBar(popup.Panel, At(Anchor::Top, {0, -640}, {640, 44}));
    timeLeft = &popup.Panel.Put<Label>(At(Anchor::Top, {0, -690}, {720, 60}), Wording(), Texts::Centered);
    waiting->Object().SetActive(false);

    // The adult app gets the quiz object as well, since FollowUpdate and ShowProgress use it
    // without asking; only the button that opens it is left out.
    quiz = &Put<QuizController>(Fill());
    quiz->Object().SetActive(false);
    if (!hasQuiz) return;
    PutButton(popup.Panel, At(Anchor::Bottom, {0, 60}, {640, 130}), Key("_Quiz_Open"), Palette::Sun)
        .Clicked.Add(quiz, &QuizController::ShowQuiz);
}

void UpgradePopup::OnFrame() {
    // Stored before any return, so that it stays current while a flow runs. A bootloader that
    // appeared during a flow is then no new arrival when the flow ends.
    const ConnectionState before = std::exchange(connection, Sdk().GetConnectionState(1));
    if (!flow.IsEmpty() || Sdk().IsInGameplay() || !AppStartHook::Current().IsSinglePlayer()) return;
    // Checked in each frame and not just on a change: an offer that closed without an answer comes
    // again while the brush is ready.
    if (connection == ConnectionState::Ready && Sdk().IsNewerFirmwareAvailable(1)) return flow.Start(OfferUpdate());
    // Here only the arrival in the bootloader counts, or a message would return right after it was
    // closed.
    if (connection != ConnectionState::Bootloader || before == connection) return;
    switch (Sdk().GetFirmwareUpdateState(1)) {
        case FirmwareUpdateState::Failed:
        case FirmwareUpdateState::Success:
            break;
        case FirmwareUpdateState::Ready:  // and nothing to send
            return flow.Start(ExplainMissingFirmware());
        default:
            return flow.Start(ResumeUpdate());
    }
}

// Called for leaving and coming back alike. The time between counts neither as standstill nor in
// the estimate, and FollowUpdate doesn't look at the brush meanwhile.
void UpgradePopup::OnFocus(bool hasFocus) {
    isInFront = hasFocus;
    progress.Interrupt();
}

Task<> UpgradePopup::OfferUpdate() {
    co_await GameTime(2s);
    // During the two seconds the brush may have gone or a game may have begun.
    if (!IsMomentToOffer()) co_return;
    const bool isEmpty = Sdk().GetBatteryLevel(1) == BatteryLevel::Critical;
    Show(isEmpty ? PopupState::LOWBATTERY : PopupState::UPGRADEAVAILABLE);
    // Ends without an answer, too, when the brush goes or brushing begins.
    co_await Until([this] { return answer.has_value() || !IsMomentToOffer(); });
    // With a critical battery even a confirmation starts nothing: the message only asks for
    // charging.
    if (isEmpty || answer != PopupAnswer::Confirm) {
        const bool isAnswered = answer.has_value();
        Show(PopupState::NONE);
        // A person's answer ends the connection. If the moment has merely passed, a brush in use
        // must keep it.
        if (isAnswered) Sdk().DisconnectMolarix(1);
        co_return;
    }
    // Read before the reboot, so that LookAtUpdate can tell later whether the same brush has come
    // back.
    updatedBrush = Sdk().GetSerial(1);
    Sdk().RebootToBootloader(1);
    co_await FollowUpdate();
}

Task<> UpgradePopup::ResumeUpdate() {
    Show(PopupState::RETRY);
    const auto isReady = [] { return Sdk().GetConnectionState(1) == ConnectionState::Ready; };
    // The brush may also start its firmware while the message is open; then nobody needs to
    // answer.
    co_await Until([this, isReady] { return answer.has_value() || isReady(); });
    if (isReady() && Sdk().IsNewerFirmwareAvailable(1)) co_return Show(PopupState::NONE);  // it is offered anew
    // Which brush it was isn't known here. An empty serial makes LookAtUpdate accept whichever one
    // becomes ready.
    updatedBrush.clear();
    co_await FollowUpdate();
}

Task<> UpgradePopup::ExplainMissingFirmware() {
    Show(PopupState::NOFIRMWARE);
    co_await Until([this] { return answer.has_value(); });
    Show(PopupState::NONE);
}

// Each round of the loop follows one attempt up to its result. An answer to the result ends it; a
// brush that comes back before that leads to another round, with fresh progress but the same quiz.
Task<> UpgradePopup::FollowUpdate() {
    quiz->RestartQuiz();
    do {
        progress = {};
        Show(PopupState::INPROGRESS);
        UpdateProgress::Outcome outcome = UpdateProgress::Outcome::UnderWay;
        // Holds for the wait alone: it is let go before the result is shown, which may stay open
        // for long.
        std::optional<KeepAwake> screen(std::in_place);
        while (outcome == UpdateProgress::Outcome::UnderWay) {
            co_await NextFrame();
            // Progress stands still in the background, so no verdict can fall there.
            if (!isInFront) continue;
            outcome = LookAtUpdate();
            ShowProgress();
        }
        screen.reset();
        const bool isComplete = outcome == UpdateProgress::Outcome::Complete;
        const bool hasFailed = outcome == UpdateProgress::Outcome::Failed;
        // One that is in its bootloader may still take it.
        if (!isComplete && Sdk().GetConnectionState(1) != ConnectionState::Bootloader) Sdk().DisconnectMolarix(1);
        // The quiz may go on over good news, but not over advice.
        isComplete ? quiz->ShowUpdateEnd() : quiz->Exit();
        Show(isComplete ? PopupState::COMPLETE : hasFailed ? PopupState::FAILED : PopupState::NOBLUETOOTH);
        // A brush that comes back to its bootloader while the advice is read goes on by itself. Without
        // Bluetooth it may have started its new firmware meanwhile.
        bool wasAway = false;
        // The brush must have been away before its return counts; otherwise one that failed but
        // stayed in its bootloader would start the next round at once. After a failure only the
        // bootloader counts as a return, after lost Bluetooth any connection from Ready upwards.
        co_await Until([&] {
            const ConnectionState state = Sdk().GetConnectionState(1);
            const bool isBack = wasAway && (hasFailed ? state == ConnectionState::Bootloader : IsBrushThere());
            wasAway |= !IsBrushThere();
            return answer.has_value() || (!isComplete && isBack);
        });
    } while (!answer && !Sdk().IsNewerFirmwareAvailable(1));  // which is offered anew
    Show(PopupState::NONE);
}

UpdateProgress::Outcome UpgradePopup::LookAtUpdate() {
    const ConnectionState state = Sdk().GetConnectionState(1);
    // A different brush that is ready says nothing about the one being updated, so its state must
    // not pass for success.
    const bool isOther = !updatedBrush.empty() && Sdk().GetSerial(1) != updatedBrush;
    if (state == ConnectionState::Ready && isOther) return UpdateProgress::Outcome::Failed;
    // A negative progress becomes 0, which UpdateProgress treats as nothing measured yet.
    return progress.Look({.Connection = state,
                          .Update = Sdk().GetFirmwareUpdateState(1),
                          .Share = std::max(Sdk().FirmwareUpdateProgress(1), 0.0f),
                          .IsUnderWay = Sdk().IsFirmwareUpdateInProgress(1),
                          .HasBluetooth = Sdk().IsBluetoothEnabled()},
                         Loop::Current().Now());
}

void UpgradePopup::Show(PopupState shown) {
    state = shown;
    // Whoever still needs the old answer has to read it before this call, as OfferUpdate does with
    // isAnswered.
    answer.reset();
    message->Hide();
    waiting->Object().SetActive(shown == PopupState::INPROGRESS);
    if (shown == PopupState::INPROGRESS || shown == PopupState::NONE) return;
    const Look look = LookOf(shown);
    message->Show({.Text = Join(look.Text, look.MoreText),
                   .Picture = GetPicture(look.Picture),
                   .ConfirmLabel = Key("_GenericText_OK"),
                   .CancelLabel = look.CancelLabel},
                  Receiver(this, &UpgradePopup::Take));
}

void UpgradePopup::ShowProgress() {
    const std::optional<Duration> remaining = progress.GetRemainingTime();
    // Full minutes plus one, so it never says 0: 14.5 seconds give 1, and 90 seconds give 2.
    const Wording time = remaining ? Key("_Text_MenuMessage_FirmwareUpdate_RemainingTime")
                                         .With("%#MINUTES#%", std::to_string(*remaining / 1min + 1))
                                   : Key("_Text_MenuMessage_FirmwareUpdate_StartingUpdate");
    bar->SetValue(progress.GetShare());
    timeLeft->SetText(time);
    // The quiz gets the same values, as it can be open while the update goes on.
    quiz->ShowProgress(progress.GetShare(), time);
}

}  // namespace App
