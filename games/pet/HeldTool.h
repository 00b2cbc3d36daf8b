#pragma once

#include <optional>

#include "app/shell/Namespace.h"
#include "engine/ui/Image.h"

namespace App {

// A loofah, a towel or a brush: a single finger anywhere on the screen takes it, and it goes back to its place
// soon after the finger has gone.
class HeldTool {
public:
    HeldTool() = default;
    // Rests where it is now.
    HeldTool(Image& picture, float waitBeforeReturn);

    // Once in a frame; whether somebody holds it.
    bool Follow(float seconds);
    // On its own way, whoever touches the screen.
    void GoHome(float seconds);

    Image& Picture() const { return *picture; }
    Vector2 GetPlace() const;

private:
    Image* picture = nullptr;
    Vector2 home;
    float wait = 0;
    float untilReturn = 0;
    std::optional<std::int64_t> finger;
};

}  // namespace App
