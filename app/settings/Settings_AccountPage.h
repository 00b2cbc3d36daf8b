#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

class AccountActions;

// Who is signed in, with which brush, and the ways to help and out.
class Settings_AccountPage final : public Widget {
public:
    Event<> DetailsWanted;
    Event<> ReferralWanted;

    void OnCreated() override;
};

}  // namespace App
