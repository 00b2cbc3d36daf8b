#pragma once

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// The small ring over a page that waits for the backend; every page shows it from its request to the
// answer. Meanwhile no popup about brushes comes up. While the app itself is busy, with the account or
// on its way to a game, the GlobalUIController has a ring of its own.
class LoadingOverlay final : public SingleInstance<LoadingOverlay> {
public:
    static void Show(bool show = true);
    static void Hide() { Show(false); }
    static bool IsShown();

private:
    void OnFirstCreated() override;
};

}  // namespace App
