#pragma once

#include "app/account/VersionInfo.h"
#include "app/shell/GenericPopupController.h"
#include "engine/core/Event.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace App {

class RegistManager;

// Finds out who uses the app: starts the SDK, offers a newer version, waits a moment for what the
// backend says about a remembered login, and asks for one where there is none. Whoever is new reads the manual.
//
//     StartLogin& login = canvas.Put<StartLogin>(Fill());
//     login.SignedIn.Add(this, &HomePage::OpenMenu);
class StartLogin final : public Widget {
public:
    // Somebody is signed in, and the app may go on. The kids' app goes to its menu if nobody listens.
    Event<> SignedIn;

    void OnStart() override;

private:
    void CheckAppVersionResult(const Reply<PopupVersionInfo>& reply);
    Task<> CheckRegistration();
    void ShowForm();
    void AccountStatusCheck();
    void PostLogin();
    void PostRegistration();
    void GoOnAfterSignUp(PopupAnswer = PopupAnswer::Confirm);

    SteadyTime waitsUntil;  // for the account
    Ref<RegistManager> form;
};

// The scene of the login.
void BuildLogin(GameObject& root);

}  // namespace App
