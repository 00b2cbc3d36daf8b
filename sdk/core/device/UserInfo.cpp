/*
 * Renders the two ids as one JSON object, through the log's own context type.
 */
#include "sdk/core/device/UserInfo.h"

#include "sdk/core/logging/LogContext.h"

namespace Molarix::Mobile::SDK::Core {

std::string UserInfo::ToString() const {
    return LogContext{{"UserId", UserId}, {"ProfileId", ProfileId}}.JSON();
}

}  // namespace Molarix::Mobile::SDK::Core
