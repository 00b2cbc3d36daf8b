#pragma once

#include <string>

namespace Molarix::Mobile::SDK::Core {

// Whose brushing it is: the signed-in user, and the child's profile where there is one.
struct UserInfo {
    std::string UserId;
    std::string ProfileId;

    std::string ToString() const;
    bool operator==(const UserInfo&) const = default;
};

}  // namespace Molarix::Mobile::SDK::Core
