#pragma once

#include <map>
#include <string>

#include "engine/core/Event.h"
#include "sdk/core/device/DeviceHandle.h"
#include "sdk/core/device/UserInfo.h"

namespace Molarix::Mobile::SDK::Core {

// Knows who uses the app and who brushes with which brush.
//
// The app-wide user stands under the empty handle, also in the event.
class UserInfoProvider {
public:
    explicit UserInfoProvider(std::string userId);

    Engine::Event<DeviceHandle, UserInfo> UserInfoChanged;

    const UserInfo& GetUserInfo() const { return users.at({}); }
    // Nothing for a brush whose user was never set.
    const UserInfo* GetUserInfo(const DeviceHandle& handle) const;

    void SetUserInfo(const UserInfo& userInfo) { SetUserInfo({}, userInfo); }
    void SetUserInfo(const DeviceHandle& handle, const UserInfo& userInfo);

private:
    std::map<DeviceHandle, UserInfo> users;
};

}  // namespace Molarix::Mobile::SDK::Core
