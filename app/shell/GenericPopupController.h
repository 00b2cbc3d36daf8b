#pragma once

#include "app/shell/Namespace.h"
#include "engine/scene/Receiver.h"

namespace App {

// How somebody has left a popup.
enum class PopupAnswer { Exit = -1, Cancel = 0, Confirm = 1 };

}  // namespace App
