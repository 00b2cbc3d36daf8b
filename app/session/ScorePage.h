#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

class BonusCoinsPage;

// What a session has brought: the points, the best ever, today's tokens; and a feast when the
// points are the best ever.
class ScorePage final : public Widget {
public:
    void Show();

    void OnCreated() override;

private:
    void Continue();
    void ShowPoints();
    void CountUp(int points) const;

    void Leave();

    bool asksForOpinion = false;  // after a child's very first game

    Image* panel = nullptr;
    Image* mascot = nullptr;
    Label* scoreCaption = nullptr;
    Label* score = nullptr;
    Label* highScoreCaption = nullptr;
    Label* highScore = nullptr;
    Label* tokens = nullptr;
    Box* award = nullptr;
    BonusCoinsPage* bonus = nullptr;
};

}  // namespace App
