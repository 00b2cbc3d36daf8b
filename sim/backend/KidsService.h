#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "sim/backend/Accounts.h"
#include "sim/backend/Call.h"
#include "sim/backend/Family.h"
#include "sim/backend/FamilyReports.h"
#include "sim/backend/PrizeService.h"
#include "sim/backend/Route.h"

namespace Sim {

// The backend of the kids' app: accounts, children, what they have brushed and what they have won.
//
// It takes a request only from who is logged in, and only for his own account. Each family is a
// file in the folder "families".
class KidsService {
public:
    static constexpr std::string_view Prefix = "/kids/api/v2/";

    explicit KidsService(Engine::DataFolder& folder) : prizes(folder), families(folder, "families") {}

    Engine::HttpResponse Answer(const Call& call);
    void Refresh() { families.Refresh(); }  // other programs may have been busy
    Engine::HttpResponse Register(const Call& call);

    // A session that the SDK has sent. One that nobody has brushed is filed under its brush, until
    // the parents say whose it is.
    void Take(FiledBrushing brushing);
    void ForgetLogins() { families.ForgetLogins(); }

    Family* FindFamily(std::string_view email) { return families.FindByEmail(email); }

    // Some don't keep the records of games as they are sent.
    std::function<void(std::string& record)> ChangeScores;

private:
    static const Route<KidsService, Family> Routes[];

    Engine::HttpResponse LogIn(const Call& call);

    Engine::HttpResponse GetAccount(Family& family, const Call&, const Names&);
    Engine::HttpResponse ChangeAccount(Family& family, const Call& call, const Names&);
    Engine::HttpResponse GetBrush(Family& family, const Call&, const Names&);
    Engine::HttpResponse ChangeBrush(Family& family, const Call& call, const Names&);
    Engine::HttpResponse ChangePassword(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse ChangeName(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse TakeMessage(Family& family, const Call& call, const Names&);
    Engine::HttpResponse AddFlag(Family& family, const Call& call, const Names&);

    Engine::HttpResponse ListChildren(Family& family, const Call&, const Names&);
    Engine::HttpResponse ChangeChild(Family& family, const Call& call, const Names& names);
    Engine::HttpResponse RemoveChild(Family& family, const Call&, const Names& names);

    Engine::HttpResponse GetScores(Family& family, const Call& call, const Names&);
    Engine::HttpResponse TakeScores(Family& family, const Call& call, const Names&);

    FamilyReports reports;
    PrizeService prizes;
    Accounts<Family> families;
};

}  // namespace Sim
