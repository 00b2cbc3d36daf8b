#pragma once

#include <array>

#include "app/account/MolarixAPIHandler.h"
#include "app/settings/AccountForm.h"
#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"

namespace App {

class Form;
struct UserInfoResponseJSON;

// Changes the name, the e-mail address and the password; adults change only the name here.
class UserDetailsPage final : public Widget {
public:
    Event<> Finished;  // saved, and all about the account is up to date

    void OnCreated() override;

private:
    using AccountChange = MolarixAPIHandler::AccountChange;
    struct TypedField {
        InputField* Input = nullptr;
        Label* Fault = nullptr;
    };

    void PutField(Form& rows, AccountForm::Field field);
    void SaveChanges();
    void UpdateUserInfo(std::optional<std::string> oldPassword);
    void UpdatePasswordResponse(const Reply<AccountChange>& reply);
    void UpdateUserInfoResponse(const Reply<AccountChange>& reply);
    void AdultAccountUpdateResponse(const Reply<UserInfoResponseJSON>& reply);
    bool IsDone(const Reply<AccountChange>& reply);
    void TogglePasswordVisibility();
    void HighlightErrorField(const AccountForm::Fault& fault);

    void ShowSaved();
    void DetailsUpdatedPopupDismissed(PopupAnswer);
    void LogoutRequiredPopupDismissed(PopupAnswer);
    Task<> WaitForAccountInfoUpdate();

    std::array<TypedField, AccountForm::FieldCount> fields;
    AccountForm form;
    AccountInfo shown;  // as it was known when the page was opened
    std::vector<Image*> eyes;
    bool arePasswordsShown = false;
    bool isNewLoginNeeded = false;
    bool changesEmail = false;  // what is being saved
};

}  // namespace App
