#pragma once

#include "app/shell/AppState.h"
#include "engine/core/Task.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
}

namespace App {

// Where the brushing coach begins: by the button, or as soon as somebody switches an electric brush
// on.
class TrainingPage final : public Widget {
public:
    static constexpr AppState Coach = AppState::Game6;

    void OnCreated() override;
    void OnStart() override;
    void OnFrame() override;

private:
    Task<> StartCoachGame();

    Button* startTrainingButton = nullptr;
};

}  // namespace App
