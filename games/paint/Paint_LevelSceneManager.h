#pragma once

#include <optional>

#include "app/shell/GenericPopupController.h"
#include "games/frame/BrushingRound.h"
#include "games/paint/PaintPrompts.h"
#include "games/paint/Paint_PaintManager.h"

namespace App {

class PaintPots;
class PaintResult;

// One brushing: a picture, white at first, that takes colour wherever the child brushes. It ends when
// all four sides are done; at the planned time it asks, as a rule again after four minutes, and from
// then on whenever the brush has rested for a minute.
class Paint_LevelSceneManager final : public BrushingRound {
public:
    Paint_LevelSceneManager() : BrushingRound({.Countdown = 4, .HasOpenEnd = true}) {}

    void OnStart() override;

private:
    Task<> OpenPicture();

    bool IsReady() override { return tool != nullptr; }
    bool IsValid(const Brushing& brushing) const override { return !brushing.IsTooFast; }
    void Play(const Brushing& brushing) override;
    void Animate(float seconds) override;
    void Book() override;
    void ShowResult() override;

    // Praises and helps.
    void Prompt(const Brushing& brushing);
    void Say(const PaintPrompts::Prompt& prompt);
    // A blot of that side's paint lands beside the picture.
    void Splash(Direction side);
    Task<> Cheer();
    void ShowScore();
    // Whether to go on at the planned time, or to stop after a long one.
    void Ask(bool toStop);
    void Answer(PopupAnswer answer);
    void KeepPicture(bool isWanted);

    Camera* camera = nullptr;
    Paint_PaintController* picture = nullptr;
    Paint_PaintManager* tool = nullptr;
    Canvas* canvas = nullptr;
    PaintPots* pots = nullptr;
    PaintResult* result = nullptr;

    std::optional<PaintPrompts> prompts;
    float sideTarget = 0;
    float played = 0;  // as far as it has been looked at
    float asksToStopAt = 0;
    bool isStopQuestion = false;
    float unanswered = 0;       // seconds that a question has been waiting
    AlertWatch paintsOn{3, 3};  // in spite of it

    int painted = 0;  // the picture
    int splashes = 0;
    int rewards = 0;
    bool isReplacing = false;
};

void BuildPaintLevel(GameObject& root);

}  // namespace App
