/*
 * Fills in a missing part before the info becomes shared and constant; without a picture the
 * sprite stays empty.
 */
#include "engine/graphics/Sprite.h"

namespace Engine {

Sprite::Sprite(SpriteInfo given) {
    if (given.Picture == nullptr) return;
    if (given.Part.Size == Vector2()) given.Part = {{0, 0}, given.Picture->Size()};
    info = std::make_shared<const SpriteInfo>(std::move(given));
}

}  // namespace Engine
