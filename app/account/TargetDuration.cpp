#include "app/account/TargetDuration.h"

#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Chronos.h"
#include "app/shell/Sdk.h"

namespace App {

void SetTargetDuration(int seconds) {
    Sdk().SetTargetSessionDuration(seconds, 1);
    Chronos::Relativify(seconds);
    if (!AppStartHook::Current().HasInternetConnection()) return;
    if (AppStartHook::Current().IsAdultApp()) {
        MX_AdultAPIHandler::Instance()->UpdateBrushingTimer({seconds}, {});
    } else {
        MolarixAPIHandler::Instance()->UpdateTargetDuration();
    }
}

}  // namespace App
