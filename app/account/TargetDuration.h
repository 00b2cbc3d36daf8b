#pragma once

#include "app/shell/Namespace.h"

namespace App {

// How long a brushing shall last from now on: for the games, the brush and the backend.
void SetTargetDuration(int seconds);
// What the backend says about it. One that was chosen here stays until the backend has got it.
void TakeTargetDuration(int seconds);

}  // namespace App
