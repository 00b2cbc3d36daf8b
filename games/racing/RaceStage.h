#pragma once

#include "engine/graphics/Camera.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"
#include "games/racing/RaceLoadout.h"

namespace App {

class CarScript;

// The garage behind the pages of the menu: a car on its stand, with its driver beside it.
class RaceStage final : public Component {
public:
    void Show(const RaceLoadout& loadout, bool isLocked);
    void Hide() const;
    void ComeFrom(float side) const;  // -1: from the left
    void Jump() const;                // it has changed
    void LookInside(bool isInside);   // where cars are decorated

    void OnCreated() override;
    void OnFrame() override;

private:
    Camera* camera = nullptr;
    SpriteRenderer* ground = nullptr;
    SpriteRenderer* workshop = nullptr;
    GameObject* stand = nullptr;
    CarScript* car = nullptr;
    SpriteRenderer* driver = nullptr;
    bool isInside = false;
};

}  // namespace App
