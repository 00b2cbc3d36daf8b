#include "app/profiles/Profiles.h"

#include "app/profiles/GameData.h"
#include "app/shell/AppScenes.h"

namespace App {

void AddProfiles(AppScenes& app) {
    app.AddLasting<GameData>();
}

}  // namespace App
