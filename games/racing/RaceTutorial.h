#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Explains the race, page by page, until the child has seen the last one.
class RaceTutorial final : public Widget {
public:
    Event<> Finished;

    void OnCreated() override;

private:
    void Turn(int by);

    int current = 0;
    Image* picture = nullptr;
    Label* text = nullptr;
};

}  // namespace App
