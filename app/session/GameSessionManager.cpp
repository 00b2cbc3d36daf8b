/*
 * Runs a round of brushing from the countdown to the stored result. StartNewSession renews the
 * records and opens the recording; OnFixedStep then counts the time, while OnFrame feeds each
 * player's record, whose alerts go through Say to screen and voice. When the time is up, Finish
 * closes the recording and passes scores and seconds to the profiles. gameActive decides whether
 * time is counted and alerts are given, and StopAt clears it. Players count from 0 in the records
 * and from 1 at the SDK.
 */
#include "app/session/GameSessionManager.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "app/session/AlertLine.h"
#include "app/session/FullPhone.h"
#include "app/session/LocalNotificationController.h"
#include "app/session/SharedUI.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Chronos.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/SoundManager.h"
#include "app/shell/Texts.h"

namespace App {

namespace {

using VoiceType = GlobalSoundManager::VoiceType;

// These last seconds are counted as well, from 9 down.
constexpr float FinaleSeconds = 10;
constexpr Duration LongestAbsence = 30min;  // a call is shorter

const Game& PresentGame() {
    return AppScenes::Current().GetGame(AppSystem::GetCurrentState());
}

std::string NameOfPresentGame() {
    return std::string(AppSystem::GetScreenName(AppSystem::GetCurrentState()));
}

// Empty for a player without a profile, who is recorded all the same.
std::string ProfileIdOf(int player) {
    const BrusherProfile* child = GameData::Instance()->GetActiveProfile(player);
    return child != nullptr ? child->profileID : "";
}

}  // namespace

void GameSessionManager::OnFirstCreated() {
    Object().Name = "GameSession";
    AppSystem::Instance()->Leaving.Add(this, &GameSessionManager::OnLeaving);
}

// Whoever takes the app out of a running game ends its recording, too.
void GameSessionManager::OnLeaving() {
    // gameActive is read here before Reset clears it; without a running game no recording is
    // ended.
    for (int player = 1; player <= MaxPlayers && gameActive; ++player) {
        Sdk().EndOnlineSession(player);
    }
    Reset();
    PlayerCount = 1;
}

void GameSessionManager::Reset() {
    StopAt(GameState::NONE);
    gameTime = 0;
    maxSessionTime = static_cast<float>(Chronos::GetPlayTime());
    scores = {};
    for (int player = 0; player < MaxPlayers; ++player) AskFor(Direction::NONE, player);
    // Otherwise RecordLatePlayers could still open a recording for a round that is gone.
    lateProfiles.fill(std::nullopt);
    records.fill(BrushingRecord(Chronos::GetSidesTime()));
}

void GameSessionManager::StartPreGame() {
    gameTime = 0;
    SharedUI::Instance()->GameTutorialPopupCheck();
}

void GameSessionManager::StartCountdown(float seconds, float delay) {
    // Only noted here; OnFrame counts the delay down and then calls again without one. A later
    // delayed call replaces the earlier.
    if (delay > 0) {
        planned = {seconds, delay};
        return;
    }
    planned.reset();
    countdown.Start(seconds);
    // The finale's countdown runs during INGAME, which must not fall back to PREGAME.
    if (gamePhase == GameState::NONE) gamePhase = GameState::PREGAME;
}

void GameSessionManager::StartNewSession(float seconds) {
    maxSessionTime = seconds > 0 ? seconds : static_cast<float>(Chronos::GetPlayTime());
    GlobalSoundManager::PlayVoiceClip(VoiceType::StartGame);
    SoundManager::PlayMusicTrack(true, 1, 0.8f);
    // Has to come before gameActive is set, because StopAt clears it and marks the game as
    // finished.
    StopAt(GameState::INGAME);
    gameActive = true;
    gameFinished = false;
    gameTime = 0;
    newHighScore = false;
    records.fill(BrushingRecord(Chronos::GetSidesTime(), PresentGame().Says));
    ToggleSessionBrushSdk(true, ProfileIdOf);
}

// Stays 0 until ten seconds are left, then rises: 4 seconds left give 0.6, the end gives 1.
float GameSessionManager::GetFinale() const {
    return std::clamp(1 - GetRemainingSessionTime() / FinaleSeconds, 0.0f, 1.0f);
}

void GameSessionManager::AskFor(Direction side, int player) {
    Sdk().SetExpectedDirection(DirectionOf(side), player + 1);
}

void GameSessionManager::IncrementBrushTime(Direction side, float seconds, int player) {
    const Direction asked = SideOf(Sdk().GetExpectedDirection(player + 1));
    // For the wrong side the alert names the side that was asked for, otherwise the one brushed.
    const BrushAlert alert = records[player].AddBrushing(side, seconds, asked);
    Say(player, alert, alert == BrushAlert::WrongSide ? asked : side);
}

void GameSessionManager::LogSpeed(UIKit::BrushingSpeed speed, int player) {
    Say(player, records[player].NoteSpeed(speed == UIKit::BrushingSpeed::Fast, FrameSeconds()));
}

void GameSessionManager::LogSlowness(bool isTooSlow, int player) {
    Say(player, records[player].NoteSlowness(isTooSlow, FrameSeconds()));
}

void GameSessionManager::EndSession() {
    GlobalSoundManager::PlayVoiceClip(VoiceType::WellDone);
    StopAt(GameState::POSTGAME);
    ToggleSessionBrushSdk(false, ProfileIdOf);
}

// Ends the recording without registering scores or seconds with the profiles.
void GameSessionManager::EndSessionEarly() {
    ToggleSessionBrushSdk(false, ProfileIdOf);
    StopAt(GameState::NONE);
}

// Gives true when the round counts: it is over, or long enough to be finished now as if its time
// had run out. Finish leaves the phase at INGAME, so gameActive keeps a second call from
// registering the results twice.
bool GameSessionManager::QuitSession() {
    if (gamePhase == GameState::POSTGAME) return true;
    if (gamePhase == GameState::INGAME && IsLongEnough()) {
        gameTime = maxSessionTime;
        if (gameActive) Finish();
        return true;
    }
    EndSessionEarly();
    return false;
}

// At the start, a player whose brush is not Ready leaves the profile in lateProfiles, for
// RecordLatePlayers to pick up; up to Connecting nothing else is done yet. At the end the slot is
// emptied, so nobody joins afterwards.
void GameSessionManager::ToggleSessionBrushSdk(bool start, const std::function<std::string(int player)>& getProfile) {
    const int players = AppStartHook::Current().IsSinglePlayer() ? 1 : MaxPlayers;
    for (int player = 1; player <= players; ++player) {
        std::optional<std::string>& lateProfile = Instance()->lateProfiles[player - 1];
        lateProfile.reset();
        if (start && Sdk().GetConnectionState(player) != UIKit::ConnectionState::Ready)
            lateProfile = getProfile(player);
        // What was begun ends also while the brush is away.
        if (start && Sdk().GetConnectionState(player) <= UIKit::ConnectionState::Connecting) continue;
        if (start) Sdk().StartOnlineSession(player);
        PrepareOnlineSessionBrushSdk(getProfile(player), NameOfPresentGame(), player);
        if (!start) Sdk().EndOnlineSession(player);
    }
}

// Is called after StartOnlineSession and again just before EndOnlineSession, with the values that
// hold at that moment.
void GameSessionManager::PrepareOnlineSessionBrushSdk(const std::string& profileId, const std::string& game,
                                                      int player) {
    Sdk().SetAppRegion(AppStartHook::Current().GetCurrentRegion());
    Sdk().SetUserInfo(UserAccount::Instance()->GetUserId(), profileId, player);
    Sdk().SetMiniGameInfo(game);
    Sdk().SetTargetSessionDuration(Chronos::GetPlayTime(), player);
}

// Who puts the phone away in the middle of a round and takes it up next morning brushes anew. What was reached is
// kept, as if the app had been closed then.
void GameSessionManager::EndForgottenRound() const {
    GlobalUIController::ForceHideAlertPopup();  // what the round has asked
    GetScene().Quit();
    // Ended directly and not by Finish, so no score is registered.
    for (const int player : {1, 2}) Sdk().EndOnlineSession(player);
    AppSystem::ReturnToMain();
}

void GameSessionManager::OnFrame() {
    const bool isInGame = AppSystem::GetCurrentState() >= AppState::Game1;
    // The absence is asked first, so it is looked at on each frame, whether a game runs or not.
    if (absence.WasLongerThan(LongestAbsence) && isInGame && Sdk().IsInGameplay()) return EndForgottenRound();
    if (planned && (planned->Delay -= FrameSeconds()) <= 0) StartCountdown(planned->Seconds);
    RecordLatePlayers();
    if (gameActive) {
        for (int player = 0; player < PlayerCount; ++player) WatchPlayer(player);
    }
    StepCountdown();
}

void GameSessionManager::RecordLatePlayers() {
    for (int player = 1; player <= MaxPlayers; ++player) {
        std::optional<std::string>& profile = lateProfiles[player - 1];
        if (!profile) continue;
        const UIKit::ConnectionState state = Sdk().GetConnectionState(player);
        // Only the menu and a session that has begun would bring it back.
        if (state <= UIKit::ConnectionState::Disconnected && Sdk().IsBluetoothEnabled()) Sdk().SeekMolarix(player);
        if (state != UIKit::ConnectionState::Ready) continue;
        Sdk().StartOnlineSession(player);
        // The exchange empties the slot, so each late player is started once. What is tested above
        // is the slot, not the ID, which may be an empty text.
        PrepareOnlineSessionBrushSdk(*std::exchange(profile, std::nullopt), NameOfPresentGame(), player);
    }
}

void GameSessionManager::WatchPlayer(int player) {
    BrushingRecord& record = records[player];
    brushReady = Sdk().GetConnectionState(player + 1) == UIKit::ConnectionState::Ready;
    Say(player, record.NoteBrush(!brushReady, FrameSeconds()));
    if (brushReady && Sdk().IsElectric(player + 1)) {
        const bool isTooHard = Sdk().GetPressure(player + 1) == UIKit::BrushingPressure::High;
        Say(player, record.NotePressure(isTooHard, FrameSeconds()));
    }
    SharedUI::Instance()->UpdateDirectionBars(record.GetAllSeconds(), player);
    Say(player, record.NoteIdleness());
}

void GameSessionManager::StepCountdown() {
    if (!countdown.IsActive()) return;
    // Who has switched an electric brush on is brushing already.
    if (gamePhase == GameState::PREGAME && Sdk().IsElectric(1)) countdown.Finish();
    // A pause steps by 0, so the countdown stands still.
    if (const std::optional<int> number = countdown.Step(IsPaused ? 0 : FrameSeconds())) {
        SharedUI::Instance()->ShowCountdown(*number);
        if (!IsPaused) GlobalSoundManager::PlayVoiceClip(static_cast<VoiceType>(*number));
    }
    // Reached only on the frame in which the countdown ends, since an idle one returns above.
    if (!countdown.IsActive()) SharedUI::Instance()->ShowCountdown(0);
}

void GameSessionManager::OnFixedStep() {
    if (!gameActive) return;
    if (gameTime < maxSessionTime) {
        if (!IsPaused) gameTime += FixedSeconds();
        for (int player = 0; player < PlayerCount; ++player) records[player].Wait(FixedSeconds());
        const float left = GetRemainingSessionTime();
        // Begins as soon as ten seconds are left: 9.98 gives nearbyint(8.98) = 9. A round that
        // gets here later starts lower, 6.2 with 5. The limit of 2 keeps a second countdown from
        // beginning when the first ends shortly before the time does.
        if (left <= FinaleSeconds && left > 2 && !countdown.IsActive()) StartCountdown(std::nearbyint(left - 1));
    }
    // Checked after the step, so the round ends in the same step that fills the time. Finish
    // clears gameActive and is therefore not called again from here.
    if (gameTime >= maxSessionTime) Finish();
}

void GameSessionManager::Finish() {
    gameActive = false;
    gameFinished = true;
    ToggleSessionBrushSdk(false, ProfileIdOf);  // first: what is counted below has been brushed
    const AppState game = AppSystem::GetCurrentState();
    const int players = AppStartHook::Current().IsSinglePlayer() ? 1 : MaxPlayers;
    for (int player = 1; player <= players; ++player) {
        BrusherProfile* child = GameData::Instance()->GetActiveProfile(player);
        if (child == nullptr) continue;
        // A score is registered for small games only. One record by either player is enough for
        // newHighScore, which StartNewSession clears.
        if (IsMiniGame(game) && child->RegisterScore(game, GetGameSessionScore(player - 1))) newHighScore = true;
        child->RegisterMolarix(Sdk().GetSerial(player));
        child->RegisterGameSession(records[player - 1].GetAllSeconds(), game);
    }
    // For games that send their own results, the data is only saved here and not sent.
    PresentGame().SendsOwnResults ? GameData::Instance()->SAVE() : SaveDataToServerAndSync();
    LocalNotificationController::PutOffNotifications();
    if (!PresentGame().ShowsOwnResults) SharedUI::Instance()->ShowScorePage();
    TellIfPhoneIsFull();
}

void GameSessionManager::SaveDataToServerAndSync() {
    GameData::Instance()->SAVE();
    ProfileSync::Instance()->Send();
}

// Nobody is corrected any more when the time is up.
void GameSessionManager::Say(int player, BrushAlert alert, Direction side) {
    if (alert == BrushAlert::None || !gameActive) return;
    // Whoever is corrected gives up the turn, and the other's record notes that something was
    // said. The index 1 - player works for two players only.
    if (PlayerCount > 1) {  // but there is one voice
        records[player].GiveTurn();
        records[1 - player].NoteSpoken();
    }
    const AlertLine line = LineFor(alert, side);
    SharedUI::Instance()->ShowBrushAlert(Text(line.Text), player,
                                         alert == BrushAlert::WrongSide ? side : Direction::NONE);
    GlobalSoundManager::PlayVoiceClip(line.Voice);
}

// Asks first whether the player may be spoken to and notes it before speaking; the alerts that
// come out of the records go to Say directly.
void GameSessionManager::SayIfQuiet(BrushAlert alert, int player) {
    if (!MaySpeak(player)) return;
    NoteSpoken(player);
    Say(player, alert);
}

// Leaves no countdown, plan or pause behind, whatever the phase. StartNewSession calls it for
// INGAME too and must then set gameActive and gameFinished again.
void GameSessionManager::StopAt(GameState phase) {
    gamePhase = phase;
    gameActive = false;
    gameFinished = true;
    IsPaused = false;
    planned.reset();
    countdown.Cancel();
    SharedUI::Instance()->ShowCountdown(0);
}

}  // namespace App
