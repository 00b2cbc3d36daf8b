#pragma once

#include <string>
#include <vector>

#include "app/shell/GenericPopupController.h"

namespace App {

// Names what the backend has not got yet, and asks whether it may be lost. It comes as
// AppStartHook::FindUnsent tells it.
void AskToLose(const std::vector<std::string>& unsent, Receiver<PopupAnswer> answered, Wording confirmLabel);

}  // namespace App
