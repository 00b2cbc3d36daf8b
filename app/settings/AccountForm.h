#pragma once

#include <array>
#include <optional>
#include <string>

#include "app/account/AccountInfo.h"
#include "app/shell/Namespace.h"

namespace App {

// What somebody has typed on the page of the personal details, beside what the account says.
//
// It decides what is wrong, and what the backend has to be told.
struct AccountForm {
    enum Field { FirstName, LastName, Email, NewPassword, ConfirmPassword, CurrentPassword, FieldCount };
    struct Fault {
        AccountForm::Field Field;
        const char* Text;  // a key
    };

    std::array<std::string, FieldCount> Typed;
    bool NeedsLastName = true;

    // The first one, or nothing.
    std::optional<Fault> FindFault(const AccountInfo& account) const;
    bool HasNewPassword() const;
    // Nothing when all is as it was.
    std::optional<SubscriptionUserInfoUpdateData> FindChanges(const AccountInfo& account) const;
};

}  // namespace App
