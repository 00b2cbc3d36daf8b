#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

namespace Engine {
class SoundSource;
}

namespace App {

class Derizoduve_AccessoriesScript;
class Derizoduve_NuboAnimations;

// How the pet eats, and how it shakes its head when it is full.
class Derizoduve_NuboEatingAnimation final : public Widget {
public:
    Event<> ChewingEnded;
    Event<> ShakingEnded;

    void OpenMouth();
    void CloseMouth();
    void StartEatingAnimation();
    void NotHungryAnim();
    bool IsChewing() const { return chewing > 0; }
    bool IsShaking() const { return shaking > 0; }

    void OnCreated() override;
    void OnFrame() override;

private:
    void Chew();
    void Shake();
    void Rest();

    Derizoduve_AccessoriesScript* figure = nullptr;
    Derizoduve_NuboAnimations* animations = nullptr;
    SoundSource* sound = nullptr;
    float chewing = 0;  // seconds left
    float shaking = 0;
};

}  // namespace App
