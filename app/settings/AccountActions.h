#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/scene/Reply.h"

namespace App {

// What can be done with the account as a whole. It asks before, and signs out only after what was
// asked for has really happened.
class AccountActions final : public Component {
public:
    void Button_Account_Logout();
    void Button_Account_ResetPassword();
    void Button_Account_ContactSupport();
    void ButtonAction_TriggerAccountDelete();

private:
    void AccountLogout_PopupConfirm(PopupAnswer answer);
    Task<> SendAndLogOut();
    void LoseUnsentConfirm(PopupAnswer answer);
    void ResetPassword_PopupConfirm(PopupAnswer decision);
    void Account_PasswordResetResult(const Reply<bool>& reply);
    void EndLogin(PopupAnswer);
    void AccountDeleteConfirmCheckResult(PopupAnswer answer);
    void AccountDeleteSendRequestResult(const Reply<bool>& reply);
    void SignOut(PopupAnswer);
};

}  // namespace App
