#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Time.h"
#include "engine/graphics/Color.h"
#include "engine/net/Json.h"

namespace App {

// A brush of the account, with the name and the colour that the family gave it.
struct molarixData {
    std::string molarix_id;
    std::string name;
    std::string colour;  // RRGGBBAA

    Color GetColour() const { return Color::Parse(colour).value_or(Colors::White); }
};
JSON_RECORD(molarixData, molarix_id, name, colour)

struct referralMessage {
    int amount = 0;
    std::string amount_percents;
    std::string banner_message;
    std::string currency;
    std::string language;
    std::string link;
    std::string shared_message;
    std::string coupon_code;
    WallTime valid_till;
};
JSON_RECORD(referralMessage, amount, amount_percents, banner_message, currency, language, link, shared_message,
            coupon_code, valid_till)

struct infoCoupon {
    float amount = 0;
    std::string reward_amount;
    std::string code;
    std::string link;
    std::string text;
    WallTime valid_till;
};
JSON_RECORD(infoCoupon, amount, reward_amount, code, link, text, valid_till)

// The account of a family, as the backend knows it. A date that is not set is WallTime().
struct AccountInfo {
    std::string token;
    std::string user_id;
    std::string email;
    std::string first_name;
    std::string last_name;
    bool temporary = false;
    bool confirmed = false;
    int language = 0;
    std::string role;
    referralMessage referral_message;
    infoCoupon coupon;
    WallTime agreed_to_terms_on;
    WallTime agreed_to_marketing_on;
    int times_declined_marketing = 0;
    int targed_duration = 0;  // seconds; the backend spells it so
    WallTime registration_start;
    std::vector<molarixData> named_molarixes;
};
JSON_RECORD(AccountInfo, token, user_id, email, first_name, last_name, temporary, confirmed, language, role,
            referral_message, coupon, agreed_to_terms_on, agreed_to_marketing_on, times_declined_marketing,
            targed_duration, registration_start, named_molarixes)

// The colour that a brush has until the family gives it another one, by its place among the others.
std::string FirstColourOfMolarix(std::size_t position);

// Those serial numbers that belong to brushes, each once.
std::vector<std::string> BrushesAmong(const std::vector<std::string>& serials);

// Leaves only real brushes, each with a colour that can be shown.
void TidyNamedMolarixes(AccountInfo& account);

// Remembers the account for days without the backend.
void KeepAccountBackup(const AccountInfo& account);
std::optional<AccountInfo> ReadAccountBackup();

struct SignUpJson {
    std::string first_name;
    std::string last_name;
    std::string email;
    std::vector<std::string> molarix_id;
    std::string password_input;
    int languageIndex = 0;
    std::string phoneNumber;
    std::string device_id;
    std::string country;
    bool has_agreed_to_terms = false;
    bool has_agreed_to_marketing = false;
};
JSON_RECORD(SignUpJson, first_name, last_name, email, molarix_id, password_input, languageIndex, phoneNumber, device_id,
            country, has_agreed_to_terms, has_agreed_to_marketing)

// What is not there stays as it is.
struct SubscriptionUserInfoUpdateData {
    std::optional<std::string> first_name;
    std::optional<std::string> last_name;
    std::optional<std::string> email;
};

// The brush that the account used last, on whichever phone.
struct UserMolarix {
    std::string molarix_id;
    std::string molarix_name;
};
JSON_RECORD(UserMolarix, molarix_id, molarix_name)

}  // namespace App
