#pragma once

#include "app/shell/Namespace.h"

namespace App {

// The offer for parents over the game that has just ended; who closes it is back in the menu.
void ShowReferralAfterGame();

}  // namespace App
