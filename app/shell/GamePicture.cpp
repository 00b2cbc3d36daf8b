#include "app/shell/GamePicture.h"

#include <array>

#include "engine/graphics/Pictures.h"

namespace App {

std::string GetPictureName(AppState game) {
    constexpr std::array<const char*, static_cast<std::size_t>(AppState::Count)> names{
        "",     "",     "block", "mix",      "runner", "map", "music", "coach", "football",
        "frog", "race", "pet",   "glimmora", "magic",  "sky", "paint", "dance"};
    return names[static_cast<std::size_t>(game)];
}

Sprite GetGamePicture(AppState game) {
    return GetPicture("tiles/" + GetPictureName(game));
}

}  // namespace App
