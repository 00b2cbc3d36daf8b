/*
 * Serves the kids' app: accounts, children, brushes and scores. Answer lets login, registration
 * and the popup versions through without a token, finds the family by token for the rest, tries
 * Routes, then the reports, then the prizes, and saves the family after a 200. Sessions come in
 * through Take instead, which saves for itself. Both ways share one rule: a brushing's profile
 * holds a child's id or, while unclaimed, the lower-cased offline name of its brush, so whatever
 * renames, unites or removes children must keep the brushings in step.
 */
#include "sim/backend/KidsService.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Guid.h"
#include "sim/backend/Belongings.h"
#include "sim/backend/Clock.h"
#include "sim/backend/Secret.h"

namespace Sim {

using Engine::HttpResponse;
using Engine::Trim;
using Kind = Engine::HttpRequest::Kind;

// What the apps send.

struct LoginBody {
    std::string username;
    std::string password;
};
JSON_RECORD(LoginBody, username, password)

struct RegistrationBody {
    std::string first_name;
    std::string last_name;
    std::string email;
    std::vector<std::string> molarix_id;
    std::string password_input;
    int languageIndex = 0;
    std::string device_id;
    std::optional<bool> has_agreed_to_terms;  // the dashboard's form is only sent by who has
    bool has_agreed_to_marketing = false;
};
JSON_RECORD(RegistrationBody, first_name, last_name, email, molarix_id, password_input, languageIndex, device_id,
            has_agreed_to_terms, has_agreed_to_marketing)

struct AccountChange {
    // In this body a missing field means that the value stays as it is; see ChangeAccount.
    std::optional<int> target_duration;
    std::optional<int> language;
    std::optional<std::vector<NamedBrush>> named_molarixes;
    std::optional<bool> has_agreed_to_terms;
    std::optional<bool> has_agreed_to_marketing;
};
JSON_RECORD(AccountChange, target_duration, language, named_molarixes, has_agreed_to_terms, has_agreed_to_marketing)

struct BrushBody {
    std::string molarix_id;
    std::string molarix_name;
};
JSON_RECORD(BrushBody, molarix_id, molarix_name)

struct PasswordBody {
    std::string password;
};
JSON_RECORD(PasswordBody, password)

struct NameBody {
    std::optional<std::string> first_name;
    std::optional<std::string> last_name;
    std::optional<std::string> email;
};
JSON_RECORD(NameBody, first_name, last_name, email)

struct ChildBody {
    // Names this child had before, or children and offline brushes to be merged into it;
    // ChangeChild treats each kind differently.
    std::vector<std::string> previous_names;
    std::vector<std::string> profile_ids;
    std::string gender;
    std::string profile_birthday;
    std::vector<Goals> profile_goals;
};
JSON_RECORD(ChildBody, previous_names, profile_ids, gender, profile_birthday, profile_goals)

// What they get.

// Who recommends the brushes gets a reward, and his friends a discount.
struct Coupon {
    float amount = 10;
    std::string reward_amount = "15";
    std::string code;
    std::string link;
    std::string text = "10 %";
    std::string valid_till = "2030-12-31T00:00:00";
};
JSON_RECORD(Coupon, amount, reward_amount, code, link, text, valid_till)

struct AccountReply {
    std::string token;
    std::string user_id;
    std::string email;
    std::string first_name;
    std::string last_name;
    bool temporary = false;
    bool confirmed = true;
    int language = 0;
    std::string role = "user";
    Coupon coupon;
    std::string agreed_to_terms_on;
    std::string agreed_to_marketing_on;
    int targed_duration = 0;
    std::string registration_start;
    std::vector<NamedBrush> named_molarixes;
};
JSON_RECORD(AccountReply, token, user_id, email, first_name, last_name, temporary, confirmed, language, role, coupon,
            agreed_to_terms_on, agreed_to_marketing_on, targed_duration, registration_start, named_molarixes)

struct ChildReply {
    std::string name;
    std::vector<std::string> profile_ids;
    std::string profile_birthday;
    std::string gender;
    std::vector<Goals> profile_goals;
};
JSON_RECORD(ChildReply, name, profile_ids, profile_birthday, gender, profile_goals)

struct ChildrenReply {
    std::vector<ChildReply> profiles;
};
JSON_RECORD(ChildrenReply, profiles)

struct FlagsReply {
    std::vector<std::string> flags;
};
JSON_RECORD(FlagsReply, flags)

namespace {

// In seconds, and the same two minutes that FiledBrushing::WantedSeconds uses as its lower limit.
constexpr int ShortestTarget = 120;

// The names accepted as game_name at login and as game_id for scores. The scores of a child are
// stored under them.
constexpr std::array<std::string_view, 7> Games = {"Glimmora",      "GlimmoraMagic", "GlimmoraSky", "GlimmoraPaint",
                                                   "GlimmoraDance", "MiniGames",     "AdultApp"};

std::string NowText() {
    return Engine::ToWallText(Now());
}

// Characters count as units of UTF-16. Only the kids' app has an upper limit.
bool IsKidsPassword(std::string_view password, bool isForKidsApp = true) {
    // A character above 0xffff takes two units, so three emoji of that kind count as 6 and are
    // just long enough, while eleven count as 22 and are too long for the kids' app.
    int count = 0;
    while (!password.empty()) count += Engine::TakeCharacter(password) > 0xffff ? 2 : 1;
    return count >= 6 && (count <= 20 || !isForKidsApp);
}

AccountReply Describe(const Family& family, const std::string& token) {
    // Derived from the id, so a family gets the same code each time: an id starting with "ab12cd"
    // gives FRIEND-AB12CD.
    const std::string code = "FRIEND-" + Engine::ToUpper(family.id.substr(0, 6));
    return {.token = token,
            .user_id = family.id,
            .email = family.login.email,
            .first_name = family.first_name,
            .last_name = family.last_name,
            .language = family.language,
            .coupon = {.code = code, .link = "https://shop.molarix.example/?code=" + code + "&utm_campaign="},
            .agreed_to_terms_on = family.agreed_to_terms_on,
            .agreed_to_marketing_on = family.agreed_to_marketing_on,
            .targed_duration = family.target_duration,
            .registration_start = family.registration_start,
            .named_molarixes = family.named_molarixes};
}

// Full years between the birthday and today. A child without a readable birthday has the age that
// a game once sent.
int AgeOf(const Child& child) {
    const std::optional<Engine::WallTime> birthday = Engine::FromWallText(child.birthday);
    if (!birthday) return child.age;
    const std::chrono::year_month_day born(std::chrono::floor<std::chrono::days>(*birthday));
    const std::chrono::year_month_day today(std::chrono::floor<std::chrono::days>(Now()));
    // Month and day are compared as a pair. For a child born on 15 June 2018, 14 June 2026 gives 8
    // - 1 = 7, and a day later it is 8.
    const bool isBeforeBirthday = std::pair(today.month(), today.day()) < std::pair(born.month(), born.day());
    return static_cast<int>(today.year()) - static_cast<int>(born.year()) - (isBeforeBirthday ? 1 : 0);
}

}  // namespace

// The text in place of a "*" reaches the handler in names: a child's name for the profiles, the
// family's id for the subscription_management calls.
const Route<KidsService, Family> KidsService::Routes[] = {
    {Kind::Get, "account/info", &KidsService::GetAccount},
    {Kind::Post, "account/info", &KidsService::ChangeAccount},
    {Kind::Get, "account/current_molarix_id", &KidsService::GetBrush},
    {Kind::Post, "account/current_molarix_id", &KidsService::ChangeBrush},
    {Kind::Post, "account/flags", &KidsService::AddFlag},
    {Kind::Post, "subscription_management/password/*", &KidsService::ChangePassword},
    {Kind::Post, "subscription_management/*", &KidsService::ChangeName},
    {Kind::Post, "contact_support", &KidsService::TakeMessage},
    {Kind::Get, "account/profiles", &KidsService::ListChildren},
    {Kind::Post, "account/profiles/*", &KidsService::ChangeChild},
    {Kind::Delete, "account/profiles/*", &KidsService::RemoveChild},
    {Kind::Get, "data/scores", &KidsService::GetScores},
    {Kind::Post, "data/scores", &KidsService::TakeScores},
};

HttpResponse KidsService::Answer(const Call& call) {
    if (call.ContentType != "application/json") return Refuse(415, "Only JSON is spoken here");
    // The path must begin with Prefix, which is cut off unchecked here. The view points into
    // call.Path and is valid as long as the call is.
    const std::string_view path = std::string_view(call.Path).substr(Prefix.size());
    // These come before the token is looked up, because whoever logs in or registers has none yet.
    if (path == "account/login" && call.Method == Kind::Post) return LogIn(call);
    if (path == "account/register" && call.Method == Kind::Post) return Register(call);
    if (path == "popups/versions") return prizes.Tell("versions");

    Family* family = families.FindByToken(call.Auth);
    if (family == nullptr) return Refuse(401, "Unauthorised request");
    // The user_id may be left out, but if it is given it has to be that of the token's family.
    if (call.Query.contains("user_id") && call.Ask("user_id") != family->id)
        return Refuse(403, "Another one's account");
    // Done before a handler looks at the family, as in Take.
    MendBrushes(*family);
    // An empty result means that the path isn't known there, and the next one is asked. A refusal
    // is a result too and ends the search.
    std::optional<HttpResponse> response = Follow(Routes, path, *this, *family, call);
    if (!response) response = reports.Answer(*family, call, path);
    if (!response) response = prizes.Answer(*family, call, path);
    if (!response) return Refuse(404, "Not found");
    // Handlers change the family in place and leave the saving to this line, so one that has
    // changed something must answer with 200 for it to be stored here.
    if (response->Status == 200) families.Save(*family);
    return *response;
}

HttpResponse KidsService::LogIn(const Call& call) {
    const auto body = Engine::FromJson<LoginBody>(call.Body);
    if (!body || std::ranges::find(Games, call.Ask("game_name")) == Games.end()) return Refuse(400, "failed");
    Family* family = FindFamily(body->username);
    if (family == nullptr) return Refuse(401, "The username incorrect.");
    if (!family->login.IsPassword(body->password)) return Refuse(401, "The password is incorrect.");
    const std::string token = family->login.NewToken();
    // LogIn returns from Answer before the common save, so it has to store the new token itself;
    // later calls are recognised by it.
    families.Save(*family);
    return Reply(Describe(*family, token));
}

HttpResponse KidsService::Register(const Call& call) {
    const auto body = Engine::FromJson<RegistrationBody>(call.Body);
    if (!body || !IsAddress(body->email) || Trim(body->first_name).empty() || Trim(body->last_name).empty()) {
        return Refuse(400, "Something is missing.");
    }
    // A missing field counts as agreement, and an explicit false is refused.
    if (!body->has_agreed_to_terms.value_or(true)) return Refuse(400, "The terms are not accepted.");
    // The upper limit of 20 holds for "MiniGames" alone; under other names a longer password
    // passes.
    if (!IsKidsPassword(body->password_input, call.Ask("game_name") == "MiniGames")) {
        return Refuse(400, "The password needs 6 to 20 characters.");
    }
    // Lower-cased before both the search and the storing, so that spellings differing in case
    // can't make two accounts.
    const std::string email = Engine::ToLower(body->email);
    if (FindFamily(email) != nullptr) return Refuse(409, "An account already exists for this username.");
    Family& family = families.Add({.id = NewSecret(),
                                   .login = {.email = email},
                                   .first_name = body->first_name,
                                   .last_name = body->last_name,
                                   .language = body->languageIndex,
                                   .agreed_to_terms_on = NowText(),
                                   .agreed_to_marketing_on = body->has_agreed_to_marketing ? NowText() : "",
                                   .registration_start = NowText()});
    // Password and token are set on the family that Add returned, so the save has to follow them.
    family.login.SetPassword(body->password_input);
    const std::string token = family.login.NewToken();
    families.Save(family);
    return Reply(Describe(family, token));
}

HttpResponse KidsService::GetAccount(Family& family, const Call& call, const Names&) {
    // Hands back the token the call came with; no new one is made.
    return Reply(Describe(family, call.Auth));
}

HttpResponse KidsService::ChangeAccount(Family& family, const Call& call, const Names&) {
    const auto change = Engine::FromJson<AccountChange>(call.Body);
    if (!change) return Refuse(400, "Not an account");
    // A shorter wish is raised and not refused: 90 becomes 120.
    if (change->target_duration) family.target_duration = std::max(*change->target_duration, ShortestTarget);
    if (change->language) family.language = *change->language;
    // Replaces the whole list, so the app has to send the brushes it wants to keep as well.
    if (change->named_molarixes) family.named_molarixes = *change->named_molarixes;
    // Agreement to the terms can be given here but not withdrawn: false leaves the old date. For
    // marketing, below, false clears it.
    if (change->has_agreed_to_terms.value_or(false)) family.agreed_to_terms_on = NowText();
    if (change->has_agreed_to_marketing)
        family.agreed_to_marketing_on = *change->has_agreed_to_marketing ? NowText() : "";
    return GetAccount(family, call, {});
}

HttpResponse KidsService::GetBrush(Family& family, const Call&, const Names&) {
    return Reply(BrushBody{family.current_molarix_id, family.current_molarix_name});
}

HttpResponse KidsService::ChangeBrush(Family& family, const Call& call, const Names&) {
    const auto brush = Engine::FromJson<BrushBody>(call.Body);
    if (!brush || brush->molarix_id.empty()) return Refuse(400, "Not a brush");
    family.current_molarix_id = brush->molarix_id;
    family.current_molarix_name = brush->molarix_name;
    return Reply(*brush);
}

HttpResponse KidsService::ChangePassword(Family& family, const Call& call, const Names& names) {
    const auto body = Engine::FromJson<PasswordBody>(call.Body);
    if (names[0] != family.id) return Refuse(403, "Another one's account");
    // Called without the second argument, so the upper limit of 20 applies here whatever the app,
    // unlike in Register.
    if (!body || !IsKidsPassword(body->password)) return Refuse(400, "The password needs 6 to 20 characters.");
    family.login.SetPassword(body->password);
    family.login.tokens = {call.Auth};  // all other phones have to log in anew
    return Reply(true);
}

HttpResponse KidsService::ChangeName(Family& family, const Call& call, const Names& names) {
    const auto body = Engine::FromJson<NameBody>(call.Body);
    if (names[0] != family.id) return Refuse(403, "Another one's account");
    if (!body) return Refuse(400, "Not a name");
    // Without a new address the present one goes through the same checks, and the search then
    // finds the family itself, which is no conflict. Nothing is changed until all checks have
    // passed.
    const std::string email = Engine::ToLower(body->email.value_or(family.login.email));
    if (!IsAddress(email)) return Refuse(400, "Not an e-mail address");
    const Family* other = FindFamily(email);
    if (other != nullptr && other != &family) return Refuse(409, "Email is already in use");
    family.login.email = email;
    family.first_name = body->first_name.value_or(family.first_name);
    family.last_name = body->last_name.value_or(family.last_name);
    return Reply(true);
}

HttpResponse KidsService::TakeMessage(Family&, const Call& call, const Names&) {
    const auto message = Engine::JsonDocument::Parse(call.Body);
    if (!message || !message->Root().Member("reason").AsText()) return Refuse(400, "No reason given");
    return Reply(true);
}

HttpResponse KidsService::AddFlag(Family& family, const Call& call, const Names&) {
    const std::string flag = call.Ask("flag");
    // Flags are kept once each, in the order in which they first came; an empty one is ignored,
    // and the reply is the full list either way.
    if (!flag.empty() && std::ranges::find(family.flags, flag) == family.flags.end()) family.flags.push_back(flag);
    return Reply(FlagsReply{family.flags});
}

HttpResponse KidsService::ListChildren(Family& family, const Call&, const Names&) {
    ChildrenReply reply;
    for (const Child& child : family.children) {
        // Filled by position in the order of ChildReply. Birthday and gender are both strings, so
        // swapping them would still compile.
        reply.profiles.push_back({child.name, child.profile_ids, child.birthday, child.gender, child.goals});
    }
    return Reply(reply);
}

// Creates, renames or merges children, depending on which names exist, and moves the brushings
// along. Children are looked up by name again and again because adding to or erasing from the
// vector makes earlier pointers into it invalid.
HttpResponse KidsService::ChangeChild(Family& family, const Call& call, const Names& names) {
    const auto body = Engine::FromJson<ChildBody>(call.Body);
    const std::string name(Trim(names[0]));
    // A child with an offline name couldn't be told from an unclaimed brush, so such names are
    // refused.
    if (!body || name.empty() || IsOfflineName(name)) return Refuse(400, "Not a child");

    // A child that has only got another name stays who it is.
    if (family.Find(name) == nullptr) {
        // The first previous name that still belongs to a child is renamed and keeps its id, and
        // with it its brushings. If "Mia" becomes "Mila", the loop below finds no "Mia" any more
        // and has nothing to unite. Any further previous child is merged into this one.
        const auto renamed = std::ranges::find_if(
            body->previous_names, [&family](const std::string& previous) { return family.Find(previous) != nullptr; });
        if (renamed != body->previous_names.end()) {
            family.Find(*renamed)->name = name;
        } else {
            family.children.push_back({.id = Engine::Guid::New().ToString(), .name = name});
        }
    }
    // Collects the brushes this child takes over: the ids sent, and the offline names among the
    // previous names.
    std::vector<std::string> claimed = body->profile_ids;
    for (const std::string& previous : body->previous_names) {
        // Otherwise the child would be united with itself and then erased.
        if (previous == name) continue;
        // For a child this is its id, for an offline brush the lower-cased name, just as brushings
        // store them.
        const std::string owner = family.OwnerNamed(previous);
        for (FiledBrushing& brushing : family.brushings) {
            if (brushing.profile == owner) brushing.profile = family.Find(name)->id;
        }
        if (IsOfflineName(previous)) claimed.push_back(previous);
        const Child* other = family.Find(previous);
        if (other == nullptr) continue;
        // Has to come before the erasing, which destroys the other child. Its brushings already
        // carry the new owner's id.
        Unite(*family.Find(name), *other);
        // The distance from the start of the vector's data is the child's index.
        family.children.erase(family.children.begin() + (other - family.children.data()));
    }

    // A reference is taken this late because the loop above may erase children and so move the
    // remaining ones.
    Child& child = *family.Find(name);
    for (const std::string& id : claimed) {
        GiveBrush(family, id, child);
        for (FiledBrushing& brushing : family.brushings) {
            // Unclaimed brushings are filed under the lower-cased name, while the app may send the
            // id in another case.
            if (brushing.profile == Engine::ToLower(id)) brushing.profile = child.id;
        }
    }
    // Empty fields count as not sent, so a birthday, gender or goals once known can be replaced
    // here but not cleared.
    if (!body->profile_birthday.empty()) child.birthday = body->profile_birthday;
    if (!body->gender.empty()) child.gender = body->gender;
    if (!body->profile_goals.empty()) child.goals = body->profile_goals;
    return ListChildren(family, call, {});
}

HttpResponse KidsService::RemoveChild(Family& family, const Call& call, const Names& names) {
    const Child* child = family.Find(names[0]);
    if (child == nullptr) return Refuse(404, "No such child");
    // The brushings go first, because the comparison reads the id of the child that the next line
    // erases.
    std::erase_if(family.brushings, [child](const FiledBrushing& brushing) { return brushing.profile == child->id; });
    family.children.erase(family.children.begin() + (child - family.children.data()));
    return ListChildren(family, call, {});
}

// Files one session with the family of its user; a session of an unknown user is dropped. The
// owner is the child the session names, else a child linked with the brush, else the brush itself
// as unclaimed.
void KidsService::Take(FiledBrushing brushing) {
    Family* family = families.Get(brushing.user);
    if (family == nullptr) return;
    MendBrushes(*family);
    // The session may name the child by its id or by its name; what is stored in the end is the
    // id.
    const auto isOf = [&](const Child& child) {
        return child.id == brushing.profile || child.name == brushing.profile;
    };
    // A brush "AB12" becomes "offline-ab12", the form that OwnerNamed and ChangeChild look for.
    const std::string brush = std::string(OfflinePrefix) + Engine::ToLower(brushing.molarix_id);
    const auto linked = [&](const Child& child) {
        return std::ranges::any_of(child.profile_ids,
                                   [&](const std::string& id) { return Engine::ToLower(id) == brush; });
    };
    auto child = std::ranges::find_if(family->children, isOf);
    // Comes second, so that on a shared brush the child named by the session wins over the one
    // linked with it.
    if (child == family->children.end()) child = std::ranges::find_if(family->children, linked);
    brushing.profile = child != family->children.end() ? child->id : brush;
    // A session that is sent again replaces its earlier copy, so it isn't counted twice.
    std::erase_if(family->brushings, [&](const FiledBrushing& known) { return known.id == brushing.id; });
    family->brushings.push_back(std::move(brushing));
    families.Save(*family);
}

HttpResponse KidsService::GetScores(Family& family, const Call& call, const Names&) {
    const std::string game = call.Ask("game_id");
    if (std::ranges::find(Games, game) == Games.end()) return Refuse(400, "No such game");
    nlohmann::json sets = nlohmann::json::array();
    for (const Child& child : family.children) {
        // Without profile_name the scores of all children are returned.
        if (call.Query.contains("profile_name") && call.Ask("profile_name") != child.name) continue;
        const auto record = child.scores.find(game);
        // The stored text is parsed with exceptions on, so whatever writes to scores must leave
        // valid JSON there. A child without a record gets an empty object, to which the id can be
        // added.
        nlohmann::json scores =
            record != child.scores.end() ? nlohmann::json::parse(record->second) : nlohmann::json::object();
        // The game gets the id along with the scores and can send it back, by which TakeScores
        // knows the child even under a new name.
        scores["_id"] = child.id;
        sets.push_back({{"display_name", child.name},
                        {"age", AgeOf(child)},
                        {"target_duration", family.target_duration},
                        {"dateofbirth", child.birthday},
                        {"scores_data", std::move(scores)}});
    }
    return {.Status = 200, .Body = sets.dump()};
}

HttpResponse KidsService::TakeScores(Family& family, const Call& call, const Names&) {
    const std::string game = call.Ask("game_id");
    // Parsing without exceptions gives a discarded value for broken text; that is no array, so the
    // next check refuses it.
    const nlohmann::json sets = nlohmann::json::parse(call.Body, nullptr, false);
    if (!sets.is_array() || std::ranges::find(Games, game) == Games.end()) return Refuse(400, "Not a list of scores");
    for (const nlohmann::json& set : sets) {
        // In an element that is no object, find gives end, so such an element is refused below
        // like one with missing fields.
        const auto name = set.find("display_name");
        const auto scores = set.find("scores_data");
        if (name == set.end() || !name->is_string() || scores == set.end() || !scores->is_object()) {
            return Refuse(400, "Not a score");
        }
        // Who has an id keeps it under any name. An unknown one is that of a deleted child, which stays away.
        const auto given = scores->find("_id");
        const std::string id = given != scores->end() && given->is_string() ? given->get<std::string>() : "";
        // With an id the name isn't looked at; without one, the child is sought by its exact name
        // and made if there is none.
        auto child = id.empty() ? std::ranges::find(family.children, name->get<std::string>(), &Child::name)
                                : std::ranges::find(family.children, id, &Child::id);
        if (child == family.children.end()) {
            if (!id.empty()) continue;
            const auto age = set.find("age");
            const bool isAge = age != set.end() && age->is_number_integer();
            // Inserts at the end, where the search stopped, and takes the new iterator, as the old
            // one is invalid after the insertion. An age that is no whole number becomes 0.
            child = family.children.insert(
                child, Child{.id = Engine::Guid::New().ToString(), .name = *name, .age = isAge ? age->get<int>() : 0});
        }
        // Replaces the whole record of this game; those of other games stay.
        std::string& record = child->scores[game] = scores->dump();
        if (ChangeScores) ChangeScores(record);
    }
    // Answers with what is now stored, so the game learns the ids of children that were just made.
    return GetScores(family, call, {});
}

}  // namespace Sim
