#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"
#include "engine/graphics/AddPicture.h"
#include "engine/graphics/ParticleSystem.h"
#include "engine/ui/Canvas.h"

namespace App {

// What the small games play in: a world with a ground and a camera, upright, 19.2 units high, so
// that a picture is as large as on a page.
//
//     Playground& ground = root.Add<Playground>("grounds/map");
//     ground.AddPicture(GetPicture("map/node"), {0, 2}, 3);
class Playground final : public Component {
public:
    // Without a ground the game puts its own.
    explicit Playground(std::string ground) : groundName(std::move(ground)) {}

    // The middle of what is seen, at most as wide as a phone. Its topmost 3.4 units belong to time,
    // score and the sides of the mouth.
    static Rect Area();

    // What has a higher order covers the others.
    SpriteRenderer& AddPicture(Sprite picture, Vector2 position, int order = 0) const;
    // A token that turns, for the game to show where it can be won. It is hidden at first.
    SpriteRenderer& AddToken(int order) const;

    // Things that rise from all over an area and fade, as many as its rate says: none at first.
    ParticleSystem& AddRising(const Sprite& picture, const Rect& area, int order) const;

    // Colours the ground, as evening does.
    void SetLight(Color light) const;

    // Little things that burst away from there, and vanish.
    void Burst(Vector2 position, const Sprite& picture, Color tint, int count = 12, float size = 1) const;
    // Points that rise from where they were won.
    void ShowPoints(Vector2 position, int points) const;
    // Stars and confetti all over: the game is done.
    void Celebrate() const;
    // The child has won a token there: it grows and flies up. False once today's have all been won.
    bool GiveToken(Vector2 position) const;

    void OnCreated() override;

private:
    const std::string groundName;
    SpriteRenderer* shownGround = nullptr;
    Canvas* canvas = nullptr;
};

}  // namespace App
