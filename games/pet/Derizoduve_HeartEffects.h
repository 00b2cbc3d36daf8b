#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Image.h"
#include "engine/ui/Widget.h"

namespace Engine {
class SoundSource;
}

namespace App {

// Hearts that rise from whoever is happy, burst and are gone.
class Derizoduve_HeartEffects final : public Widget {
public:
    void StartHearts();
    void StopHeartAnim();
    bool IsRunning() const { return isRunning; }

    void OnCreated() override;
    void OnFrame() override;
    void OnDisabled() override { StopHeartAnim(); }

private:
    void Put(Image& heart) const;

    std::vector<Image*> hearts;
    SoundSource* sound = nullptr;
    bool isRunning = false;
    float alpha = 0;
    float burst = 0;  // in pictures of a burst
};

}  // namespace App
