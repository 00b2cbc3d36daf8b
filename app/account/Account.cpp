/*
 * Registers the lasting parts of the account and the builder of the login scene; the client for
 * adults is added only where IsAdultApp() holds when its callback runs.
 */
#include "app/account/Account.h"

#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/MolarixAPIHandler.h"
#include "app/account/RemotePopup.h"
#include "app/account/StartLogin.h"
#include "app/account/UserAccount.h"

namespace App {

void AddAccount(AppScenes& app) {
    app.AddLasting<MolarixAPIHandler>();
    app.AddLasting([](GameObject& root) {
        if (IsAdultApp()) root.Add<MX_AdultAPIHandler>();
    });
    app.AddLasting<UserAccount>();
    app.AddLasting<RemotePopup>();
    app.Add(AppState::Login, BuildLogin);
}

}  // namespace App
