#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "sim/backend/BrushingReport.h"
#include "sim/backend/Login.h"
#include "sim/backend/Records.h"
#include "sim/backend/Route.h"

namespace Sim {

struct Claim {
    std::string id;
    std::string risk_id;
    int points = 0;
    int year = 0;
    std::string file;  // the dentist's bill
};
JSON_RECORD(Claim, id, risk_id, points, year, file)

// An account of the adults' app, with all that belongs to it.
struct Adult {
    std::string id;
    Login login;
    std::string first_name;
    std::string family_name;
    std::string DOB;
    std::string language;
    std::string country;
    std::string registered_at;
    int target_duration = 120;
    std::vector<FiledBrushing> brushings;
    std::map<std::string, std::string> games;  // what each keeps
    std::string currency = "{}";
    std::string policy;  // of the insurance, once there is one
    std::vector<Claim> claims;
};
JSON_RECORD(Adult, id, login, first_name, family_name, DOB, language, country, registered_at, target_duration,
            brushings, games, currency, policy, claims)

// The backend of the adults' app, and the dental insurance behind it. Each adult is a file in the
// folder "adults"; the questions of the quiz are taken from "news/quiz.json".
class AdultsService {
public:
    static constexpr std::string_view Prefix = "/adults/api/v1/";

    explicit AdultsService(Engine::DataFolder& folder) : folder(folder), adults(folder, "adults") {}

    Engine::HttpResponse Answer(const Call& call);
    void Refresh() { adults.Refresh(); }
    // A session that the SDK has sent.
    void Take(const FiledBrushing& brushing);
    // Everybody has to log in anew.
    void ForgetLogins();

    Adult* FindAdult(std::string_view email);

private:
    static const Route<AdultsService, Adult> Routes[];

    Engine::HttpResponse Register(const Call& call);
    Engine::HttpResponse LogIn(const Call& call);
    Engine::HttpResponse ResetPassword(const Call& call);

    Engine::HttpResponse GetUser(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse ChangeUser(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse TakeRecord(Adult&, const Call& call, const Names&);

    Engine::HttpResponse GetBrushings(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse Report(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse GetStreak(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse Compare(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse Advise(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse GetPoints(Adult& adult, const Call&, const Names&);

    Engine::HttpResponse GetQuestions(Adult&, const Call& call, const Names&);
    Engine::HttpResponse GetGame(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse KeepGame(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse GetCurrency(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse KeepCurrency(Adult& adult, const Call& call, const Names&);

    Engine::HttpResponse GetEligibility(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse GetCustomer(Adult& adult, const Call&, const Names&);
    Engine::HttpResponse MakeCustomer(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse TakeClaim(Adult& adult, const Call& call, const Names&);
    Engine::HttpResponse TakeBill(Adult& adult, const Call& call, const Names&);

    Engine::DataFolder& folder;
    Records<Adult> adults;
};

}  // namespace Sim
