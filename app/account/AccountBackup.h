#pragma once

#include <optional>

#include "app/account/AccountInfo.h"

namespace App {

// What this phone has last heard of the account, as KeepAccountBackup has kept it.
std::optional<AccountInfo> ReadAccountBackup();

}  // namespace App
