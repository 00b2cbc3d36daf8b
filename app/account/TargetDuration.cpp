#include "app/account/TargetDuration.h"

#include "app/account/UserAccount.h"
#include "app/shell/Chronos.h"
#include "app/shell/Sdk.h"

namespace App {

void SetTargetDuration(int seconds) {
    Sdk().SetTargetSessionDuration(seconds, 1);
    Chronos::Relativify(seconds);
    UserAccount::Instance()->SendTargetDuration();
}

void TakeTargetDuration(int seconds) {
    if (!UserAccount::Instance()->IsTargetDurationUnsent()) Chronos::Relativify(seconds);
}

}  // namespace App
