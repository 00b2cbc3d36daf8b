#pragma once

#include <map>
#include <optional>

#include "app/session/GameSessionManager.h"
#include "games/minigames/Playground.h"
#include "games/minigames/coach/CoachLesson.h"

namespace App {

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

private:
    static constexpr int Player = 1;

    void Prepare();
    void CountDown();
    void StartSession();
    void ExplainFlip() const;
    void Teach();
    std::optional<CoachLesson::Reading> ReadBrush() const;
    void Polish();
    void Say(CoachLesson::Word word) const;
    void ShowArea();
    void EndSession(bool hasQuit);
    void OnGermGone(Vector2 place);

    Playground& ground;
    Jaws* jaws = nullptr;
    CoachBrush* brush = nullptr;
    CoachHud* hud = nullptr;

    std::optional<CoachLesson> lesson;
    std::map<BrushArea, float> completions;  // of all lessons
    float untilStart = 0;
    bool isExtra = false;
    bool wasReady = false;
    bool hasFlashed = false;
    int germCount = 0;
    float untilShine = 0;
};

void AddCoachGame(AppScenes& app);

}  // namespace App
