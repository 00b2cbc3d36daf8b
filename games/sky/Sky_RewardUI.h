#pragma once

#include "engine/ui/Look.h"
#include "engine/ui/SameSize.h"
#include "games/sky/Sky_BrusherProfile.h"

namespace App {

// The nine rewards of a child with their tiers. Those that rose in the last flight pulse until the
// page is left; a tap tells what a reward is for, and how far the next tier is.
class Sky_RewardUI final : public Widget {
public:
    Event<> Closed;

    void OnCreated() override;
    void OnFrame() override;

private:
    using Reward = Sky_BrusherProfile::Reward;

    void PutReward(Reward reward, bool isNew);
    void ShowInfo(Reward reward);
    void GoBack();

    SameSize names;
    std::vector<GameObject*> pulsing;
    std::vector<GameObject*> shining;
    Ref<GameObject> info;
    float time = 0;
};

}  // namespace App
