#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace App {

// What parents can do in a bigger game: delete children, sign up for the parents' page, and go on to
// the settings, with language and flight mode. The list of children leads here, past the gate for
// grown-ups; it lies on a PageStack.
class GameParents final : public Widget {
public:
    void OnCreated() override;
};

}  // namespace App
