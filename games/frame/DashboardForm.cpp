/*
 * Checks what parents have typed and builds the phone number that is sent. FindFault stops at the
 * first fault, empty fields before wrong ones and the terms last. PhoneNumber checks nothing
 * itself, so ask FindFault first.
 */
#include "games/frame/DashboardForm.h"

#include <algorithm>
#include <cstdint>
#include <utility>

#include "app/account/LoginRules.h"
#include "engine/core/Text.h"

namespace App {

namespace {

constexpr std::size_t MostDigitsOfCountry = 3;

bool IsWholeNumber(std::string_view text) {
    text = Trim(text);
    if (text.starts_with('+')) text.remove_prefix(1);
    return ToNumber<std::int64_t>(text).has_value();
}

// The sign counts in the length: "+353" has four characters and passes, "+1234" has five and
// fails.
bool IsCountryCode(std::string_view text) {
    return text.starts_with('+') && text.size() <= MostDigitsOfCountry + 1 && ToNumber<unsigned>(text.substr(1));
}

}  // namespace

std::string_view DashboardForm::FindFault() const {
    if (FirstName.empty() || LastName.empty() || Email.empty() || Password.empty()) return "_PFIARF";
    if (!Email.contains('@') || Email.contains(' ')) return "_Login_Error_InvalidEmail";
    if (!IsValidKidsPassword(Password)) return "_Login_Error_PasswordRequirements";
    if (!Phone.empty() && !IsWholeNumber(Phone)) return "_PEAVPN";
    if (!CountryCode.empty() && !IsCountryCode(CountryCode)) return "_PEAVCC";
    return AcceptsTerms ? "" : "_PCUATTC";
}

// "+44" and "0123" give "+44123". A phone number without a country code gives "0", too.
std::string DashboardForm::PhoneNumber() const {
    if (Phone.starts_with('+')) return Phone;
    if (CountryCode.empty() || Phone.empty()) return "0";
    return CountryCode + Phone.substr(Phone.starts_with('0') ? 1 : 0);
}

std::string_view DashboardForm::CountryCodeOf(std::string_view country) {
    static constexpr std::pair<std::string_view, std::string_view> Codes[] = {
        {"GB", "+44"}, {"DE", "+49"}, {"AT", "+43"}, {"CH", "+41"}, {"US", "+1"},
        {"SG", "+65"}, {"IT", "+39"}, {"FR", "+33"}, {"ES", "+34"}, {"IE", "+353"},
    };
    const auto found =
        std::ranges::find_if(Codes, [country](const auto& code) { return country.contains(code.first); });
    // The text need only contain a code, so one in quotes is found as well. Unknown countries get
    // "+44".
    return found == std::end(Codes) ? "+44" : found->second;
}

}  // namespace App
