/*
 * Puts a shade with a ring on a canvas of its own and switches both together. Show and IsShown
 * find the shade as child 0, so nothing may be put before it. Without an instance, Show does
 * nothing.
 */
#include "app/shell/LoadingOverlay.h"

#include "app/shell/AppCanvas.h"
#include "app/shell/LoadingRing.h"
#include "engine/ui/BackKey.h"

namespace App {

void LoadingOverlay::Show(bool show) {
    if (Instance() != nullptr) Instance()->Object().Child(0).SetActive(show);
}

bool LoadingOverlay::IsShown() {
    return Instance() != nullptr && Instance()->Object().Child(0).IsActive();
}

void LoadingOverlay::OnFirstCreated() {
    Object().Name = "LoadingOverlay";
    Image& shade = AddCanvas(Object(), Cover::Loader).Put<Image>(Fill(), Palette::Ink.WithAlpha(0.25f));
    shade.Put<LoadingRing>(At(Anchor::Center, {0, 0}, {160, 160}));
    shade.Object().Add<BackKey>();  // nobody leaves a page that waits
    shade.Object().SetActive(false);
}

}  // namespace App
