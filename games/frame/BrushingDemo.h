#pragma once

#include "app/shell/AppState.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// Shows without words how a side is brushed: a brush goes to and fro over a mouth, for as long as it
// is to be seen. It fills its box as far as a square does.
//
//     page.Put<BrushingDemo>(At(Anchor::Center, {}, {400, 400})).PlayAnimation(Direction::LEFT);
class BrushingDemo final : public Widget {
public:
    void PlayAnimation(Direction side);

    void OnCreated() override;
    void OnFrame() override;

private:
    void MoveBrush();

    Direction side = Direction::NONE;
    Image* mouth = nullptr;
    Image* brush = nullptr;
};

}  // namespace App
