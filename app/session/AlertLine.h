#pragma once

#include <string_view>

#include "app/session/BrushingRecord.h"
#include "app/shell/GlobalSoundManager.h"

namespace App {

// What a brushing child reads and hears.
struct AlertLine {
    std::string_view Text;  // its key
    GlobalSoundManager::VoiceType Voice;
};

// The side counts only for one that is done or asked for.
AlertLine LineFor(BrushAlert alert, Direction side = Direction::NONE);

}  // namespace App
