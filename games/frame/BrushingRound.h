#pragma once

#include <array>
#include <optional>
#include <string>

#include "app/session/AlertWatch.h"
#include "app/session/GameSessionManager.h"
#include "app/shell/GenericPopupController.h"
#include "app/shell/KeepAwake.h"
#include "games/frame/ChildStore.h"
#include "games/frame/RoundClock.h"
#include "games/frame/SideTimes.h"
#include "games/frame/WorldGame.h"

namespace App {

class RoundHud;

// One brushing of a bigger game, from the countdown to the result.
//
//     class Sky_LevelManager final : public BrushingRound {
//     public:
//         Sky_LevelManager() : BrushingRound({.Finale = 1}) {}
//
//     private:
//         void Play(const Brushing& brushing) override { vehicle->Push(brushing.Side); }
//         void Book() override { Sky_GameData::GetActiveProfile()->RegisterGameSession(distance, Sides()); }
//         void ShowResult() override { … page->Left.Add(this, [this] { LeaveResult(); }); }
//     };
//
// It looks at the brush once in each frame, keeps the clock and the seconds of each side, and ends
// once, in one order: the recording, the child's progress, the save, the backend, the reminders, the
// page. A round that was too short to count ends in Drop().
//
// Length, side time and stretch are read when it begins: an answer of the backend may change them.
class BrushingRound : public Component {
public:
    struct Rules {
        float Countdown = 3;
        float ElectricCountdown = 0;
        float Finale = 0;         // between the end of the time and the result
        bool HasOpenEnd = false;  // ends only by EndPlay
        bool IsRecordedWithCountdown = true;
        float CountsFrom = 30;  // seconds of play, for whoever leaves
        int Players = 1;
        bool SaysQuit = false;  // a line for whoever leaves
    };

    void OnStart() override;
    void OnFrame() final;
    void OnDestroyed() override;
    // Who closes the app has left the round, and keeps as much of it.
    void OnQuit() final;

    RoundClock::Phase GetPhase() const { return clock.GetPhase(); }
    bool IsPlaying() const { return clock.GetPhase() == RoundClock::Phase::Play; }
    float GetPlayedSeconds() const { return clock.GetPlayed(); }
    float GetSecondsLeft() const { return clock.GetLeft(); }
    const SideTimes& Sides(int player = 1) const { return sides[static_cast<std::size_t>(player - 1)]; }

protected:
    explicit BrushingRound(Rules rules) : rules(rules) {}

    // What a child does in this frame.
    struct Brushing {
        int Player = 1;
        Direction Side = Direction::NONE;
        UIKit::BrushingSpeed Speed = UIKit::BrushingSpeed::None;
        bool IsTooFast = false;
        bool IsTooHard = false;  // only a brush with a motor knows
        bool IsAway = false;     // the brush; then nothing else is to be said
        float Seconds = 0;       // that the frame stands for
    };

    // Whether everything is there; the countdown waits for it.
    virtual bool IsReady() { return true; }
    // 3, 2, 1, and 0 for "go", as far as the countdown comes. Shown and spoken, if a game wants no
    // other way.
    virtual void Count(int number);
    virtual void BeginPlay() {}
    // Which brushing is valid for the goals of the game.
    virtual bool IsValid(const Brushing& brushing) const { return brushing.Speed == UIKit::BrushingSpeed::Good; }
    // Every frame of play, once for each player.
    virtual void Play(const Brushing& brushing) = 0;
    // Now and then while the brush of a player is away.
    virtual void TellLostBrush(int player);
    // Every frame from the first to the last, whatever happens: for what moves by itself.
    virtual void Animate(float /*seconds*/) {}
    // The time is up, or the child has left and it counts.
    virtual void BeginFinale() {}

    // Puts on the children's records what the round has brought.
    virtual void Book() = 0;
    virtual void ShowResult() = 0;
    // Nothing is kept of the round.
    virtual void Drop() { WorldGame::Open(WorldScene::Menu); }

    // The way out: the game's button, Back, a page that asks. Neither cuts the finale short: the result
    // that follows has a present for the child.
    void Quit();
    // A round that would count is thrown away only after a question; without an answer it goes on.
    void Restart();
    // From the page with the result. After a first game the child is asked how it liked it.
    void LeaveResult(WorldScene next = WorldScene::Menu);
    bool AsksForOpinion() const;
    void EndPlay() { clock.EndPlay(); }
    bool HasQuit() const { return hasQuit; }

    // While a question is open.
    bool IsPaused = false;
    // Shows time, sides and countdown by itself, and leads out, also by the Back key.
    void Use(RoundHud& shown);
    RoundHud& Hud() const { return *hud; }

    float GetPlayTime() const { return playTime; }
    float GetSidesTime() const { return sidesTime; }
    float GetRelativityMultiplier() const { return relativityMultiplier; }
    // Each side for its time at most.
    SideTimes::Seconds GetCountedSeconds(int player = 1) const {
        return SideTimes::Capped(Sides(player).GetValid(), sidesTime);
    }

private:
    void Begin();
    Brushing Look(int player) const;
    // Does what belongs to a phase that has just begun.
    void FollowClock();
    void AnswerRestart(PopupAnswer answer);
    void StartAgain();
    void Abandon();
    void Record(bool starts);
    void End();
    void Keep();

    const Rules rules;
    RoundClock clock;
    RoundClock::Phase followed = RoundClock::Phase::Waiting;
    std::array<SideTimes, 2> sides;
    std::array<AlertWatch, 2> lostBrushes{BrushIsAway, BrushIsAway};
    std::optional<ChildStore::Hold> hold;
    std::optional<KeepAwake> screen;
    RoundHud* hud = nullptr;
    float playTime = 0;
    float sidesTime = 0;
    float relativityMultiplier = 1;
    float questionSeconds = 0;  // that somebody still has to answer it
    bool isRecording = false;
    bool hasQuit = false;
    bool isAbandoned = false;
};

}  // namespace App
