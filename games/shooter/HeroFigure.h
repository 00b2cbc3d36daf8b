#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/GameObject.h"

namespace App {

// The child's hero in the middle of the place: it turns to the side that is brushed, flinches when an
// enemy gets through, and cheers at the end.
//
// There are no pictures that look to the left: those to the right are mirrored, and stay so until the
// next stroke to the right.
class HeroFigure final : public Component {
public:
    // The folder of its pictures, and how many it shows a second.
    HeroFigure(std::string pictures, float picturesPerSecond)
        : pictures(std::move(pictures)), secondsPerPicture(1 / picturesPerSecond) {}

    void Face(Direction side);
    void Hurt(bool isStun = false);
    // Neither hurt nor stunned.
    bool IsReady() const { return !isHurt; }
    void Cheer();
    // From the middle of the hero to the tip of what it holds.
    Vector2 GetAim(Direction side) const;
    // The same in its pictures, in hundreds of their pixels.
    static Vector2 GetTip(Direction side);
    bool LooksLeft() const { return body->FlipX; }

    void OnCreated() override;
    void OnFrame() override;

private:
    enum Look { Idle, Up, Down, Side, LookCount };
    static Look LookAt(Direction side);
    void Show(const std::vector<Sprite>& shown);

    const std::string pictures;
    const float secondsPerPicture;
    std::array<std::vector<Sprite>, LookCount> looks;
    std::array<std::vector<Sprite>, LookCount> hurts;
    std::vector<Sprite> cheers;

    SpriteRenderer* body = nullptr;
    SpriteRenderer* shock = nullptr;
    Direction side = Direction::NONE;
    const std::vector<Sprite>* playing = nullptr;
    std::size_t picture = 0;
    float time = 0;
    bool isHurt = false;
    bool isCheering = false;
};

}  // namespace App
