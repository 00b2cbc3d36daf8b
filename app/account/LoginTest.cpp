/*
 * Plays whole visits to the sign-up, login and version screens against a simulated backend, by
 * tapping and typing on what a visitor sees. LoginTest puts the account screens and a one-label
 * menu into the app, so seeing "The menu" means that the way in is over. Resets, lost answers and
 * slow lines are produced through world; the tests then look at the screen, the account and the
 * saved settings. Version numbers are compared on their own, without an app.
 */
#include "app/account/AppVersionPopup.h"
#include "app/account/BackendTest.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/SplashScreen.h"
#include "engine/ui/Look.h"

namespace App {
namespace {

void BuildMenu(GameObject& root) {
    AddCanvas(root).Put<Label>(At(Anchor::Center, {}, {800, 100}), "The menu");
}

void AddMenu(AppScenes& app) {
    app.Add(AppState::MainMenu, BuildMenu);
}

class LoginTest : public BackendTest {
protected:
    explicit LoginTest(std::string edition = "Zenda Molarix")
        : BackendTest({.Edition = std::move(edition), .Rooms = {AddAccount, AddMenu}}) {}

    void FillIn(std::initializer_list<std::pair<const char*, const char*>> fields) const {
        for (const auto& [field, text] : fields) {
            world.Visitor.Tap(field);
            world.Visitor.Type(text);
        }
    }
};

TEST_F(LoginTest, AFamilySignsUpAndComesBack) {
    const Visitor& visitor = world.Visitor;
    visitor.Tap("Confirm");
    visitor.WaitFor("Please fill in all fields.");
    FillIn({{"First name", "Ada"}, {"Last name", "Moore"}, {"E-mail", "Ada@Example.org"}, {"Password", "secret8"}});
    // Switching to the login form and back has to keep the names and the address, while the
    // password is typed again afterwards.
    visitor.Tap("Already have an account? <b>Log in</b>");
    visitor.Tap("No account yet? <b>Sign up</b>");
    EXPECT_TRUE(visitor.Sees("Ada") && visitor.Sees("Moore") && visitor.Sees("Ada@Example.org"));
    FillIn({{"Password", "secret8"}});
    visitor.Tap("Confirm");
    visitor.WaitFor("The two passwords are different.");
    FillIn({{"Repeat password", "secret8"}});
    visitor.Tap("Confirm");
    visitor.WaitFor("Please accept the terms and conditions.");
    visitor.Tap("I accept the terms and conditions");
    visitor.Tap("Confirm");
    visitor.WaitFor("Your account is ready!\n\nTap to continue.");
    visitor.Tap("Your account is ready!\n\nTap to continue.");
    visitor.WaitFor("The menu");
    EXPECT_EQ(account().GetPlayerEmail(), "ada@example.org");

    world.Hook.Reset();
    // Nobody taps anything after the reset: the login has to be remembered for the menu to come by
    // itself.
    world.Wait(10s);
    EXPECT_TRUE(visitor.Sees("The menu"));

    world.Hook.LogoutAndReset();
    visitor.WaitFor("Forgotten your password?", 30s);  // the phone is known by now
    FillIn({{"E-mail", "ada@example.org"}, {"Password", "secret7"}});
    visitor.Tap("Confirm");
    visitor.WaitFor("The password is not correct.");
    visitor.Tap("Forgotten your password?");
    visitor.Press(KeyCode::Back);
    visitor.Tap("Forgotten your password?");
    // No address is typed on this page, so the one from the login form has to come along.
    visitor.Tap("Confirm");
    visitor.WaitFor("We have sent you an e-mail. Follow the link in it to choose a new password.");
    visitor.Tap("We have sent you an e-mail. Follow the link in it to choose a new password.");
    FillIn({{"Password", "secret8"}});
    visitor.Tap("Confirm");
    visitor.WaitFor("Welcome back!\n\nTap to continue.");
    visitor.Tap("Welcome back!\n\nTap to continue.");
    visitor.WaitFor("The menu");
}

TEST_F(LoginTest, WhoHasSignedUpBeforeWithoutKnowingItIsLoggedIn) {
    const Visitor& visitor = world.Visitor;
    SignUp();
    account().EndLogin();
    // With something reported as unsent, the app has to ask before it goes on; the question is
    // recognised by its Continue button.
    world.Hook.FindingUnsent.Add(&world.Hook, [](std::vector<std::string>* unsent) { unsent->push_back("A jigsaw"); });
    visitor.WaitFor("No account yet? <b>Sign up</b>", 30s);
    visitor.Tap("No account yet? <b>Sign up</b>");
    visitor.Tap("ada@example.org");
    // Without this, the new address would be added to the old one instead of replacing it.
    visitor.Press(KeyCode::SelectAll);
    visitor.Type("ben@example.org");
    FillIn({{"First name", "Ben"}, {"Last name", "Lee"}, {"Password", "secret8"}, {"Repeat password", "secret8"}});
    visitor.Tap("I accept the terms and conditions");
    // The backend registers Ben, but its answer gets lost, so the phone can't know that he has an
    // account. The form is not confirmed again after Continue, so the app itself has to find its
    // way into that account.
    world.Line.Losses = {{Sim::Loss::Answer, "account/register"}};
    visitor.Tap("Confirm");
    visitor.WaitFor("Continue");
    visitor.Tap("Cancel");  // to send first what would be lost
    world.Wait(1s);
    visitor.Tap("Confirm");
    visitor.WaitFor("Continue");
    visitor.Tap("Continue");
    visitor.WaitFor("Your account is ready!\n\nTap to continue.", 30s);
    EXPECT_EQ(account().GetPlayerEmail(), "ben@example.org");
}

TEST_F(LoginTest, ALoginThatHasRunOutCostsNoMoreThanThePassword) {
    const Visitor& visitor = world.Visitor;
    SignUp();
    // Marks what the phone keeps for a family: it has to survive Ada's new login and be gone once
    // Ben signs up.
    world.Settings.Set("GameData", "Tom's scores");
    // The backend no longer knows the phone's login, but the app learns of it only through a
    // request. RetrieveProfiles is called for its refusal alone.
    world.Backend.Kids.ForgetLogins();
    backend().RetrieveProfiles({});
    const char* message = "You have been signed out. Please log in again.";
    visitor.WaitFor(message);
    visitor.Tap(message);
    visitor.WaitFor("ada@example.org", 30s);
    FillIn({{"Password", "secret77"}});
    visitor.Press(KeyCode::Enter);
    visitor.WaitFor("The password is not correct.");
    // Typed without another tap, so after a refusal the password field must still have the focus,
    // and secret77 must not remain in front of the new text.
    visitor.Type("secret7");
    visitor.Press(KeyCode::Enter);
    visitor.WaitFor("Welcome back!\n\nTap to continue.");
    visitor.Tap("Welcome back!\n\nTap to continue.");
    visitor.WaitFor("The menu");
    EXPECT_EQ(world.Settings.Get("GameData", ""), "Tom's scores");

    SignUp("ben@example.org");  // another family on the same phone
    visitor.WaitFor("The menu", 30s);
    EXPECT_FALSE(world.Settings.Has("GameData"));
    EXPECT_EQ(account().GetPlayerEmail(), "ben@example.org");
}

TEST_F(LoginTest, OnASlowNetworkTheAppStartsWithWhatThePhoneKnows) {
    SignUp();
    account().AddMolarixDefaultName("MXK0001");
    account().UpdateAccountInfo();
    world.Wait(1s);
    const auto start = [this](Duration delay) {
        world.Line.Delay = delay;
        world.Hook.Reset();
        const SteadyTime before = world.Runtime.Loop.Now();
        // The menu from before the reset may still be on the screen. Without waiting for it to go,
        // WaitFor could find it at once and the time measured would mean nothing.
        world.Runtime.Loop.RunUntil([this] { return !world.Visitor.Sees("The menu"); });
        world.Visitor.WaitFor("The menu", 30s);
        return world.Runtime.Loop.Now() - before;
    };
    const Duration usual = start(50ms);
    world.Line.IsDown = true;
    // Renamed while the line is down, so the phone has the new name before the backend can.
    account().RenameMolarix("MXK0001", "Shark", {});
    world.Wait(1s);
    world.Line.IsDown = false;
    // The two waits come to 5 s, and 100 ms are to spare. Waiting out a single answer would take
    // 12 s instead of 50 ms and break the limit.
    EXPECT_LT(start(12s), usual + 5100ms) << "two seconds for new texts, three for the account";
    EXPECT_EQ(account().GetFullName(), "Ada Moore");
    EXPECT_EQ(account().FindMolarix("MXK0001")->name, "Shark");
    // The backend's name now differs from the phone's, so Eva can only come from an answer.
    world.Backend.Kids.FindFamily("ada@example.org")->first_name = "Eva";
    world.Wait(12s);
    EXPECT_EQ(account().GetFullName(), "Eva Moore") << "once the answer is there";
}

TEST_F(LoginTest, WhoHasNotSeenTheNewTermsAcceptsThemFirst) {
    SignUp();
    // A reference into the simulated backend: what is changed here is what the next login meets,
    // and the last line reads what the app has made of it.
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    family.agreed_to_terms_on.clear();
    // An earlier consent to news. Nobody asks for news below, so accepting the terms has to clear
    // it.
    family.agreed_to_marketing_on = "2026-01-01T00:00:00";
    world.Hook.LogoutAndReset();
    const Visitor& visitor = world.Visitor;
    visitor.WaitFor("Forgotten your password?", 30s);
    FillIn({{"E-mail", "ada@example.org"}, {"Password", "secret7"}});
    visitor.Tap("Confirm");
    visitor.WaitFor("Our terms have changed");
    visitor.Tap("Cancel");  // and thinks again
    world.Wait(1s);
    EXPECT_FALSE(visitor.Sees("Our terms have changed"));
    EXPECT_FALSE(account().IsUserLoggedIn());
    visitor.Tap("Confirm");
    visitor.WaitFor("Our terms have changed");
    world.Wait(1s);
    visitor.Tap("Confirm");
    // Looked for right after the tap, with no wait for an answer. The terms are asked for first,
    // and the privacy policy once they are accepted.
    EXPECT_TRUE(visitor.Sees("Please accept the terms and conditions."));
    visitor.Tap("I accept the terms and conditions");
    visitor.Tap("Confirm");
    EXPECT_TRUE(visitor.Sees("Please confirm that you have read the privacy policy."));
    visitor.Tap("I have read the privacy policy");
    EXPECT_FALSE(visitor.Sees("Please confirm that you have read the privacy policy."));
    visitor.Tap("Confirm");
    visitor.WaitFor("Welcome back!\n\nTap to continue.");
    EXPECT_TRUE(account().IsUserLoggedIn());
    EXPECT_EQ(family.agreed_to_marketing_on, "") << "no news were wanted";
}

TEST_F(LoginTest, ANewerVersionIsOfferedAndAMandatoryOneIsTheOnlyWayOn) {
    const Visitor& visitor = world.Visitor;
    world.BackendData.Write("news/versions.json",
                            R"({"google":{"EN":{"latest_version_id":"1.2","latest_version_release_notes":"Frogs!"}}})");
    world.Hook.Reset();
    visitor.WaitFor("There is a new version!", 30s);
    EXPECT_FALSE(visitor.Sees("First name"));
    visitor.Tap("Cancel");
    visitor.WaitFor("First name");

    SignUp();
    world.Hook.Reset();
    visitor.WaitFor("There is a new version!", 30s);
    // Gives the splash screen time to go while the question stays open.
    world.Wait(3s);
    EXPECT_FALSE(SplashScreen::IsShown()) << "it lay over the question";
    visitor.Tap("Cancel");
    visitor.WaitFor("The menu");

    world.BackendData.Write("news/versions.json",
                            R"({"google":{"EN":{"latest_version_id":"1.2","is_update_mandatory":true}}})");
    world.Hook.Reset();
    visitor.WaitFor("Please update the app", 30s);
    visitor.Tap("Update");
    // With a mandatory update, neither the Update button nor the Back key may get rid of the
    // question.
    visitor.Press(KeyCode::Back);
    world.Wait(5s);
    EXPECT_TRUE(visitor.Sees("Please update the app"));
}

TEST(AppVersion, IsNewerByItsFirstNumberThatDiffers) {
    // Asks in Russian with nothing but an English entry given, so these cases also need English to
    // serve for a language that is missing.
    const auto isNewer = [](std::string newest, std::string own) {
        return IsNewer({.EN = {.latest_version_id = std::move(newest)}}, ELanguage::ru, own);
    };
    // Each pair is tried both ways round. 1.10 beats 1.9 because 10 and 9 are compared as numbers,
    // and 1.1 beats 1.0.9 because the second number already decides. The first pair names its
    // type, which the braced ones take over.
    for (const auto& [older, newer] :
         {std::pair("1.0.0", "1.0.1"), {"1.9", "1.10"}, {"1.0.9", "1.1"}, {"1.9.9", "2"}}) {
        EXPECT_TRUE(isNewer(newer, older)) << newer;
        EXPECT_FALSE(isNewer(older, newer)) << older;
    }
    EXPECT_FALSE(isNewer("1.0", "1.0.0"));
    EXPECT_FALSE(isNewer("soon", "1.0.0"));
    EXPECT_TRUE(IsNewer({.latest_mandatory_version = "1.1"}, ELanguage::de, "1.0"));
}

TEST_F(LoginTest, ANewFamilyOnAPhoneOfOthersIsToldThatItHasSignedUp) {
    const Visitor& visitor = world.Visitor;
    SignUp();
    const auto reply =
        Ask<AccountInfo>([](auto answer) { backend().UserRegisterAccount(NewFamily("ben@example.org"), answer); });
    // Has to lead to the message for a new account rather than "Welcome back!", although Ben was
    // registered past the sign-up page and Ada was there before him.
    account().SetUserAccountLoginData(*reply.Value(), true);
    visitor.WaitFor("Your account is ready!\n\nTap to continue.", 30s);
    EXPECT_TRUE(account().WasLoggedInThisSession());
    visitor.Tap("Your account is ready!\n\nTap to continue.");
    visitor.WaitFor("The menu");

    world.Hook.Reset();
    world.Wait(10s);
    EXPECT_TRUE(visitor.Sees("The menu"));
    // The login was remembered, not made anew, so it doesn't count for the session that began with
    // the reset.
    EXPECT_FALSE(account().WasLoggedInThisSession());
}

}  // namespace
}  // namespace App
