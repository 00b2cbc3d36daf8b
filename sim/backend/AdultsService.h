/*
 * Holds the accounts of the adults' app together with the reports and the insurance that answer
 * for them. Refresh has to come before Answer if changes on the disk are to be seen. Answer then
 * finds the account and the handler, while Take adds sessions that arrive by another way.
 */
#pragma once

#include <string_view>

#include "sim/backend/Accounts.h"
#include "sim/backend/Adult.h"
#include "sim/backend/AdultReports.h"
#include "sim/backend/DentalInsurance.h"
#include "sim/backend/Route.h"

namespace Sim {

// The backend of the adults' app. Each adult is a file in the folder "adults"; the questions of the
// quiz are taken from "news/quiz.json".
class AdultsService {
public:
    static constexpr std::string_view Prefix = "/adults/api/v1/";

    explicit AdultsService(Engine::DataFolder& folder)
        : folder(folder), adults(folder, "adults"), reports(adults), insurance(folder) {}

    // The path of the call has to start with Prefix.
    Engine::HttpResponse Answer(const Call& call);
    void Refresh() { adults.Refresh(); }
    // A session that the SDK has sent.
    void Take(const FiledBrushing& brushing);
    void ForgetLogins() { adults.ForgetLogins(); }

private:
    static const Route<AdultsService, Adult> Routes[];

    // These are called without a token, so they look for the account themselves.
    Engine::HttpResponse Register(const Call& call);
    Engine::HttpResponse LogIn(const Call& call);
    Engine::HttpResponse ResetPassword(const Call& call);

    // From here on Answer has found the account by its token and also does the saving.
    Engine::HttpResponse GetUser(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse ChangeUser(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse TakeRecord(Adult&, const Call& call, const Names&);

    Engine::HttpResponse GetPoints(Adult& adult, const Call&, const Names&);

    Engine::HttpResponse GetQuestions(Adult&, const Call& call, const Names&);
    Engine::HttpResponse GetGame(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse KeepGame(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse GetCurrency(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse KeepCurrency(Adult& adult, const Call& call, const Names&);

    Engine::DataFolder& folder;
    // Has to stand before reports, which keeps a reference to it. In a copied service the reports
    // would still read the old accounts.
    Accounts<Adult> adults;
    AdultReports reports;
    DentalInsurance insurance;
};

}  // namespace Sim
