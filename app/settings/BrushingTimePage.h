#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Look.h"
#include "engine/ui/TouchArea.h"

namespace App {

class UITimeScroller;

// How long the family brushes. Games, the brush and the backend go by it.
class BrushingTimePage final : public Widget {
public:
    Event<> SwipedAway;  // to the right, which leads to the modes

    void OnCreated() override;

private:
    void Button_ActivateTimerSettings();
    void FeelSwipes(TouchArea& area);

    UITimeScroller* scroller = nullptr;
    Vector2 way;  // of the finger, since it came down
};

}  // namespace App
