/*
 * Chooses the text and the voice that go with a brushing alert. Only a finished side depends on
 * the direction; the other alerts return straight from the switch.
 */
#include "app/session/AlertLine.h"

#include <array>

namespace App {

using VoiceType = GlobalSoundManager::VoiceType;

AlertLine LineFor(BrushAlert alert, Direction side) {
    switch (alert) {
        case BrushAlert::GoodBrush:
            return {"_BrushAlert_GoodBrush", VoiceType::GoodBrush};
        case BrushAlert::GreatBrush:
            return {"_BrushAlert_GreatBrush", VoiceType::GreatBrush};
        case BrushAlert::ChangeSide:
            return {"_BrushAlert_ChangeSide", VoiceType::ChangeSide};
        case BrushAlert::SlowDown:
            return {"_BrushAlert_SlowDown", VoiceType::TooFast};
        case BrushAlert::SpeedUp:
            return {"_BrushAlert_SpeedUp", VoiceType::TooSlow};
        case BrushAlert::TooHard:
            return {"_InGame_BrushAlert_TooHard", VoiceType::TooHard};
        case BrushAlert::WrongSide:
            // An arrow shows the right side: "that's the wrong one" would sound as if it meant the arrow.
            return {"_BrushAlert_ThisSide", VoiceType::ChangeSide};
        case BrushAlert::BrushLost:
            return {"_MolarixConnectionError_NotFound_1_A", VoiceType::Connecting};
        case BrushAlert::KeepBrushing:
        // No alert gets the same line as the call to keep brushing, so the caller has a line to
        // show in this case too.
        case BrushAlert::None:
            return {"_BrushAlert_KeepBrushing", VoiceType::NotBrushing};
        case BrushAlert::SideComplete:
            // Leaves the switch for the table below. An alert without a case of its own would end
            // up there as well.
            break;
    }
    // ForSide gets just the list and the side, so the order of the entries ties each to its
    // direction.
    constexpr std::array lines{AlertLine{"_BrushAlert_SideComplete_Up", VoiceType::SideComplete_Up},
                               AlertLine{"_BrushAlert_SideComplete_Down", VoiceType::SideComplete_Down},
                               AlertLine{"_BrushAlert_SideComplete_Left", VoiceType::SideComplete_Left},
                               AlertLine{"_BrushAlert_SideComplete_Right", VoiceType::SideComplete_Right}};
    return ForSide(lines, side);
}

}  // namespace App
