#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/shooter/Attack.h"

namespace App {

// Shows the enemies of an attack: how far they have come, how much life they have left, that they are
// hit or stunned, and how they go.
class EnemyFigures final : public Component {
public:
    struct Look {
        std::string Pictures;  // their folder
        Color Wounded;         // what they turn to as their life goes
        Color Shock;
    };

    // The rectangle is what is seen of the world.
    EnemyFigures(const Attack& attack, Look look, const Rect& area)
        : attack(attack), look(std::move(look)), area(area) {}

    // Of their pictures, when one of them swells.
    static float GetLargestScale(const Rect& area);

    Vector2 GetPlace(std::size_t enemy) const;
    // All who are left run back to where they came from.
    void Flee() { isFleeing = true; }

    void OnCreated() override;
    void OnFrame() override;

private:
    enum Way { Up, Down, Side, WayCount };
    struct Figure {
        GameObject* Object;
        SpriteRenderer* Body;
        GameObject* Bar;
        SpriteRenderer* Life;
        GameObject* Shock;
        GameObject* Sparkle;
        float Phase;  // of its walk, in pictures
    };

    Figure MakeFigure();
    void Show(Figure& figure, std::size_t index);
    void ShowLife(const Figure& figure, const Attack::Enemy& enemy) const;

    const Attack& attack;
    const Look look;
    const Rect area;
    float size = 1;  // of a figure, to its picture
    std::array<std::vector<Sprite>, WayCount> walks;
    std::array<std::vector<Sprite>, WayCount> hurts;
    std::vector<Sprite> ends;
    std::vector<Figure> figures;
    bool isFleeing = false;
    float flight = 0;  // seconds
};

}  // namespace App
