#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// What parents can do in a bigger game: delete children, sign up for the parents' page, and go on to
// the settings, with language and flight mode. The list of children leads here, past the gate for
// grown-ups; it lies on a PageStack.
class GameParents final : public Widget {
public:
    // The gate, and these pages behind it. A game's own button can be the way there.
    static void PutEntry(Ground page, Button* way = nullptr);

    void OnCreated() override;
};

}  // namespace App
