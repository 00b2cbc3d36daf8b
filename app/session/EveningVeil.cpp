/*
 * Lays one tinted sprite over a scene and sets its strength by progress.
 */
#include "app/session/EveningVeil.h"

#include "engine/scene/GameObject.h"
#include "engine/ui/Shapes.h"

namespace App {

void EveningVeil::OnCreated() {
    veil = &Object().Add<SpriteRenderer>(Shapes::Rounded(2));
    veil->IsSliced = true;
    veil->Size = size * 1.1f;
    veil->OrderInLayer = order;
    Show(0);
}

void EveningVeil::Show(float progress) const {
    // Squared, so half way shows a quarter of the alpha.
    veil->Tint = light.WithAlpha(light.A * progress * progress);
}

}  // namespace App
