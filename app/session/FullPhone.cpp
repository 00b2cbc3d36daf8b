#include "app/session/FullPhone.h"

#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "engine/storage/Settings.h"

namespace App {

// The recording of a brushing takes more room than the settings with what the child has reached. Those also
// remember, written or not, that it was said.
void TellIfPhoneIsFull() {
    constexpr std::string_view toldKey = "FullPhoneTold";
    Settings& settings = Services::Current().Settings;
    if (settings.Save() && !Sdk().HasUnstoredSessions()) return settings.Delete(toldKey);
    if (settings.Has(toldKey)) return;
    settings.Set(toldKey, 1);
    GlobalUIController::ShowTextAlert(Key("_MainMenu_GameDownload_NoSpace"));
}

}  // namespace App
