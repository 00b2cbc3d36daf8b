/*
 * Sets up the children's data, then their sync and lookup, as objects that outlast single scenes.
 */
#include "app/profiles/Profiles.h"

#include "app/profiles/ChildLookup.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/AppScenes.h"

namespace App {

void AddProfiles(AppScenes& app) {
    app.AddLasting<GameData>();
    app.AddLasting<ProfileSync>();
    app.AddLasting<ChildLookup>();
}

}  // namespace App
