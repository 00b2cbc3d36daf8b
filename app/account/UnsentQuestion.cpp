#include "app/account/UnsentQuestion.h"

#include <utility>

#include "app/shell/GlobalUIController.h"
#include "app/shell/Texts.h"

namespace App {

void AskToLose(const std::vector<std::string>& unsent, Receiver<PopupAnswer> answered, Wording confirmLabel) {
    std::string things;
    for (const std::string& thing : unsent) things += "\n" + Text(thing);
    GlobalUIController::ShowConfirmationMessage(Key("_Logout_Unsent").With("%#THINGS#%", things), std::move(answered),
                                                std::move(confirmLabel));
}

}  // namespace App
