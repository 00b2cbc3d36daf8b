#pragma once

#include <array>

#include "app/session/GameSessionManager.h"

namespace App {

// What all small games have in common: they begin with the countdown, look at the brush once in
// each frame, and end with the session.
//
//     class Runner_Logic final : public MiniGame {
//         void OnStart() override { BuildLevel(); MiniGame::OnStart(); }
//         void Play(const Brushing& brushing) override { if (brushing.Side == Direction::UP) Jump(); }
//     };
class MiniGame : public Component {
public:
    // Reads today's tokens and asks for the countdown. A game that has to ask something first calls
    // it when it is ready.
    void OnStart() override;
    void OnFrame() final;

protected:
    // Below that speed nothing moves in the game, and the child is told.
    explicit MiniGame(UIKit::BrushingSpeed slowest = UIKit::BrushingSpeed::None) : slowest(slowest) {}

    // What the child does in this frame.
    struct Brushing {
        Direction Side = Direction::NONE;
        UIKit::BrushingSpeed Speed = UIKit::BrushingSpeed::None;
        float Seconds = 0;  // that the frame stands for
    };

    // The countdown is over.
    virtual void OnSessionStarted() {}
    // Every frame of the session, whether the child brushes or not.
    virtual void Play(const Brushing& brushing) = 0;
    // Every frame from the first to the last, after Play: for what moves by itself.
    virtual void Animate(float /*seconds*/) {}
    // The time is up and the result is kept: a moment for joy before the score page.
    virtual void Cheer() {}

    static GameSessionManager& Session() { return *GameSessionManager::Instance(); }
    static void AddScore(float points) { Session().AddScore(points); }
    // Asks for a side that leads on, and lets its bar pulse. Who is stuck hears it, too. NONE: any will do.
    void ShowWay(Direction side, bool isStuck);
    Direction GetWay() const { return way; }
    // How far the session has come, from 0 to 1.
    static float GetProgress() { return Session().GetProgress(); }
    // 0 until the last ten seconds, then more and more, up to 1.
    static float GetFinale() { return Session().GetFinale(); }
    // The moment for joy has come, and lasts.
    bool HasEnded() const { return hasEnded; }
    // For how long nothing has been brushed: who waits for the child grows impatient.
    float GetRestSeconds() const { return restSeconds; }
    // As they stand in the names of pictures.
    static constexpr std::array SideNames{"up", "down", "left", "right"};
    // For what opens or grows with a side: one of eight pictures, the last one when the side is done.
    static int PictureFor(Direction side);
    // By side: whether it has been brushed for its share of the time.
    static std::array<bool, SideCount> SidesDone();

private:
    void Judge(const Brushing& brushing) const;

    const UIKit::BrushingSpeed slowest;
    bool hasEnded = false;
    float restSeconds = 0;
    Direction way = Direction::NONE;
};

}  // namespace App
