/*
 * Runs tables of sample texts through the e-mail check and both password rules and compares the
 * outcome with the flags written beside them. The functions under test need nothing but the text,
 * so no fixture or backend is set up.
 */
#include "app/account/LoginRules.h"

#include <gtest/gtest.h>

#include <string>
#include <utility>

namespace App {

TEST(LoginRules, TellAddressesFromOtherTexts) {
    const std::pair<std::string, bool> cases[] = {
        {"ada@example.org", true},
        {"a.b-c%d+e@ex-ample.co.uk", true},
        {"write to ada@example.org today", true},
        {"\u0430\u043d\u043d\u0430@\u043f\u0440\u0438\u043c\u0435\u0440.\u0440\u0444", true},
        {"a@b@c.de", true},
        {"ada@example", false},
        {"@example.org", false},
        {"ada.@example.org", false},
        {"ada@.org", false},
        {"ada@example.", false},
        {"ada@example .org", false},
        {"   ", false},
        {"", false},
        {std::string(100'000, 'a') + "@" + std::string(100'000, 'a'), false},
    };
    // A failure shows the first 60 bytes of the text, since the last case is 200,001 bytes long.
    for (const auto& [text, isValid] : cases) EXPECT_EQ(IsValidEmail(text), isValid) << text.substr(0, 60);
}

TEST(LoginRules, SayWhatAPasswordLacks) {
    struct {
        std::string Password;
        bool Count, Upper, Lower, Special;
    } const cases[] = {
        {"Secrets7", true, true, true, true},  {"Secret 7", true, true, true, true},
        {"Secretsx", true, true, true, false}, {"Secrets!", true, true, true, false},
        {"Secret7", false, true, true, true},  {"\u0416secrets7", true, true, true, true},
        {"SECRETS7", true, true, false, true}, {"", false, false, false, false},
    };
    // The flags are compared one by one, so that a failure names the rule: "Secrets!" passes three
    // and lacks the last, as an exclamation mark is not among the special characters.
    for (const auto& [password, count, upper, lower, special] : cases) {
        const PasswordConditions conditions(password);
        EXPECT_EQ(conditions.CharacterCount, count) << password;
        EXPECT_EQ(conditions.UpperCase, upper) << password;
        EXPECT_EQ(conditions.LowerCase, lower) << password;
        EXPECT_EQ(conditions.SpecialCharacters, special) << password;
    }
    // Both limits from either side: 5 and 21 are refused, 6 and 20 accepted. Dots will do, as
    // nothing but the length counts.
    for (const std::size_t length : {5, 6, 20, 21}) {
        EXPECT_EQ(IsValidKidsPassword(std::string(length, '.')), length == 6 || length == 20);
    }
}

}  // namespace App
