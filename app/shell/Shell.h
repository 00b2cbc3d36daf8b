#pragma once

#include "app/shell/Namespace.h"

namespace App {

class AppScenes;

// What every edition stands on: the way from one state of the app to the next (AppSystem), texts and
// languages, sounds, popups, and what pages are made of.
void AddShell(AppScenes& app);

}  // namespace App
