/*
 * Checks the typed details against the account and works out which of them are new. FindFault
 * tests its rules in a fixed order and stops at the first one broken, naming the field to point
 * at. FindChanges covers names and email only, so a new password has to be noticed through
 * HasNewPassword.
 */
#include "app/settings/AccountForm.h"

#include "app/account/LoginRules.h"
#include "engine/core/Text.h"

namespace App {

std::optional<AccountForm::Fault> AccountForm::FindFault(const AccountInfo& account) const {
    const auto isBlank = [this](Field field) { return Trim(Typed[field]).empty(); };
    for (const Field name : {FirstName, LastName}) {
        if (isBlank(name) && (name == FirstName || NeedsLastName))
            return Fault{name, "_SettingsPage_Account_UserDetails_Alert_EmptyFieldError"};
    }
    const bool hasNewEmail = Trim(Typed[Email]) != account.email;
    if (hasNewEmail && !IsValidEmail(Typed[Email])) return Fault{Email, "_Login_Error_InvalidEmail"};
    if (HasNewPassword() && (Typed[NewPassword] != Typed[ConfirmPassword] || isBlank(NewPassword))) {
        return Fault{ConfirmPassword, "_SettingsPage_Account_UserDetails_Alert_ConfirmPasswordError"};
    }
    // A new name alone needs no password, but a new email or password does.
    if ((hasNewEmail || HasNewPassword()) && isBlank(CurrentPassword)) {
        return Fault{CurrentPassword, "_SettingsPage_Account_UserDetails_Alert_InvalidExistingPasswordError"};
    }
    if (!HasNewPassword()) return std::nullopt;
    // Reached only with a current password typed, so two empty fields never count as the same
    // password.
    if (Typed[NewPassword] == Typed[CurrentPassword]) {
        return Fault{NewPassword, "_SettingsPage_Account_UserDetails_Alert_SamePasswordError"};
    }
    if (!IsValidKidsPassword(Typed[NewPassword])) return Fault{NewPassword, "_Login_Error_PasswordRequirements"};
    return std::nullopt;
}

// Blanks alone are none.
bool AccountForm::HasNewPassword() const {
    // One field is enough, so that a confirmation typed without a new password is still reported
    // as a mismatch.
    return !Trim(Typed[NewPassword]).empty() || !Trim(Typed[ConfirmPassword]).empty();
}

std::optional<SubscriptionUserInfoUpdateData> AccountForm::FindChanges(const AccountInfo& account) const {
    // A field left as it was stays empty in the result. If only the last name differs, just
    // last_name is filled.
    const auto changed = [](std::string_view typed, const std::string& known) {
        return typed != known ? std::optional(std::string(typed)) : std::nullopt;
    };
    SubscriptionUserInfoUpdateData changes{.first_name = changed(Typed[FirstName], account.first_name),
                                           .last_name = changed(Typed[LastName], account.last_name),
                                           .email = changed(Trim(Typed[Email]), account.email)};
    if (!changes.first_name && !changes.last_name && !changes.email) return std::nullopt;
    return changes;
}

}  // namespace App
