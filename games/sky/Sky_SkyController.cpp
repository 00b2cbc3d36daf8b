#include "games/sky/Sky_SkyController.h"

#include <fmt/format.h>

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

void Sky_SkyController::OnLateFrame() {
    const Rect seen = camera.SeenArea(-camera.Object().WorldPosition().Z);
    sky->Size = Vector2(seen.Size.X * 1.2f, seen.Size.Y);
    Object().Transform.Position = seen.Center();
}

}  // namespace App
