#pragma once

#include <array>

#include "app/session/ScoreStarSystem.h"
#include "engine/ui/Look.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace App {

// A pot of paint for each side, which fills while the side is brushed.
class PaintPots final : public Widget {
public:
    explicit PaintPots(const PaintColours& colours) : colours(colours) {}

    // From 0 to 1.
    void SetProgress(Direction side, float share);

    void OnCreated() override;

private:
    struct Pot {
        Image* Paint = nullptr;
        Image* Check = nullptr;
    };

    void PutPot(std::size_t slot);

    const PaintColours colours;
    std::array<Pot, SideCount> pots;  // in the order of the colours
};

// What comes after a level: the points, and then the question whether to keep the picture, which is
// seen behind it.
class PaintResult final : public Widget {
public:
    explicit PaintResult(const ScoreStarSystem::Result& result) : result(result) {}

    Event<> ScoreLeft;
    Event<bool> Answered;

    // Out of the score, like the button on it.
    Button& PutWayOut(Wording caption);
    void Ask(Wording question);

    void OnCreated() override;

private:
    void LeaveScore();

    const ScoreStarSystem::Result result;
    Ref<ScoreStarSystem> score;
    Ref<GameObject> question;
};

}  // namespace App
