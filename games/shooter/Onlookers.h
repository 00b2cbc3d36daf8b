#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/graphics/SpriteRenderer.h"
#include "engine/scene/Component.h"

namespace App {

// Friends who come to watch the hero, one in each quarter of a round, and jump with it at the end.
class Onlookers final : public Component {
public:
    explicit Onlookers(const Rect& area) : area(area) {}

    // From 0 to 1.
    void Come(float progress);
    void Cheer() { isCheering = true; }

    void OnCreated() override;
    void OnFrame() override;

private:
    static constexpr std::size_t Count = 4;

    const Rect area;
    std::array<SpriteRenderer*, Count> friends{};
    float time = 0;
    bool isCheering = false;
};

}  // namespace App
