#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

class UITimeScroller;

// How long the family brushes. Games, the brush and the backend go by it.
class BrushingTimePage final : public Widget {
public:
    void OnCreated() override;

private:
    void Button_ActivateTimerSettings();

    UITimeScroller* scroller = nullptr;
};

}  // namespace App
