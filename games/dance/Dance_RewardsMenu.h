#pragma once

#include "games/dance/Dance_BrusherProfile.h"
#include "games/frame/GoalsPage.h"

namespace App {

// What the child who dances has reached: the medals of its level, each with what is still missing, and
// behind them all that it has danced so far.
class Dance_RewardsMenu final : public Widget {
public:
    explicit Dance_RewardsMenu(Dance_BrusherProfile& child) : child(child) {}

    Event<> Left;

    void OnCreated() override;

private:
    void ShowMedals();
    void ShowMedal(int index);
    void ShowStats();
    void LeaveStats();
    Box& OpenPage();

    Dance_BrusherProfile& child;
    std::vector<GoalsPage::Goal> goals;
    Ref<GameObject> page;
};

}  // namespace App
