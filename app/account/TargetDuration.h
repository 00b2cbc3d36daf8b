#pragma once

#include "app/shell/Namespace.h"

namespace App {

// How long a brushing shall last from now on: for the games, the brush and the backend.
void SetTargetDuration(int seconds);

}  // namespace App
