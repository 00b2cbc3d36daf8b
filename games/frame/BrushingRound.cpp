/*
 * Drives a round from frame to frame: the clock is stepped, FollowClock compares its phase with
 * the one last followed, and each change sets off what belongs to it, such as BeginPlay,
 * BeginFinale or End. While play lasts, each player's brush is read once per frame and feeds the
 * lost-brush watch, the side times and the game's Play. A child who leaves after enough play goes
 * through the same ending by EndPlay; an earlier exit goes through Abandon, which sets followed by
 * hand so that nothing is booked. Closing the app books at once, without a result page.
 */
#include "games/frame/BrushingRound.h"

#include <algorithm>
#include <utility>

#include "app/session/AlertLine.h"
#include "app/session/FullPhone.h"
#include "app/session/LocalNotificationController.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/RecommendationSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Watched.h"
#include "engine/ui/BackKey.h"
#include "games/frame/ChildSync.h"
#include "games/frame/RoundHud.h"

namespace App {

using Phase = RoundClock::Phase;
using VoiceType = GlobalSoundManager::VoiceType;

// A game that overrides this calls it before Use, which shows playTime; until then that is 0.
void BrushingRound::OnStart() {
    playTime = static_cast<float>(Chronos::GetPlayTime());
    sidesTime = Chronos::GetSidesTime();
    relativityMultiplier = Chronos::GetRelativityMultiplier();
    clock = RoundClock({.Countdown = rules.Countdown,
                        .ElectricCountdown = rules.ElectricCountdown,
                        .Play = playTime,
                        .Finale = rules.Finale,
                        .HasOpenEnd = rules.HasOpenEnd});
    hold.emplace();
    screen.emplace();
    MiniGameNuboTokenManagement::Instance()->VerifyDateAndCoinsCollected();
}

void BrushingRound::Use(RoundHud& shown) {
    hud = &shown;
    hud->ShowTime(playTime);
    hud->QuitWanted.Add(this, &BrushingRound::Quit);
    hud->RestartWanted.Add(this, &BrushingRound::Restart);
    hud->Object().Add<BackKey>().Pressed.Add(this, &BrushingRound::Quit);
}

// FollowClock runs twice: first so that BeginPlay comes before the first Play, then again because
// Play may have called EndPlay. In that case the loop stops too, and a second player gets no Play
// in that frame.
void BrushingRound::OnFrame() {
    const float seconds = FrameSeconds();
    if (clock.GetPhase() == Phase::Waiting && !GameLoaderSplash::IsShown() && IsReady()) Begin();
    if (!IsPaused) {
        if (const std::optional<int> number = clock.Step(seconds)) Count(*number);
        FollowClock();
        for (int player = 1; player <= rules.Players && IsPlaying(); ++player) {
            const auto index = static_cast<std::size_t>(player - 1);
            const Brushing brushing = Look(player);
            if (lostBrushes[index].Step(brushing.IsAway, seconds)) TellLostBrush(player);
            sides[index].Add(brushing.Side, brushing.Seconds, IsValid(brushing));
            Play(brushing);
        }
        FollowClock();
        if (hud != nullptr && clock.GetPhase() != Phase::Over) {
            hud->ShowTime(clock.GetLeft());
            hud->ShowSides(Sides().GetValid(), sidesTime);
        }
    }
    // Runs even while the round is paused. When play has ended, the question is closed at once,
    // without waiting for its seconds to run out.
    if (questionSeconds > 0 && (!IsPlaying() || (questionSeconds -= seconds) <= 0)) {
        questionSeconds = 0;
        GlobalUIController::ForceHideAlertPopup();
    }
    Animate(seconds);
    // Behind a result that nobody looks at, the place stands still.
    if (clock.GetPhase() == Phase::Over) Loop::Current().SetTimeScale(IsWatched() ? 1 : 0);
}

// The time scale belongs to the loop, not to the round: left at 0 by an unwatched result, it would
// hold up the next scene as well.
void BrushingRound::OnDestroyed() {
    Loop::Current().SetTimeScale(1);
}

void BrushingRound::Begin() {
    clock.Start(Sdk().IsElectric(1));
    if (rules.IsRecordedWithCountdown) Record(true);
}

void BrushingRound::FollowClock() {
    const Phase now = clock.GetPhase();
    // The new phase is stored before anything is called, so a callback that leads back here
    // doesn't set off the same change twice.
    const Phase before = std::exchange(followed, now);
    if (now == before) return;
    // On the way out of Waiting the number stays, because OnFrame may have shown the first one by
    // Count just before.
    if (hud != nullptr && before != Phase::Waiting) hud->ShowNumber(0);  // of a countdown that is over
    if (now == Phase::Play) {
        if (!rules.IsRecordedWithCountdown) Record(true);
        return BeginPlay();
    }
    // Without a finale the round goes from play to its end in one step.
    if (before == Phase::Play) BeginFinale();
    if (now == Phase::Over) End();
}

BrushingRound::Brushing BrushingRound::Look(int player) const {
    const UIKit::BrushSdkController& brush = Sdk();
    const UIKit::BrushingSpeed speed = brush.GetSpeed(player);
    return {.Player = player,
            .Side = SideOf(brush.GetDirection(player)),
            .Speed = speed,
            .IsTooFast = speed == UIKit::BrushingSpeed::Fast,
            .IsTooHard = brush.IsElectric(player) && brush.GetPressure(player) == UIKit::BrushingPressure::High,
            .IsAway = brush.GetConnectionState(player) != UIKit::ConnectionState::Ready,
            .Seconds = FrameSeconds()};
}

// The number itself serves as the VoiceType, so the enum's low values are tied to the spoken
// numbers.
void BrushingRound::Count(int number) {
    GlobalSoundManager::PlayVoiceClip(number == 0 ? VoiceType::StartGame : static_cast<VoiceType>(number));
    if (hud != nullptr) hud->ShowNumber(number);
}

void BrushingRound::TellLostBrush(int) {
    const AlertLine line = LineFor(BrushAlert::BrushLost);
    GlobalSoundManager::PlayVoiceClip(line.Voice);
    if (hud != nullptr) hud->Say(Key(std::string(line.Text)), 3);
}

// Does nothing if the recording is already in the wanted state. End and Abandon can therefore
// always ask for a stop, even when the child leaves during a countdown that wasn't recorded.
void BrushingRound::Record(bool starts) {
    if (std::exchange(isRecording, starts) == starts) return;
    GameSessionManager::ToggleSessionBrushSdk(starts, [](int player) {
        const GameChild* child = ChildStore::Instance()->GetActiveProfile(player);
        return child != nullptr ? child->parseID : "";
    });
}

// With CountsFrom at 30, leaving after 40 seconds of play ends it with finale and result, while
// leaving after 20 abandons the round and calls Drop. During the finale the call is ignored.
void BrushingRound::Quit() {
    if (isAbandoned) return;  // and on its way to the menu
    if (clock.GetPhase() == Phase::Over) return LeaveResult();
    if (clock.GetPhase() == Phase::Finale) return;
    rules.SaysQuit ? GlobalSoundManager::PlayVoiceClip(VoiceType::QuitGame)
                   : GlobalSoundManager::PlayButtonSound(false);
    hasQuit = true;
    if (IsPlaying() && clock.GetPlayed() >= rules.CountsFrom) {
        // OnFrame steps the clock only while unpaused, so a finale begun behind an open question
        // would otherwise stand still.
        IsPaused = false;
        clock.EndPlay();
        FollowClock();
        return;
    }
    Abandon();
    Drop();
}

void BrushingRound::Restart() {
    if (clock.GetPhase() == Phase::Finale) return;
    if (!IsPlaying() || clock.GetPlayed() < rules.CountsFrom) return StartAgain();
    // OnFrame counts these seconds down and then takes the question away, which leaves the round
    // running.
    questionSeconds = 10;
    GlobalUIController::ShowConfirmationMessage(Key("_Round_Restart"), Receiver(this, &BrushingRound::AnswerRestart),
                                                Key("_GenericText_Yes"), Key("_GenericText_No"));
}

void BrushingRound::AnswerRestart(PopupAnswer answer) {
    questionSeconds = 0;
    // A yes that arrives after play has ended is ignored, since the round is then already on its
    // way to its result.
    if (answer == PopupAnswer::Confirm && IsPlaying()) StartAgain();
}

void BrushingRound::StartAgain() {
    Abandon();
    WorldGame::Open(WorldScene::Level);
}

void BrushingRound::Abandon() {
    isAbandoned = true;
    clock.Stop();
    // Keeps FollowClock from taking the stopped clock for an ordinary end, which would call End
    // and book the round.
    followed = Phase::Over;
    Record(false);
    hold.reset();
    screen.reset();
}

// The order matters: the recording stops first, the records are booked and saved while hold still
// exists, and only then is the score sent and the page shown.
void BrushingRound::End() {
    Record(false);
    Keep();
    hold.reset();
    screen.reset();
    ChildSync::Instance()->SendScore();
    LocalNotificationController::SetPostGameNotifications();
    if (hud != nullptr) hud->ShowOnlyQuit();
    ShowResult();
    TellIfPhoneIsFull();
}

void BrushingRound::Keep() {
    // Booking comes before SAVE, or the save would lack this round.
    Book();
    ChildStore& children = *ChildStore::Instance();
    children.RegisterBrushes();
    children.SAVE();
}

// In the finale BeginFinale has already run, so only the keeping is left. Stopping the clock makes
// a second call return early, so the round isn't booked twice.
void BrushingRound::OnQuit() {
    if (IsPlaying() && clock.GetPlayed() >= rules.CountsFrom) {
        hasQuit = true;
        BeginFinale();
    } else if (clock.GetPhase() != Phase::Finale) {
        return;
    }
    Keep();
    clock.Stop();
    followed = Phase::Over;
}

bool BrushingRound::AsksForOpinion() const {
    const GameChild* child = ChildStore::Instance()->GetActiveProfile();
    // By the time of the result this round is already booked, so a first game counts as 1 here,
    // not 0.
    return rules.Players == 1 && child != nullptr && child->Games <= 1;
}

void BrushingRound::LeaveResult(WorldScene scene) {
    const GameChild* child = ChildStore::Instance()->GetActiveProfile();
    // AsksForOpinion has to stand on the left: it rules out a null child before the name is read.
    if (AsksForOpinion() && WorldGame::Instance()->Once("Opinion, " + child->Name)) {
        RecommendationSystem::Instance()->ShowRecommendation(GetCountedSeconds(), WorldGame::Instance()->GetGame(),
                                                             child->GetDisplayName(), child->Age);
    }
    WorldGame::Open(scene);
}

}  // namespace App
