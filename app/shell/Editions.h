#pragma once

#include <array>
#include <string_view>

#include "app/shell/AppState.h"

namespace App {

// The number of this release. Whose app is older than the stores' newest is told to update, or can't even go on.
// resources/version.txt numbers the brush SDK alone.
inline constexpr const char* AppVersion = "1.0.0";

// The seven products that this one program can be, in the order of AppType.
struct Edition {
    std::string_view Name;  // on the command line
    const char* Product;    // as people know it
    // In the phone's store, and in the Kindle's. The adults' app is not in that one; the kids' app stands in.
    std::string_view Package;
    std::string_view KindleItem;
    std::string_view ApiAppID;  // as the makers' services call it
};
inline constexpr std::array Editions{
    Edition{"glimmora", "Glimmora", "com.molarix.glimmora", "B0MOLARIX2", "Glimmora"},
    Edition{"magic", "Glimmora Magic", "com.molarix.magic", "B0MOLARIX3", "GlimmoraMagic"},
    Edition{"sky", "Glimmora Sky", "com.molarix.sky", "B0MOLARIX4", "GlimmoraSky"},
    Edition{"paint", "Glimmora Paint", "com.molarix.paint", "B0MOLARIX5", "GlimmoraPaint"},
    Edition{"dance", "Glimmora Dance", "com.molarix.dance", "B0MOLARIX6", "GlimmoraDance"},
    Edition{"kids", "Zenda Molarix", "com.molarix.kids", "B0MOLARIX1", "MiniGames"},
    Edition{"adults", "Molarix Adults", "com.molarix.app", "B0MOLARIX1", "AdultApp"},
};
static_assert(Editions.size() == static_cast<std::size_t>(AppType::ADULTAPP) + 1);
constexpr const Edition& EditionOf(AppType app) {
    return Editions[static_cast<std::size_t>(app)];
}

}  // namespace App
