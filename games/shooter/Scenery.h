#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace App {

using Engine::Rect;

// The place of a round: its picture, as high as the screen, and what moves in it.
class Scenery final : public Engine::Component {
public:
    // What lies on a place, as resources/pictures/shooter/places.json tells.
    struct Thing {
        std::string Kind;
        std::string Picture;
        float X = 0;
        float Y = 0;
        float Size = 1;
        std::string Color;
    };
    using Places = std::map<std::string, std::vector<Thing>>;
    static Places ReadPlaces();
    // Whether there is such a kind of thing.
    static bool Knows(std::string_view kind);

    Scenery(std::string place, const Rect& area) : place(std::move(place)), area(area) {}

    // Colours the ground, as evening does.
    void SetLight(Engine::Color light) const { ground->Tint = light; }

    void OnCreated() override;

private:
    void Put(const Thing& thing);

    const std::string place;
    const Rect area;
    Engine::SpriteRenderer* ground = nullptr;
};

}  // namespace App
