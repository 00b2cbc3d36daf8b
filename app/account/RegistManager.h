#pragma once

#include <functional>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "app/account/AccountInfo.h"
#include "app/account/AdultRecords.h"
#include "app/shell/Form.h"
#include "app/shell/GenericPopupController.h"
#include "engine/core/Event.h"
#include "engine/scene/Reply.h"

namespace App {

// The form in which parents log in, make an account or ask for a new password.
//
// It stores the account as soon as the backend has answered. The app goes on when the message
// about that has been closed; adults get none.
class RegistManager final : public Widget {
public:
    Event<> LoggedIn;
    Event<> Registered;
    static void ShowRegistrationComplete(const Receiver<PopupAnswer>& closed);

    void OnCreated() override;

private:
    // What a new password needs, with a mark that shows whether it has it.
    struct Condition {
        Image* Mark;
        Label* Text;
    };

    void OpenRegistPage();
    void OpenLoginPage();
    void OpenResetPage();
    void Clear();
    Form OpenForm(std::string header);
    void FinishForm(const Form& form);
    void PutEmail(Form& form);

    // The key of what is wrong with the form, or nothing.
    std::string_view FindRegistrationError() const;
    std::string_view FindLoginError() const;
    // True when there is one. An error that is repeated gives a start.
    bool ShowError(std::string_view key);
    // As somebody leaves a field, without a sound.
    void ShowFieldError(std::string_view key);
    // Once it is no longer true.
    void ForgetError(std::string_view key);
    void ShowRefusal(std::span<const std::pair<std::string_view, std::string_view>> refusals, const Failure& failure);
    void ShowConditions(const Sprite& unmet);

    void SignUp();
    void SignUpResponse(const Reply<AccountInfo>& reply);
    void FinishSignUp(const AccountInfo& account);
    void MXA_RegistrationResponse(const Reply<UserInfoResponseJSON>& reply);
    void TellRegistration(PopupAnswer) { Registered.Raise(); }

    void Login();
    void LoginResponse(const Reply<AccountInfo>& reply);
    void MXA_LoginResponse(const Reply<UserInfoResponseJSON>& reply);
    void FinishLogin(const AccountInfo& account);
    void TellLogin(PopupAnswer) { LoggedIn.Raise(); }

    // The terms have changed since somebody was here.
    void ShowAgreeTermsPopup();
    void CloseTerms();
    void UpdateTerms();
    void TermsResponse(const Reply<AccountInfo>& reply);

    // Goes on with a login, unless that would lose what somebody else here has reached, and is not wanted.
    void KeepLogin(const std::string& userId, std::function<void()> keep);
    void LoseUnsentConfirm(PopupAnswer answer);

    void Reset();
    void ResetPasswordResponse(const Reply<bool>& reply);

    Ref<GameObject> page;
    Label* message = nullptr;
    InputField* firstName = nullptr;
    InputField* lastName = nullptr;
    InputField* email = nullptr;
    std::pair<std::string, std::string> typedNames;  // go along from one form to the next, as the address does
    std::string typedEmail;
    InputField* password = nullptr;
    InputField* confirmation = nullptr;
    std::vector<Condition> conditions;
    Toggle* terms = nullptr;
    Toggle* privacy = nullptr;
    Toggle* marketing = nullptr;
    std::string errorKey;
    Ref<GameObject> termsPopup;
    Label* messageBelow = nullptr;  // of the form that the terms cover
    AccountInfo waitingForTerms;
    std::function<void()> keepLogin;  // while somebody is asked
};

}  // namespace App
