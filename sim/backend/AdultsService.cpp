/*
 * Serves the accounts of the adults' app: registering, logging in, the profile, the points, and
 * what the games and the quiz need. Answer first deals with the three calls that take no token,
 * then finds the adult by the token and offers the call to its own routes, the reports and the
 * insurance in turn. The handlers here change the Adult in memory only, and Answer saves it after
 * a successful call that isn't a Get. Sessions come in through Take instead, which saves by
 * itself.
 */
#include "sim/backend/AdultsService.h"

#include <algorithm>
#include <utility>

#include "sim/backend/Clock.h"
#include "sim/backend/Secret.h"

namespace Sim {

using Engine::HttpResponse;
using Kind = Engine::HttpRequest::Kind;

// The body for registering, logging in and changing an account. Everything is optional, so that
// ChangeUser can tell a field that wasn't sent from an empty one and leave the old value alone.
struct AdultBody {
    std::optional<std::string> email;
    std::optional<std::string> password;
    std::optional<std::string> first_name;
    std::optional<std::string> family_name;
    std::optional<std::string> DOB;
    std::optional<std::string> language;
    std::optional<std::string> country;
    std::optional<int> target_duration;
};
JSON_RECORD(AdultBody, email, password, first_name, family_name, DOB, language, country, target_duration)

struct AdultReply {
    struct Profile {
        std::string name;
        int target_duration = 0;
    };
    std::string id;
    std::string email;
    std::string first_name;
    std::string family_name;
    // Describe leaves this true and gives the time of registering as confirmed_at, so an account
    // counts as confirmed from the start.
    bool confirmed = true;
    std::string registered_at;
    std::string DOB;
    std::string language;
    std::string country;
    std::string confirmed_at;
    std::string token;
    std::vector<Profile> profiles;
};
JSON_RECORD(AdultReply::Profile, name, target_duration)
JSON_RECORD(AdultReply, id, email, first_name, family_name, confirmed, registered_at, DOB, language, country,
            confirmed_at, token, profiles)

struct ResetReply {
    std::string email;
    bool sent_reset_email = false;
};
JSON_RECORD(ResetReply, email, sent_reset_email)

struct PointsReply {
    int points = 0;
    float euros = 0;
};
JSON_RECORD(PointsReply, points, euros)

namespace {

// The token is handed in because an account can hold several, and only the caller knows which one
// belongs to this call.
AdultReply Describe(const Adult& adult, const std::string& token) {
    return {.id = adult.id,
            .email = adult.login.email,
            .first_name = adult.first_name,
            .family_name = adult.family_name,
            .registered_at = adult.registered_at,
            .DOB = adult.DOB,
            .language = adult.language,
            .country = adult.country,
            .confirmed_at = adult.registered_at,
            .token = token,
            .profiles = {{adult.first_name, adult.target_duration}}};
}

bool IsGoodPassword(std::string_view password) {
    return password.size() >= 8;
}

}  // namespace

// Counted anew each time rather than stored, so it follows the brushings and claims. Thirty whole
// sessions and one claim of 100 points leave 200.
int Adult::Points() const {
    int points = PointsForEachBrushing * static_cast<int>(WholeBrushings().size());
    for (const Claim& claim : claims) points -= claim.points;
    return points;
}

const Route<AdultsService, Adult> AdultsService::Routes[] = {
    {Kind::Get, "user/", &AdultsService::GetUser},
    {Kind::Post, "user/", &AdultsService::ChangeUser},
    {Kind::Post, "user/device", &AdultsService::TakeRecord},
    {Kind::Post, "contact/support", &AdultsService::TakeRecord},
    {Kind::Get, "brush_data/rewards", &AdultsService::GetPoints},
    {Kind::Post, "brush_data/rituals", &AdultsService::TakeRecord},
    {Kind::Get, "game_data/quiz/questions", &AdultsService::GetQuestions},
    {Kind::Get, "game_data/", &AdultsService::GetGame},
    {Kind::Post, "game_data/", &AdultsService::KeepGame},
    {Kind::Get, "game_data/shared", &AdultsService::GetCurrency},
    {Kind::Post, "game_data/currency", &AdultsService::KeepCurrency},
};

HttpResponse AdultsService::Answer(const Call& call) {
    // The path has to start with Prefix, which Backend::Ask makes sure of. With a shorter one
    // substr would throw.
    const std::string_view path = std::string_view(call.Path).substr(Prefix.size());
    // These come before the token is looked at, since whoever calls them may not have one yet.
    if (path == "user/register" && call.Method == Kind::Post) return Register(call);
    if (path == "user/login/json" && call.Method == Kind::Post) return LogIn(call);
    if (path == "user/reset_password" && call.Method == Kind::Post) return ResetPassword(call);

    constexpr std::string_view scheme = "Bearer ";
    const std::string token =
        call.Authorization.starts_with(scheme) ? call.Authorization.substr(scheme.size()) : std::string();
    Adult* adult = adults.FindByToken(token);
    if (adult == nullptr) return Refuse(401, "could not validate API token");
    // The account may be named in the query, but it has to be the one the token belongs to.
    if (call.Query.contains("target_user_id") && call.Ask("target_user_id") != adult->id) {
        return Refuse(403, "another one's account");
    }
    // An empty response means that the path isn't known there, so the next one is asked; the first
    // that knows it wins.
    std::optional<HttpResponse> response = Follow(Routes, path, *this, *adult, call);
    if (!response) response = reports.Answer(*adult, call, path);
    if (!response) response = insurance.Answer(*adult, call, path);
    if (!response) return Refuse(404, "not found");
    // A refused call isn't saved, yet what it had changed by then would stay in memory, so a
    // handler has to check everything before it touches the adult. If Save throws, the account has
    // been taken out of memory and adult must not be used any more.
    if (call.Method != Kind::Get && response->Status == 200) adults.Save(*adult);
    return *response;
}

void AdultsService::Take(const FiledBrushing& brushing) {
    Adult* adult = adults.Get(brushing.user);
    // The backend offers each session to the kids' service as well, so a user unknown here is
    // nothing unusual.
    if (adult == nullptr) return;
    // A session that is sent again takes the place of the one with the same id instead of being
    // stored twice.
    std::erase_if(adult->brushings, [&](const FiledBrushing& known) { return known.id == brushing.id; });
    adult->brushings.push_back(brushing);
    adults.Save(*adult);
}

HttpResponse AdultsService::Register(const Call& call) {
    const auto body = Engine::FromJson<AdultBody>(call.Body);
    const std::string email = body ? Engine::ToLower(body->email.value_or("")) : "";
    // The order matters: without a body the email is empty, and IsAddress has to refuse it before
    // the next tests read the body.
    if (!IsAddress(email) || !IsGoodPassword(body->password.value_or("")) || body->first_name.value_or("").empty()) {
        return Refuse(400, "something is missing");
    }
    if (adults.FindByEmail(email) != nullptr) return Refuse(409, "user already exists with email: " + email);
    // Add keeps the account in memory only. Password and token are set on the kept one, and Save
    // comes last so that the file holds them too. If saving fails, the account is dropped again
    // and the email is free for another try.
    Adult& adult = adults.Add({.id = NewSecret(),
                               .login = {.email = email},
                               .first_name = *body->first_name,
                               .family_name = body->family_name.value_or(""),
                               .language = body->language.value_or("en"),
                               .country = body->country.value_or(""),
                               .registered_at = Engine::ToWallText(Now())});
    adult.login.SetPassword(*body->password);
    const std::string token = adult.login.NewToken();
    adults.Save(adult);
    return Reply(Describe(adult, token));
}

HttpResponse AdultsService::LogIn(const Call& call) {
    const auto body = Engine::FromJson<AdultBody>(call.Body);
    if (!body || !body->email || !body->password) return Refuse(400, "undocumented login error");
    // FindByEmail turns the email into small letters itself, so it can go in as typed.
    Adult* adult = adults.FindByEmail(*body->email);
    if (adult == nullptr) return Refuse(401, "no user with that email");
    if (!adult->login.IsPassword(*body->password)) return Refuse(401, "password incorrect");
    // Saved before the reply is made, so a token that reaches the app is also on the disk.
    const std::string token = adult->login.NewToken();
    adults.Save(*adult);
    return Reply(Describe(*adult, token));
}

HttpResponse AdultsService::ResetPassword(const Call& call) {
    const std::string email = Engine::ToLower(call.Ask("email"));
    return Reply(ResetReply{email, adults.FindByEmail(email) != nullptr});
}

HttpResponse AdultsService::GetUser(Adult& adult, const Call& call, const Names&) {
    // 7 is the length of "Bearer ". Answer has already found the account by what follows it.
    return Reply(Describe(adult, call.Authorization.substr(7)));
}

HttpResponse AdultsService::ChangeUser(Adult& adult, const Call& call, const Names&) {
    const auto body = Engine::FromJson<AdultBody>(call.Body);
    // A target that wasn't sent passes as 120, which is also the least allowed.
    if (!body || body->target_duration.value_or(120) < 120) return Refuse(400, "not a user");
    if (body->email) {
        const std::string email = Engine::ToLower(*body->email);
        const Adult* other = adults.FindByEmail(email);
        if (!IsAddress(email)) return Refuse(400, "not an e-mail address");
        // One's own address may be sent again. Both tests stand before the first change, so a
        // refusal leaves the account as it was.
        if (other != nullptr && other != &adult) return Refuse(409, "user already exists with email: " + email);
        adult.login.email = email;
    }
    if (body->first_name) adult.first_name = *body->first_name;
    if (body->family_name) adult.family_name = *body->family_name;
    if (body->DOB) adult.DOB = *body->DOB;
    if (body->language) adult.language = *body->language;
    if (body->target_duration) adult.target_duration = *body->target_duration;
    return GetUser(adult, call, {});
}

// For what nobody ever asks back.
HttpResponse AdultsService::TakeRecord(Adult&, const Call& call, const Names&) {
    // The body is only tested for being JSON and then sent back unchanged; nothing of it is kept.
    if (!Engine::JsonDocument::Parse(call.Body)) return Refuse(422, "not JSON");
    return {.Status = 200, .Body = call.Body};
}

HttpResponse AdultsService::GetPoints(Adult& adult, const Call&, const Names&) {
    // Cents become euros: 250 points at one cent each give 2.5.
    return Reply(PointsReply{adult.Points(), static_cast<float>(adult.Points() * CentsForEachPoint) / 100});
}

HttpResponse AdultsService::GetQuestions(Adult&, const Call&, const Names&) {
    constexpr const char* file = "news/quiz.json";
    // Read at each call, so a changed quiz shows at the next one. Without the file the list of
    // questions is empty.
    return {.Status = 200, .Body = folder.Exists(file) ? folder.ReadText(file) : "[]"};
}

HttpResponse AdultsService::GetGame(Adult& adult, const Call& call, const Names&) {
    const auto game = adult.games.find(call.Ask("game_name"));
    return game != adult.games.end() ? HttpResponse{.Status = 200, .Body = game->second} : Refuse(404, "no such game");
}

HttpResponse AdultsService::KeepGame(Adult& adult, const Call& call, const Names&) {
    // GetGame sends the text back as it is, so it has to be JSON before it is kept.
    if (call.Ask("game_name").empty() || !Engine::JsonDocument::Parse(call.Body)) return Refuse(422, "not a game");
    // Replaces what was kept under that name before; nothing is merged.
    adult.games[call.Ask("game_name")] = call.Body;
    return Reply(true);
}

HttpResponse AdultsService::GetCurrency(Adult& adult, const Call&, const Names&) {
    return {.Status = 200, .Body = adult.currency};
}

HttpResponse AdultsService::KeepCurrency(Adult& adult, const Call& call, const Names&) {
    if (!Engine::JsonDocument::Parse(call.Body)) return Refuse(422, "not JSON");
    // One text for the whole account rather than one for each game, and replaced as a whole.
    adult.currency = call.Body;
    return GetCurrency(adult, call, {});
}

}  // namespace Sim
