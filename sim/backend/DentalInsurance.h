#pragma once

#include <optional>
#include <string_view>

#include "engine/storage/DataFolder.h"
#include "sim/backend/Adult.h"
#include "sim/backend/Route.h"

namespace Sim {

// The insurance of the adults' app: who may have a policy gets one, and pays the dentist with the
// points of the brushings. It keeps the dentists' bills in the folder "bills".
class DentalInsurance {
public:
    explicit DentalInsurance(Engine::DataFolder& folder) : folder(folder) {}

    // Nothing when it isn't asked.
    std::optional<Engine::HttpResponse> Answer(Adult& adult, const Call& call, std::string_view path);

private:
    static const Route<DentalInsurance, Adult> Routes[];

    Engine::HttpResponse GetEligibility(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse GetCustomer(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse MakeCustomer(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse TakeClaim(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse TakeBill(Adult& adult, const Call& call, const Names&);

    Engine::DataFolder& folder;
};

}  // namespace Sim
