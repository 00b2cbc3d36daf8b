#pragma once

#include <array>
#include <vector>

#include "engine/scene/SingleInstance.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace App {

// What the menu and the level of one visit tell each other.
class Paint_GameColor final : public SingleInstance<Paint_GameColor> {
public:
    // None is near white or the outline, and any two are told apart at a glance.
    static constexpr std::array Crayons{
        Color::Rgb(0xf25c54), Color::Rgb(0xff9f40), Color::Rgb(0xffcf3d), Color::Rgb(0x8fd14f), Color::Rgb(0x2fae7d),
        Color::Rgb(0x45c4e0), Color::Rgb(0x4a7fe0), Color::Rgb(0x9a6be0), Color::Rgb(0xf58bc0), Color::Rgb(0xb77a4b)};

    PaintColours Colours = Draw();  // of the picture that is painted next
    bool HasNewChapter = false;     // which the menu has to celebrate
    std::vector<int> NewRewards;    // of the last level
    bool GoesToRewards = false;     // the child wants to see them
    bool HasFailed = false;         // the picture could not be opened

    // Four crayons at random.
    static PaintColours Draw();
};

}  // namespace App
