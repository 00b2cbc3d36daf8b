#pragma once

#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/ui/Wording.h"

namespace App {

// A number with what it counts: "1 coin", "2 coins". The key has two further rows, with "_One" and with "_Few", as
// Slavic languages have a form of their own for 2, 3, 4, 22… In the others that row repeats the last one.
//
//     Key("_CONFIRMUNLOCK").With("%#PRICE#%", Counted(price, "_COINS"));
Wording Counted(int count, std::string_view key);

}  // namespace App
