#pragma once

#include <vector>

#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// Stars that sink and turn behind a page.
class FallingShapes final : public Engine::Widget {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    struct Shape {
        Engine::Image* Picture;
        float Speed;  // units a second
        float Spin;   // degrees a second
    };
    void Begin(Shape& shape, float height) const;

    std::vector<Shape> shapes;
};

}  // namespace App
