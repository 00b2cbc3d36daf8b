#pragma once

#include "engine/core/Event.h"
#include "engine/storage/DataFolder.h"
#include "sim/backend/AdultsService.h"
#include "sim/backend/Call.h"
#include "sim/backend/ContentService.h"
#include "sim/backend/Dashboard.h"
#include "sim/backend/KidsService.h"
#include "sim/backend/SdkService.h"

namespace Sim {

// The maker's backend services, on this machine.
//
// What they are sent, they keep as files in a folder, where anybody can look at it; what they
// hand out is taken from there. Several programs can each have one on the same folder. Apps reach them within the
// process through a BackendLine, or over the network through a LocalServer.
class Backend : public Engine::Tracked {
public:
    explicit Backend(Engine::DataFolder& folder);

    SdkService Sdk;
    KidsService Kids;
    AdultsService Adults;
    Dashboard Parents;
    ContentService Content;

    // Trouble for apps that reach it over the network, also on their own demand:
    // "/trouble?seconds=20&status=503&logins=forgotten"; without values all is well again.
    std::chrono::seconds Delay{};
    int Status = 0;  // of every answer, instead of its own
    void ForgetLogins();

    Engine::Event<Call, Engine::HttpResponse> Answered;

    Engine::HttpResponse Answer(const Engine::HttpRequest& request);

private:
    Engine::HttpResponse Ask(const Call& call);
    Engine::HttpResponse MakeTrouble(const Call& call);

    Engine::DataFolder& folder;
};

}  // namespace Sim
