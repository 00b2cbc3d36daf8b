#pragma once

#include "app/session/AlertWatch.h"
#include "games/frame/BrushingRound.h"
#include "games/sky/Sky_LogicSystem.h"

namespace App {

class FlightStage;

// A flight: one brushing, in which a vehicle goes as far as the child brushes it.
class Sky_LevelManager final : public BrushingRound {
public:
    Sky_LevelManager() : BrushingRound({.Finale = 1, .SaysQuit = true}) {}
    static void Build(GameObject& root) { root.Add<Sky_LevelManager>(); }
    // How much larger pictures are shown than on a page.
    static constexpr float PictureScale = 1.1f;

    void OnStart() override;

private:
    void BeginPlay() override;
    bool IsValid(const Brushing& brushing) const override { return !brushing.IsTooFast && !brushing.IsTooHard; }
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void BeginFinale() override;
    void Book() override;
    void ShowResult() override;

    void Warn(const Brushing& brushing);
    void TimerUpdate();
    void Say(const AlertLine& line, float seconds = 2);
    void CollectStar();
    void ShowRewards();

    FlightStage* stage = nullptr;
    Sky_LogicSystem logics;
    AlertWatch warnings{0.2f, 4};
    BrushAlert shownWarning = BrushAlert::None;
    int lastCount = 0;
    bool hasSaidOneMinute = false;
    int distance = 0;  // when the time was up
    bool hasNewReward = false;
    float progress = 0;  // of the nearest reward, after the flight
    float untilFirework = 0;
};

}  // namespace App
