#pragma once

#include <memory>

#include "app/session/AlertLine.h"
#include "app/session/AlertWatch.h"
#include "games/frame/BrushingRound.h"
#include "games/shooter/Shooter.h"

namespace Engine {
class Canvas;
}

namespace App {

class EnemyFigures;
class HeroBeam;
class HeroFigure;
class Onlookers;
class Scenery;
class SideArrows;

// A round of either shooting game: the child's hero stands in the middle,
// enemies come from four sides, and good brushing beats those on its side.
class ShooterLevel final : public BrushingRound {
public:
    ShooterLevel() : BrushingRound(ShooterVisit::Current().Rules) {}

    int GetKills() const { return kills; }

    void OnStart() override;

private:
    using VoiceType = GlobalSoundManager::VoiceType;
    static constexpr float SecondsPerReminder = 5;

    bool IsReady() override;
    void Count(int number) override;
    void BeginPlay() override;
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void BeginFinale() override;
    void Book() override;
    void ShowResult() override;
    void Drop() override;

    Task<> BuildWorld();
    std::string GetEnemyFolder() const;
    void FollowBrush();
    void ShowArc() const;
    void Beat(std::size_t enemy);
    void GiveToken(std::size_t enemy);
    void Charge(const Brushing& brushing);
    Color GetBeamColor() const;

    void Say(const AlertLine& line, float seconds) const;
    void Praise();
    void Warn(const Brushing& brushing);
    void HelpWithSides(const Brushing& brushing);
    void WatchClock();

    // Of good brushing, as the game counts it.
    SideTimes::Seconds GetValidSeconds() const;
    // The enemies and the rules; the rest only counts after a longer round.
    LevelRules::Outcome BookKills();
    Task<> FadeAway();
    Task<> LeaveLater();

    const Shooter& game = ShooterVisit::Current();
    std::unique_ptr<Attack> attack;
    HeroFigure* hero = nullptr;
    HeroBeam* beam = nullptr;
    EnemyFigures* figures = nullptr;
    SideArrows* arrows = nullptr;
    Scenery* scenery = nullptr;
    Onlookers* onlookers = nullptr;
    Canvas* canvas = nullptr;

    float readySeconds = 0;  // since everything can be seen
    float sceneSeconds = 0;  // since the countdown has begun
    float waiting = 0;       // for the brush
    float charge = 0;        // seconds of good brushing, up to five
    int kills = 0;
    int praises = 0;
    int spokenSeconds = 10;
    bool isLastMinute = false;
    std::array<bool, SideCount> isSideDone{};
    AlertWatch badHand{0, 3};  // too fast, or too hard
    bool hasSaidTooHard = false;
    AlertWatch wrongSide{1.5f, 3};
    bool isToldToChange = false;
    AlertWatch tooSlow{2, 0};
    AlertWatch idle{3, 0};
    float sinceReminder = SecondsPerReminder;  // to keep brushing

    int score = 0;
    int bestPossibleScore = 0;
    int achievements = 0;
};

}  // namespace App
