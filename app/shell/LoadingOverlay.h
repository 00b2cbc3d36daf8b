#pragma once

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// The small ring over a page that waits for the backend. Meanwhile no popup about brushes comes up.
class LoadingOverlay final : public SingleInstance<LoadingOverlay> {
public:
    static void Show(bool show = true);
    static void Hide() { Show(false); }
    static bool IsShown();

private:
    void OnFirstCreated() override;
};

}  // namespace App
