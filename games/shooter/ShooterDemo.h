#pragma once

#include <vector>

#include "games/shooter/Shooter.h"

namespace App {

// Shows without words what brushing a side does: an enemy comes, the hero turns
// to it, the beam is weak first and then strong, and the enemy goes. Again and
// again.
class ShooterDemo final : public Widget {
public:
    ShooterDemo(const Shooter& game, int heroImage, Direction side) : game(game), heroImage(heroImage), side(side) {}

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutBeam(Ground stage, float square);
    void Show();

    const Shooter& game;
    const int heroImage;
    const Direction side;
    std::vector<Sprite> idle;
    std::vector<Sprite> shooting;
    std::vector<Sprite> walking;
    std::vector<Sprite> hurt;
    std::vector<Sprite> going;
    std::vector<Sprite> shining;
    Image* hero = nullptr;
    Image* enemy = nullptr;
    Image* beam = nullptr;
    float time = 0;
};

}  // namespace App
