/*
 * Builds the path of a picture from a game's entry or from the running edition, and fetches it by
 * GetPicture.
 */
#include "app/shell/GamePicture.h"

#include <string>

#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Game.h"
#include "engine/core/EnumName.h"
#include "engine/core/Text.h"
#include "engine/graphics/Pictures.h"

namespace App {

Sprite GetGamePicture(AppState game) {
    const Game& shown = AppScenes::Current().GetGame(game);
    // With Picture "frog", an empty Tile gives "tiles/frog"; a seasonal Tile takes its place.
    return GetPicture("tiles/" + std::string(shown.Tile.empty() ? shown.Picture : shown.Tile));
}

Sprite GetLogo() {
    const AppType edition = AppStartHook::Current().GetCurrentApp();
    if (edition == AppType::MOLARIXAPP) return GetPicture("brand/logo");
    if (edition == AppType::ADULTAPP) return GetPicture("brand-adult/logo");
    // MAGIC, for one, gives "brand/magic".
    return GetPicture("brand/" + ToLower(EnumName(edition)));
}

}  // namespace App
