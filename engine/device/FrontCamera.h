#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <vector>

namespace Engine {

// What a camera has seen at one moment: red, green, blue and alpha of each dot, beginning with the
// lower left one.
struct CameraImage {
    int Width = 0;
    int Height = 0;
    std::vector<std::uint8_t> Dots;
};

// The camera that looks at whoever looks at the screen. It runs as long as it exists.
class FrontCamera {
public:
    virtual ~FrontCamera() = default;
    // What it has seen since the last call; nothing while it warms up or has seen nothing new.
    virtual std::optional<CameraImage> TakeImage() = 0;

    // The last camera of this machine that can be used; nothing where there is none.
    static std::unique_ptr<FrontCamera> OfThisMachine();
};

}  // namespace Engine
