#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"
#include "games/frame/TutorialPages.h"

namespace App {

// How the game is danced, slide by slide; after the last one comes the first.
class Dance_StaticTutorialManager final : public Widget {
public:
    // The most important slides, for somebody who is here for the first time.
    static std::vector<TutorialPages::Page> GetFirstSteps();

    Event<> Left;

    void OnCreated() override;

private:
    void ButtonNextSlide(int way);
    void DisplaySlide();

    int currentSlide = 0;
    Box* picture = nullptr;
    Label* text = nullptr;
    Label* count = nullptr;
    Ref<GameObject> shown;
};

}  // namespace App
