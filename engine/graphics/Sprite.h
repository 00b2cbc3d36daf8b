#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/graphics/Picture.h"

namespace Engine {

struct SpriteInfo {
    std::string Name = {};
    std::shared_ptr<const Engine::Picture> Picture = {};
    Rect Part = {};             // of the picture, in its pixels; without size: all of it
    Vector2 Pivot{0.5f, 0.5f};  // the point that lies on the object's position, from 0 to 1
    Borders Border = {};        // in pixels; keeps its width when the sprite is drawn sliced
    float PixelsPerUnit = 100;
};

// A picture, or a part of one, ready to be shown. Copies are cheap and equal.
class Sprite {
public:
    Sprite() = default;  // shows nothing
    explicit Sprite(SpriteInfo info);
    explicit Sprite(std::shared_ptr<const Picture> picture) : Sprite(SpriteInfo{.Picture = std::move(picture)}) {}

    explicit operator bool() const { return info != nullptr; }
    const SpriteInfo* operator->() const { return info.get(); }
    bool operator==(const Sprite&) const = default;

    // In world units.
    Vector2 Size() const { return info != nullptr ? info->Part.Size / info->PixelsPerUnit : Vector2(); }

private:
    std::shared_ptr<const SpriteInfo> info;
};

}  // namespace Engine
