#pragma once

#include <vector>

#include "app/account/Account.h"
#include "app/menu/Menu.h"
#include "app/menu/Results.h"
#include "app/profiles/Profiles.h"
#include "app/session/Session.h"
#include "app/settings/Settings.h"
#include "app/shell/AppScenes.h"
#include "program/Games.h"

// What the app consists of above its shell, in the order in which it is built.
inline std::vector<void (*)(App::AppScenes&)> Rooms() {
    return {App::AddAccount,  App::AddProfiles, App::AddSession, App::AddMenu,
            App::AddSettings, App::AddResults,  AddGames};
}
