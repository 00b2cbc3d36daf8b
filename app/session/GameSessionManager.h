#pragma once

#include <algorithm>
#include <array>
#include <functional>
#include <optional>
#include <string>

#include "app/session/Absence.h"
#include "app/session/BrushingRecord.h"
#include "app/session/Countdown.h"
#include "app/shell/AppState.h"
#include "engine/core/Loop.h"
#include "engine/scene/SingleInstance.h"
#include "sdk/facade/BrushSdkController.h"

namespace App {

struct BrusherProfile;

namespace UIKit = Molarix::Mobile::UIKit;

// As the brush says it, and as games count.
constexpr Direction SideOf(UIKit::BrushingDirection direction) {
    return direction == UIKit::BrushingDirection::None ? Direction::NONE
                                                       : static_cast<Direction>(static_cast<int>(direction) - 1);
}

constexpr UIKit::BrushingDirection DirectionOf(Direction side) {
    return side == Direction::NONE ? UIKit::BrushingDirection::None
                                   : static_cast<UIKit::BrushingDirection>(static_cast<int>(side) + 1);
}

// The frame that every brushing game runs in: the countdown, the clock, the seconds brushed on
// each side, the words that help the child, and what follows when the time is up.
//
// A game keeps no clock of its own. It asks for the countdown, starts the session when that is
// complete, says in each frame what was brushed, and ends the session once it is finished:
//
//     session.StartPreGame();
//     if (session.IsCountdownComplete()) session.StartNewSession();
//     session.IncrementBrushTime(Direction::LEFT, FrameSeconds());
//     if (session.IsGameFinished()) session.EndSession();
//
// Small games get all this from MiniGame. Players count from 0 here, and from 1 towards the SDK.
class GameSessionManager final : public SingleInstance<GameSessionManager> {
public:
    enum class GameState { NONE, PREGAME, INGAME, POSTGAME };
    static constexpr int MaxPlayers = 2;

    GameState GetGamePhase() const { return gamePhase; }
    // Forgets the last game; done by itself whenever the app goes elsewhere.
    void Reset();

    // Shows the game's tutorial to a child that has not seen it, then counts down from 3.
    void StartPreGame();
    void StartCountdown(float seconds, float delay = 0);
    bool IsCountdownComplete() const { return countdown.IsComplete(); }

    // Without a length it lasts as long as the parents have chosen.
    void StartNewSession(float seconds = 0);
    float GetMaxSessionTime() const { return maxSessionTime; }
    float GetRemainingSessionTime() const { return maxSessionTime - gameTime; }
    // How far the session has come, from 0 to 1.
    float GetProgress() const { return maxSessionTime > 0 ? std::clamp(gameTime / maxSessionTime, 0.0f, 1.0f) : 0; }
    // Every game ends with something to see: 0 until the last ten seconds, then more and more, up to 1.
    float GetFinale() const;
    // Holds the clock and the countdown.
    bool IsPaused = false;
    int PlayerCount = 1;
    // Whether the brush of the player who was looked at last can be read.
    bool IsBrushReady() const { return brushReady; }

    // The side that the game wants now: the SDK notes how well it is followed, and a child that goes on
    // brushing another one is shown where to brush. NONE: any.
    static void AskFor(Direction side, int player = 0);
    void IncrementBrushTime(Direction side, float seconds, int player = 0);
    void LogSpeed(UIKit::BrushingSpeed speed, int player = 0);
    // So slow that nothing moves in the game.
    void LogSlowness(bool isTooSlow, int player = 0);
    // Seconds by side; which sides are done; and when somebody was last spoken to.
    const BrushingRecord& GetRecord(int player = 0) const { return records[player]; }
    // A game that speaks itself leaves the same pause as the frame.
    bool MaySpeak(int player = 0) const { return records[player].MaySpeak(); }
    void NoteSpoken(int player = 0) { records[player].NoteSpoken(); }
    // Says it in the frame's own words, if nothing was said just before.
    void SayIfQuiet(BrushAlert alert, int player = 0);

    void AddScore(float points, int player = 0) { scores[player] += points; }
    int GetGameSessionScore(int player = 0) const { return static_cast<int>(scores[player]); }
    bool HasNewHighScore() const { return newHighScore; }

    // True once the time is up or the child has left; the result is kept by then.
    bool IsGameFinished() const { return gameFinished; }
    void EndSession();
    // Ends it without a result.
    void EndSessionEarly();
    // Whether the session counts already for a child that leaves: after a quarter of its time.
    bool IsLongEnough() const { return GetProgress() > 0.25f; }
    // The child leaves. True when the session still counts: then its result is kept, and follows.
    bool QuitSession();

    // Keeps what the children have reached, and sends it to the backend.
    static void SaveDataToServerAndSync();

    // Starts the recording of all players, or ends it; of a brush that is late as soon as it is
    // there. Players count from 1.
    static void ToggleSessionBrushSdk(bool start, const std::function<std::string(int player)>& getProfile);
    // Tells the SDK who plays what. Games that belong to no child of this phone leave the id empty.
    static void PrepareOnlineSessionBrushSdk(const std::string& profileId, const std::string& game, int player);

    void OnFrame() override;
    void OnFixedStep() override;

private:
    struct PlannedCountdown {
        float Seconds;
        float Delay;
    };

    void OnFirstCreated() override;
    void OnLeaving();
    void EndForgottenRound() const;
    void RecordLatePlayers();
    void WatchPlayer(int player);
    void StepCountdown();
    void Say(int player, BrushAlert alert, Direction side = Direction::NONE);
    // Keeps what the session has brought, and shows it.
    void Finish();
    void StopAt(GameState phase);

    Absence absence;
    GameState gamePhase = GameState::NONE;
    Countdown countdown;
    std::optional<PlannedCountdown> planned;
    float gameTime = 0;
    float maxSessionTime = 0;
    bool gameActive = false;
    bool gameFinished = false;
    bool brushReady = false;
    bool newHighScore = false;
    std::array<float, MaxPlayers> scores{};
    std::array<BrushingRecord, MaxPlayers> records;
    std::array<std::optional<std::string>, MaxPlayers> lateProfiles;  // of those who wait for their brush
};

}  // namespace App
