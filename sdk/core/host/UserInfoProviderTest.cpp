/*
 * Checks with a recording listener that a brush has its own user beside the app's and that only
 * real changes raise the event.
 */
#include "sdk/core/host/UserInfoProvider.h"

#include <gtest/gtest.h>

#include <vector>

#include "engine/core/Loop.h"

namespace Molarix::Mobile::SDK::Core {
namespace {

struct Listener : Engine::Tracked {
    std::vector<std::pair<DeviceHandle, UserInfo>> Changes;

    void OnUserInfoChanged(const DeviceHandle& handle, const UserInfo& userInfo) {
        Changes.push_back({handle, userInfo});
    }
};

TEST(UserInfoProvider, KeepsOneUserForEachBrushAndOneForTheApp) {
    Engine::Loop loop{{.VirtualTime = true, .Seed = 1}};
    UserInfoProvider users("parent");
    Listener listener;
    users.UserInfoChanged.Add(&listener, &Listener::OnUserInfoChanged);
    const DeviceHandle brush = DeviceHandle::New();

    EXPECT_EQ(users.GetUserInfo(), (UserInfo{"parent", ""}));
    // An unknown brush gives null and does not fall back to the app's user.
    EXPECT_EQ(users.GetUserInfo(brush), nullptr);

    users.SetUserInfo(brush, {"parent", "child"});
    // The same user again raises nothing, so three calls leave two changes in the list.
    users.SetUserInfo(brush, {"parent", "child"});
    users.SetUserInfo({"other", ""});
    EXPECT_EQ(listener.Changes, (std::vector<std::pair<DeviceHandle, UserInfo>>{{brush, {"parent", "child"}},
                                                                                {DeviceHandle(), {"other", ""}}}));
    // The change of the app's user in between has left the brush's entry alone.
    EXPECT_EQ(*users.GetUserInfo(brush), (UserInfo{"parent", "child"}));
}

}  // namespace
}  // namespace Molarix::Mobile::SDK::Core
