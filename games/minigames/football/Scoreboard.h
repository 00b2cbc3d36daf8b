#pragma once

#include "app/shell/AppState.h"
#include "engine/ui/Look.h"

namespace App {

// Says which side counts now, how long that goes on, and how many goals there are. The bar under it
// grows up to the ball, from where on it will be a goal.
class Scoreboard final : public Widget {
public:
    static constexpr Vector2 Size{810, 351};

    void SetDirection(Direction side);
    // The share is of the whole interval.
    void Show(float brushedShare, int secondsLeft, int goals);

    void OnCreated() override;

private:
    Label* goals = nullptr;
    Box* asked = nullptr;  // the side and its time, from the first one on
    Label* seconds = nullptr;
    Label* name = nullptr;
    Image* arrow = nullptr;
    Image* brushed = nullptr;
    Image* ball = nullptr;
    bool isGoal = false;  // if the shot came now
};

}  // namespace App
