#pragma once

#include <array>

#include "engine/ui/Look.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace App {

class Paint_ImageColour;

// Chooses a crayon for each side of the mouth. Every crayon serves one side at most.
class Paint_SelectColour final : public Widget {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    void PutSide(std::size_t slot);
    void PutCrayon(std::size_t index);
    void SelectSide(std::size_t slot);
    void SetColor(std::size_t crayon);

    std::size_t slot = 0;
    std::array<Image*, SideCount> sides{};
    std::array<Image*, SideCount> rings{};
    std::array<Box*, 10> crayons{};
    std::array<float, 10> reached{};  // how far each lies out, from 0 to 1
    std::size_t chosen = 10;          // crayon that was taken last
    Label* tip = nullptr;
    Paint_ImageColour* picture = nullptr;
};

}  // namespace App
