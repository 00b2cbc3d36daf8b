#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// The way out of a game. It rests in grey, so that it doesn't call while somebody plays.
// At present only the gallery shows it.
Button& PutBackButton(Ground ground, const Place& at);

// Lights it up for three seconds: here you get out.
void ShowBackButton(const Button& button);

}  // namespace App
