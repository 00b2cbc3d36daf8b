#include "app/account/Account.h"

#include "app/account/MolarixAPIHandler.h"
#include "app/account/ServerDataLoader.h"
#include "app/account/UserAccount.h"

namespace App {

void AddAccount(AppScenes& app) {
    app.AddLasting<MolarixAPIHandler>();
    app.AddLasting<UserAccount>();
    app.AddLasting<ServerDataLoader>();
}

}  // namespace App
