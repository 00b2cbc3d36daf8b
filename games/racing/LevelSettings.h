#pragma once

#include <array>
#include <string_view>

#include "app/shell/Namespace.h"

namespace App {

// What the tracks differ in, besides their pictures; in the order of the catalogue.
struct LevelSettings {
    enum class Weathers { Snow, Rain, None };

    std::string_view Obstacle;  // its pictures
    Weathers Weather;
    std::string_view Music;
    bool IsUnderwater = false;

    static const LevelSettings& Of(int level);
};

inline const LevelSettings& LevelSettings::Of(int level) {
    using enum Weathers;
    static constexpr std::array Levels{
        LevelSettings{"rock", Snow, "winter_v2"},                      // Winter
        LevelSettings{"rock", None, "Lava_world_Volcano Adventures"},  // Lava
        LevelSettings{"trash", None, "Beach"},                         // Pirate
        LevelSettings{"trash", None, "Summer"},                        // Summer
        LevelSettings{"rock", Rain, "African Celebration_cut"},        // Jungle
        LevelSettings{"fog", None, "In the Clouds"},                   // Clouds
        LevelSettings{"trash", None, "Soft_Dreams_underwater", true},  // Underwater
    };
    return Levels[static_cast<std::size_t>(level)];
}

}  // namespace App
