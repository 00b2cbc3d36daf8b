#include "games/sky/Sky_SkyController.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/graphics/Pictures.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace App {

// It may well be Christmas in the evening, but that flight is by day.
void Sky_SkyController::OnStart() {
    sky = &Object().Add<SpriteRenderer>(
        GetPicture(fmt::format("grounds/sky-{}", world.IsChristmas ? "christmas" : world.Light())));
    sky->OrderInLayer = 0;
    OnLateFrame();
}

// On screens of other shapes its right or its edges above and below are cut off: the sun, on its left, stays round.
void Sky_SkyController::OnLateFrame() {
    const Rect seen = camera.SeenArea(-camera.Object().WorldPosition().Z);
    const Vector2 whole = sky->Sprite.Size();
    const Vector2 needed(seen.Size.X * 1.2f, seen.Size.Y);
    const Vector2 size = whole * std::max(needed.X / whole.X, needed.Y / whole.Y);
    sky->Size = size;
    Object().Transform.Position = seen.Center() + Vector2((size.X - needed.X) / 2, 0);
}

}  // namespace App
