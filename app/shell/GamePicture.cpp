#include "app/shell/GamePicture.h"

#include <array>

#include "app/shell/AppStartHook.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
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

Sprite GetLogo() {
    const AppType edition = AppStartHook::Current().GetCurrentApp();
    if (edition == AppType::MOLARIXAPP) return GetPicture("brand/logo");
    if (edition == AppType::ADULTAPP) return GetPicture("brand-adult/logo");
    return GetPicture("brand/" + ToLower(EnumName(edition)));
}

}  // namespace App
