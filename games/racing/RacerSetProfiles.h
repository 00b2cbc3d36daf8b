#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Everybody on this phone but the child who plays already: one of them can race against it.
class RacerSetProfiles final : public Widget {
public:
    Event<int> Chosen;  // with the slot

    void OnCreated() override;
};

}  // namespace App
