#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/account/AccountInfo.h"
#include "app/account/ProfileInfo.h"
#include "app/account/RewardRecords.h"
#include "engine/core/Text.h"
#include "engine/net/Json.h"
#include "engine/scene/Reply.h"

// What the client of the kids' backend says and hears, and nobody else needs.
namespace App {

// Bodies of requests, as the backend names them.

struct AccountLogin {
    std::string username;
    std::string password;
};
JSON_RECORD(AccountLogin, username, password)

struct AccountTargetDurationJSON {
    int target_duration;
};
JSON_RECORD(AccountTargetDurationJSON, target_duration)

struct AccountInfoUpdateJSON {
    int target_duration;
    int language;
    std::vector<molarixData> named_molarixes;
};
JSON_RECORD(AccountInfoUpdateJSON, target_duration, language, named_molarixes)

struct termInfoJson {
    bool has_agreed_to_terms;
    bool has_agreed_to_marketing;
};
JSON_RECORD(termInfoJson, has_agreed_to_terms, has_agreed_to_marketing)

struct RetrievePasswordJSON {
    std::string login_email;
};
JSON_RECORD(RetrievePasswordJSON, login_email)

struct UpdatePasswordJSON {
    std::string password;
};
JSON_RECORD(UpdatePasswordJSON, password)

struct ContactSupportReason {
    std::string reason;
    std::string body_text;
};
JSON_RECORD(ContactSupportReason, reason, body_text)

struct RecommendationLogJSON {
    std::vector<Recommendation> recommendations;
};
JSON_RECORD(RecommendationLogJSON, recommendations)

struct flagJSON {
    std::string user_id;
    std::string user_email;
    std::string flag;
};
JSON_RECORD(flagJSON, user_id, user_email, flag)

struct DerizoduveTokenIAP {
    int nubo_tokens;
};
JSON_RECORD(DerizoduveTokenIAP, nubo_tokens)

struct FoodName {
    std::string name;
};
JSON_RECORD(FoodName, name)

template <typename Item>
struct ForItem {
    Item item;
};
template <typename Item>
JSON_RECORD(ForItem<Item>, item)

// Answers that hold no more than one thing.

struct profileListJSON {
    std::optional<std::vector<ProfileInfo>> profiles;  // a family without children has an empty list
};
JSON_RECORD(profileListJSON, profiles)

struct campaignsResponse {
    std::vector<campaign> campaigns;
};
JSON_RECORD(campaignsResponse, campaigns)

struct userFlags {
    std::vector<std::string> flags;
};
JSON_RECORD(userFlags, flags)

struct DerizoduveTokenTransactionResponse {
    int nubo_token_balance = 0;
};
JSON_RECORD(DerizoduveTokenTransactionResponse, nubo_token_balance)

// Whether the backend has refused something because it doesn't know the login any more.
inline bool IsLoginExpired(const Failure& refusal) {
    return refusal.Why == Failure::Reason::Refused && ToLower(refusal.Text).contains("unauthorised");
}

}  // namespace App
