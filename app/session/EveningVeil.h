#pragma once

#include "app/shell/Namespace.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace App {

// Lies over the land of a larger game, and lets evening come while the child brushes. For a single
// picture there is DayLight.
class EveningVeil final : public Component {
public:
    // What has a higher order stays bright. The colour is that of the last moment, with its strength.
    EveningVeil(Vector2 size, int order, Color light) : size(size), order(order), light(light) {}

    // From 0 to 1.
    void Show(float progress) const;

    void OnCreated() override;

private:
    const Vector2 size;
    const int order;
    const Color light;
    SpriteRenderer* veil = nullptr;
};

}  // namespace App
