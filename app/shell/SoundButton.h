#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Switches all sound off and on, and shows which it is.
Button& PutSoundButton(Ground ground, const Place& at);

}  // namespace App
