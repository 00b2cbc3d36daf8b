#pragma once

#include <map>
#include <optional>

#include "app/session/GameSessionManager.h"
#include "engine/graphics/ParticleSystem.h"
#include "games/minigames/Playground.h"
#include "games/minigames/coach/CoachLesson.h"

namespace App {

class CoachAudience;
class CoachBrush;
class CoachHud;
class Jaws;

// The brushing coach leads through the mouth, area after area, and knows from the brush whether the
// child is there. It runs in the frame of all games, but speaks for itself.
class BrushGame_Logic final : public Component {
public:
    static void Build(GameObject& root);

    explicit BrushGame_Logic(Playground& ground) : ground(ground) {}

    // The area that the child is asked to brush; nothing between two lessons.
    std::optional<BrushArea> GetArea() const;

    void OnStart() override;
    void OnFrame() override;
    void OnQuit() override;

private:
    static constexpr int Player = 1;

    void PutBubbles();
    void Prepare();
    void CountDown();
    void StartSession();
    void ExplainFlip() const;
    void Teach();
    void ShowProgress() const;
    static bool IsBrushReady();
    static bool IsSwitchedOff();
    std::optional<CoachLesson::Reading> ReadBrush() const;
    void Polish();
    bool HasGivenUp();
    void Say(CoachLesson::Word word) const;
    void ShowArea();
    void AskForArea() const;
    void EndSession(bool hasQuit);
    Task<> Cheer();
    void OnGermGone(Vector2 place);

    Playground& ground;
    Jaws* jaws = nullptr;
    CoachAudience* audience = nullptr;
    CoachBrush* brush = nullptr;
    ParticleSystem* bubbles = nullptr;  // from the basin, the more the later it is
    CoachHud* hud = nullptr;

    std::optional<CoachLesson> lesson;
    std::map<BrushArea, float> completions;  // of all lessons
    float untilStart = 0;
    bool isExtra = false;
    bool wasReady = false;
    bool hasFlashed = false;
    int germCount = 0;
    bool hasRung = false;  // for this area
    float untilShine = 0;
    float awaySeconds = 0;   // for how long the brush has been elsewhere
    float stillSeconds = 0;  // for how long the clock has stood still
};

void AddCoachGame(AppScenes& app);

}  // namespace App
