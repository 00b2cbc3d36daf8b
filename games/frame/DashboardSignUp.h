#pragma once

#include <string>
#include <string_view>

#include "app/session/StayInMenu.h"
#include "app/shell/Form.h"
#include "engine/core/Task.h"
#include "engine/scene/Reply.h"
#include "games/frame/DashboardForm.h"

namespace App {

// The form with which parents sign up for their dashboard, and take the family's brushes along. Who
// has an account there can log in, or ask for a new password.
//
// A refusal is only said: nobody is signed out of the app for it.
class DashboardSignUp final : public Widget {
public:
    void OnCreated() override;

private:
    Form OpenForm(std::string title);
    void OpenSignUp();
    void OpenLogin();
    InputField& PutEmail(Form& form);

    Task<> FindCountry();
    void SignUp();
    void LogIn();
    void Reset();
    // Says what the dashboard answers, by the texts that it knows.
    Task<> Send(std::string path, std::string body);
    void ShowDone(std::string text);
    void Say(std::string_view key, bool isGood = false);

    const StayInMenu stay;
    std::string typedEmail;
    Ref<GameObject> page;
    InputField* firstName = nullptr;
    InputField* lastName = nullptr;
    InputField* email = nullptr;
    InputField* password = nullptr;
    InputField* countryCode = nullptr;
    InputField* phone = nullptr;
    Toggle* terms = nullptr;
    Label* message = nullptr;
};

}  // namespace App
