/*
 * Answers the insurance calls of one adult: Answer matches the path against Routes, and the
 * handler it finds reads or changes the Adult it is handed. The calls build on each other:
 * MakeCustomer gives the adult a policy, TakeClaim needs that policy and adds a claim, and
 * TakeBill attaches a picture to a claim made earlier. Apart from the bills, which go to the
 * folder, changes are made to the Adult in memory, and no handler here saves it.
 */
#include "sim/backend/DentalInsurance.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Guid.h"
#include "sim/backend/Clock.h"

namespace Sim {

using Engine::HttpResponse;
using Engine::WallTime;
using Kind = Engine::HttpRequest::Kind;
using std::chrono::days;

// The three bool fields get the same value, whether there is a policy, while the last three are
// the words yes or no.
struct EligibilityReply {
    std::string user_id;
    std::string user_email;
    bool user_is_insured = false;
    bool user_is_fully_registered = false;
    bool user_is_registered = false;
    std::string user_is_old_enough;
    std::string user_residence_eligible;
    std::string user_is_eligible;
};
JSON_RECORD(EligibilityReply, user_id, user_email, user_is_insured, user_is_fully_registered, user_is_registered,
            user_is_old_enough, user_residence_eligible, user_is_eligible)

struct CustomerBody {
    // Needed although it is optional here: MakeCustomer refuses a body without it, whereas a
    // missing country keeps the one already known.
    std::optional<std::string> DOB;
    std::optional<std::string> country;
};
JSON_RECORD(CustomerBody, DOB, country)

struct CustomerReply {
    std::string email;
    std::string user_id;
    std::string bs_customer_id;
    std::string subscription_id;
    std::string policy_id;
};
JSON_RECORD(CustomerReply, email, user_id, bs_customer_id, subscription_id, policy_id)

struct ClaimBody {
    std::string amount;
    std::string risk_id;
    std::string bank_account_iban;
    std::string bank_account_holder;
    std::string bank_account_bic;
    std::string dentist_name;
    std::string dentist_visit_date;
    std::string claim_id;
    // This field, the next one and claim_id are overwritten by TakeClaim whatever the client sent,
    // because the body also serves as the reply.
    int points_amount = 0;
    std::string points_amount_date;
};
JSON_RECORD(ClaimBody, amount, risk_id, bank_account_iban, bank_account_holder, bank_account_bic, dentist_name,
            dentist_visit_date, claim_id, points_amount, points_amount_date)

struct BillReply {
    std::string claim_id;
    std::string file_id;
    std::string file_name;
    std::string file_type;
};
JSON_RECORD(BillReply, claim_id, file_id, file_name, file_type)

namespace {

// Used for the residence and for the first two letters of an IBAN, so a new country changes both
// checks. The refusal text in TakeClaim spells the list out and has to follow.
constexpr std::array<std::string_view, 2> InsuredCountries = {"DE", "AT"};
constexpr std::array<std::string_view, 2> InsuredTreatments = {"white_fillings", "prophylaxis"};

// A birthday that can't be read counts as not old enough.
bool IsEighteen(const Adult& adult) {
    const std::optional<WallTime> birthday = Engine::FromWallText(adult.DOB);
    if (!birthday) return false;
    const std::chrono::year_month_day born(std::chrono::floor<days>(*birthday));
    // Compares whole days, so the eighteenth birthday itself counts. Somebody born on 29 February
    // 2008 gets 29 February 2026, which doesn't exist and converts to 1 March.
    return std::chrono::local_days((born.year() + std::chrono::years(18)) / born.month() / born.day()) <= Today();
}

bool IsInsurable(const Adult& adult) {
    return std::ranges::find(InsuredCountries, adult.country) != InsuredCountries.end();
}

std::string YesOrNo(bool yes) {
    return yes ? "yes" : "no";
}

}  // namespace

const Route<DentalInsurance, Adult> DentalInsurance::Routes[] = {
    {Kind::Get, "insurance/eligibility", &DentalInsurance::GetEligibility},
    {Kind::Get, "insurance/customer/", &DentalInsurance::GetCustomer},
    {Kind::Post, "insurance/customer/", &DentalInsurance::MakeCustomer},
    {Kind::Post, "insurance/claim/", &DentalInsurance::TakeClaim},
    {Kind::Post, "insurance/claim/doc", &DentalInsurance::TakeBill},
};

std::optional<HttpResponse> DentalInsurance::Answer(Adult& adult, const Call& call, std::string_view path) {
    return Follow(Routes, path, *this, adult, call);
}

HttpResponse DentalInsurance::GetEligibility(Adult& adult, const Call&, const Names&) {
    const bool isInsured = !adult.policy.empty();
    return Reply(EligibilityReply{.user_id = adult.id,
                                  .user_email = adult.login.email,
                                  .user_is_insured = isInsured,
                                  .user_is_fully_registered = isInsured,
                                  .user_is_registered = isInsured,
                                  .user_is_old_enough = YesOrNo(IsEighteen(adult)),
                                  .user_residence_eligible = YesOrNo(IsInsurable(adult)),
                                  .user_is_eligible = YesOrNo(IsEighteen(adult) && IsInsurable(adult))});
}

HttpResponse DentalInsurance::GetCustomer(Adult& adult, const Call&, const Names&) {
    if (adult.policy.empty()) return Refuse(404, "no customer");
    return Reply(CustomerReply{adult.login.email, adult.id, "C-" + adult.policy, "S-" + adult.policy, adult.policy});
}

HttpResponse DentalInsurance::MakeCustomer(Adult& adult, const Call& call, const Names&) {
    const auto body = Engine::FromJson<CustomerBody>(call.Body);
    if (!body || !body->DOB) return Refuse(422, "not a customer");
    // Stored before the checks because IsEighteen and IsInsurable read the adult, not the body.
    adult.DOB = *body->DOB;
    if (body->country) adult.country = *body->country;
    if (!IsEighteen(adult) || !IsInsurable(adult))
        return Refuse(403, adult.login.email + " is not eligible for Protavia");
    // A repeated call keeps the policy id, since TakeClaim compares against it and GetCustomer
    // derives the customer and subscription ids from it.
    if (adult.policy.empty()) adult.policy = Engine::Guid::New().ToString();
    return GetCustomer(adult, call, {});
}

HttpResponse DentalInsurance::TakeClaim(Adult& adult, const Call& call, const Names&) {
    auto claim = Engine::FromJson<ClaimBody>(call.Body);
    if (!claim || std::ranges::find(InsuredTreatments, claim->risk_id) == InsuredTreatments.end()) {
        return Refuse(422, "not a claim");
    }
    // An adult without a policy is refused before the comparison, so an empty policy id can't
    // match.
    if (adult.policy.empty() || call.Ask("policy_id") != adult.policy) return Refuse(403, "not this one's policy");
    const std::string& iban = claim->bank_account_iban;
    if (iban.size() < 15 || iban.size() > 34) return Refuse(400, "invalid IBAN");
    if (std::ranges::find(InsuredCountries, iban.substr(0, 2)) == InsuredCountries.end()) {
        return Refuse(400, "IBAN must be for a bank account in one of DE, AT");
    }
    if (claim->bank_account_bic.size() != 8 && claim->bank_account_bic.size() != 11) return Refuse(400, "invalid BIC");
    // The year in which the claim is made counts, not that of dentist_visit_date: each treatment
    // can be claimed once in a calendar year.
    const int year = static_cast<int>(std::chrono::year_month_day(std::chrono::floor<days>(Today())).year());
    const bool isRepeated = std::ranges::any_of(
        adult.claims, [&](const Claim& old) { return old.year == year && old.risk_id == claim->risk_id; });
    if (isRepeated) return Refuse(409, claim->risk_id + " already claimed this year");
    const double euros = Engine::ToNumber<double>(claim->amount).value_or(0);
    // An amount that is no number has become 0 and fails here. The negated form also refuses NaN,
    // for which both comparisons are false.
    if (!(euros > 0 && euros < 10'000)) return Refuse(422, "not an amount");
    // For 25.50 euros, 2550 cents are divided by CentsForEachPoint and rounded to the nearest
    // whole point.
    claim->points_amount = static_cast<int>(std::lround(euros * 100 / CentsForEachPoint));
    if (claim->points_amount > adult.Points()) {
        return Refuse(403, adult.login.email + " doesn't have enough points to make a claim");
    }
    claim->claim_id = Engine::Guid::New().ToString();
    claim->points_amount_date = Engine::ToWallText(Now());
    adult.claims.push_back({claim->claim_id, claim->risk_id, claim->points_amount, year, ""});
    return Reply(*claim);
}

HttpResponse DentalInsurance::TakeBill(Adult& adult, const Call& call, const Names&) {
    // A part that wasn't sent reads as empty, which then fails the lookup of the claim or the
    // picture check below.
    const auto part = [&call](std::string_view name) {
        const auto found = std::ranges::find(call.Parts, name, &Engine::HttpPart::Name);
        return found != call.Parts.end() ? found->Content : "";
    };
    // Searches this adult's claims alone, so the id of somebody else's claim gives 404.
    const auto claim = std::ranges::find(adult.claims, part("claim_id"), &Claim::id);
    if (claim == adult.claims.end()) return Refuse(404, "no such claim");
    if (!part("file").starts_with("\x89PNG")) return Refuse(422, "not a picture");
    // The path is built from the claim's own id, not from the client's file_name, which is merely
    // echoed. A second bill for the same claim gets the same path.
    claim->file = "bills/" + claim->id + ".png";
    folder.Write(claim->file, part("file"));
    return Reply(BillReply{claim->id, claim->file, part("file_name"), part("file_type")});
}

}  // namespace Sim
