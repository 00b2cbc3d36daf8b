#pragma once

#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// Bubbles that rise, or rain or snow that falls, all over its box. Touches go through. It stops snowing while nobody
// watches the screen.
//
//     page.Put<Weather>(Fill(), Weather::Kind::Snow);
class Weather final : public Widget {
public:
    enum class Kind { Bubbles, Rain, Snow };

    explicit Weather(Kind kind) : kind(kind) {}

    void OnCreated() override;
    void OnFixedStep() override;

private:
    float RandomX() const;

    struct Piece {
        Image* Shown;
        Vector2 Place;
    };

    const Kind kind;
    std::vector<Piece> pieces;
    int steps = 0;
    float shownCount = 0;     // drops come one by one
    Image* clouds = nullptr;  // what darkens the page while it rains
};

}  // namespace App
