#pragma once

#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "games/dance/Dance_BrusherProfile.h"

namespace App {

class Dance_BackGroundManager;
class Dance_Dancer;

// A new level: its stage opens behind the dancer, who celebrates on it at once.
class Dance_LevelUpAnimation final : public Component {
public:
    Dance_LevelUpAnimation(const Dance_BrusherProfile& child, Dance_Dancer& dancer, Dance_BackGroundManager& stage)
        : child(child), dancer(dancer), stage(stage) {}

    Event<> Left;

    void OnStart() override;

private:
    Task<> Celebrate();

    const Dance_BrusherProfile& child;
    Dance_Dancer& dancer;
    Dance_BackGroundManager& stage;
};

}  // namespace App
