#pragma once

#include "app/shell/Localization.h"

namespace App {

// The one that the phone speaks, or the closest that the app knows.
ELanguage PhoneLanguage();

}  // namespace App
