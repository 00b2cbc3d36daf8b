/*
 * Keeps a map from handle to user and raises an event when an entry really changes. The
 * constructor fills the entry of the empty handle and nothing is erased, so the app-wide lookup
 * finds its user.
 */
#include "sdk/core/host/UserInfoProvider.h"

#include <utility>

#include "sdk/core/logging/Logger.h"

namespace Molarix::Mobile::SDK::Core {

UserInfoProvider::UserInfoProvider(std::string userId) : users{{DeviceHandle(), UserInfo{std::move(userId), ""}}} {}

const UserInfo* UserInfoProvider::GetUserInfo(const DeviceHandle& handle) const {
    const auto found = users.find(handle);
    return found != users.end() ? &found->second : nullptr;
}

void UserInfoProvider::SetUserInfo(const DeviceHandle& handle, const UserInfo& userInfo) {
    const UserInfo* previous = GetUserInfo(handle);
    if (previous != nullptr && *previous == userInfo) {
        LogDebug("User info did not change.");
        return;
    }
    LogDebug("User info changed.",
             {{"previousUserInfo", previous != nullptr ? LogValue(*previous) : nullptr}, {"userInfo", userInfo}});
    // Comes after the log line, because previous may point at this entry, and before the event, so
    // that a listener who asks gets the new user.
    users[handle] = userInfo;
    UserInfoChanged.Raise(handle, userInfo);
}

}  // namespace Molarix::Mobile::SDK::Core
