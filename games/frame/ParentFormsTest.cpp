/*
 * Tests the rules behind the forms for parents, the sibling advert and the leaderboard as plain
 * functions, without opening a page. The form cases start from the valid form of Filled and change
 * one thing, so that the key returned can be put down to that change. The other tests compare
 * results with small lists written out in place.
 */
#include <gmock/gmock.h>

#include "app/account/AccountInfo.h"
#include "games/frame/DashboardForm.h"
#include "games/frame/EmailCapture.h"
#include "games/frame/Leaderboard.h"
#include "games/frame/SiblingAdvert.h"

namespace App {
namespace {

using testing::ElementsAre;

// Has to stay without fault, as every case of SaysWhatIsWrong builds on it; the first expectation
// there checks just that.
DashboardForm Filled() {
    return {.FirstName = "Ada",
            .LastName = "Moore",
            .Email = "ada@example.org",
            .Password = "secret",
            .CountryCode = "+44",
            .Phone = "0123",
            .AcceptsTerms = true};
}

TEST(DashboardForm, SaysWhatIsWrong) {
    const auto faultOf = [](auto change) {
        DashboardForm form = Filled();
        change(form);
        return form.FindFault();
    };
    using Form = DashboardForm;
    EXPECT_EQ(faultOf([](Form&) {}), "");
    // The phone may be left out, if its country code is empty too.
    EXPECT_EQ(faultOf([](Form& form) { form.CountryCode = form.Phone = ""; }), "");
    EXPECT_EQ(faultOf([](Form& form) { form.CountryCode = "+353"; }), "");
    EXPECT_EQ(faultOf([](Form& form) { form.LastName = ""; }), "_PFIARF");
    EXPECT_EQ(faultOf([](Form& form) { form.Email = "a b@c"; }), "_Login_Error_InvalidEmail");
    EXPECT_EQ(faultOf([](Form& form) { form.Password = "short"; }), "_Login_Error_PasswordRequirements");
    EXPECT_EQ(faultOf([](Form& form) { form.Phone = "12 34"; }), "_PEAVPN");
    // Four digits, no plus, no digits, two pluses, and a sign among the digits. The code is
    // printed on failure, to tell which one it was.
    for (const char* code : {"+4412", "0044", "+", "++4", "+-4"}) {
        EXPECT_EQ(faultOf([code](Form& form) { form.CountryCode = code; }), "_PEAVCC") << code;
    }
    EXPECT_EQ(faultOf([](Form& form) { form.AcceptsTerms = false; }), "_PCUATTC");
}

TEST(DashboardForm, JoinsBothPartsOfANumber) {
    const auto join = [](std::string code, std::string phone) {
        return DashboardForm{.CountryCode = std::move(code), .Phone = std::move(phone)}.PhoneNumber();
    };
    // One leading zero gives way to the country code: 055 becomes +155, but 0055 keeps its second
    // zero and becomes +1055. A number with a plus of its own stays as it is, and without either
    // part the result is "0".
    EXPECT_EQ(join("+1", "055"), "+155");
    EXPECT_EQ(join("+1", "0055"), "+1055");
    EXPECT_EQ(join("+44", "+447912345678"), "+447912345678");
    EXPECT_EQ(join("", "055"), "0");
    EXPECT_EQ(join("+1", ""), "0");
    EXPECT_EQ(DashboardForm::CountryCodeOf("IE"), "+353");
    // A country without a code of its own in the form gets +44.
    EXPECT_EQ(DashboardForm::CountryCodeOf("PT"), "+44");
}

TEST(DashboardForm, TakesOnlyBrushesAlong) {
    // The order of first appearance stays, while the repeated and the empty entry drop out.
    EXPECT_THAT(BrushesAmong({"MX1", "QX9", "MX2", "MX1", ""}), ElementsAre("MX1", "MX2"));
}

TEST(EmailCapture, TakesWhatLooksLikeAnAddress) {
    // The rule is a loose one: the part before the @ and the one after the dot may be empty. The
    // bad ones lack the @ or the dot, or have two @.
    for (const char* good : {"ada@example.org", "@example.org", "a@b."}) EXPECT_TRUE(EmailCapture::IsAddress(good));
    for (const char* bad : {"", "ada", "ada@example", "a@b@c.org"}) EXPECT_FALSE(EmailCapture::IsAddress(bad));
}

TEST(SiblingAdvert, ComesNowAndThen) {
    std::vector<int> starts;
    // Runs well past 100, so that the last start found shows that none follows up to 200.
    for (int start = 1; start <= 200; ++start) {
        if (SiblingAdvert::IsDue(start)) starts.push_back(start);
    }
    EXPECT_THAT(std::vector(starts.begin(), starts.begin() + 5), ElementsAre(3, 8, 10, 18, 20));
    EXPECT_EQ(starts.back(), 100);
}

TEST(Leaderboard, BringsTheChildToItsPlace) {
    const std::vector<Leaderboard::Row> others{{"Ada", 10}, {"Bo", 30}, {"Cy", 30}};
    const auto placesWith = [&](Leaderboard::Row own) { return Leaderboard::Sorted(others, std::move(own)).Places; };
    const std::vector<Leaderboard::Row> places = placesWith({"Mia", 20});
    // Bo and Cy are level at 30 and keep the order they came in.
    EXPECT_THAT(std::vector(places.begin(), places.begin() + 4),
                ElementsAre(Leaderboard::Row{"Bo", 30}, Leaderboard::Row{"Cy", 30}, Leaderboard::Row{"Mia", 20},
                            Leaderboard::Row{"Ada", 10}));
    // The list already has an Ada with 10; the child of that name comes first with its own 50.
    EXPECT_EQ(placesWith({"Ada", 50})[0], (Leaderboard::Row{"Ada", 50}));
    // A score of 0 earns no place. The fourth place is there all the same, as an empty row after
    // the three others.
    EXPECT_EQ(placesWith({"Mia", 0})[3], Leaderboard::Row());
}

}  // namespace
}  // namespace App
