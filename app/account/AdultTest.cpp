/*
 * Drives the adults' app in a simulated world, either through the screen as a visitor would or by
 * asking its backend client directly. Tests other than the first start with SignUpAdult, which
 * registers Eva Moore and hands the answer to the account, as later requests need a login.
 * Brushings are put straight into the simulated backend, so that reports, points and claims have
 * known sums to be checked against. Network trouble is played by changing the line's delay or
 * answer, or by taking the phone offline, before or during a request.
 */
#include "app/account/BackendTest.h"
#include "app/account/MX_AdultAPIHandler.h"
#include "app/account/TargetDuration.h"
#include "app/shell/Chronos.h"

namespace App {
namespace {

class AdultTest : public BackendTest {
protected:
    AdultTest() : BackendTest({.Edition = "Molarix Adults", .Rooms = {AddAccount}}) {}

    // Hides the function of the same name in BackendTest. SignUp and AddChild of the base still
    // talk to MolarixAPIHandler, so tests here use SignUpAdult instead.
    static MX_AdultAPIHandler& backend() { return *MX_AdultAPIHandler::Instance(); }

    void SignUpAdult() {
        const auto reply = Ask<UserInfoResponseJSON>([](auto answer) {
            backend().RegisterNewUser({"eva+1@example.org", "Secrets7", "Eva", "Moore", "de", "AT"}, answer);
        });
        // A failed ASSERT leaves only this helper, not the test that called it.
        ASSERT_TRUE(reply.Value()) << reply.Failure().Text;
        account().SetUserAccountLoginData(*reply.Value());
    }
    // Once every half hour.
    void Brush(int times) {
        // Counts from midnight UTC. Twenty brushings start between 00:00 and 09:30, so they all
        // fall on one day. Each lasts 30 + 30 + 30 + 15 = 105 seconds, and the tests below rely on
        // that sum. The ids begin at 0 again with every call.
        const WallTime day(std::chrono::sys_days(2026y / 5 / 31).time_since_epoch());
        for (int i = 0; i < times; ++i) {
            world.Backend.Adults.Take({.id = std::to_string(i),
                                       .user = account().GetUserId(),
                                       .start = day + i * 30min,
                                       .up = 30,
                                       .down = 30,
                                       .left = 30,
                                       .right = 15});
        }
    }
};

TEST_F(AdultTest, SignsUpWithAStrongPasswordAndComesBack) {
    const Visitor& visitor = world.Visitor;
    // "Secrets" has seven letters and no digit, so the first Continue must be turned down.
    const std::pair<const char*, const char*> fields[] = {
        {"First name", "Eva"}, {"E-mail", "eva@example.org"}, {"Password", "Secrets"}};
    for (const auto& [field, text] : fields) {
        visitor.Tap(field);
        visitor.Type(text);
    }
    visitor.Tap("Continue");
    visitor.WaitFor("The password doesn't meet all the rules yet.");
    // The field now shows seven dots instead of its text, so it is found by them. Typing adds to
    // what is there and makes "Secrets7".
    visitor.Tap("•••••••");
    visitor.Type("7");
    visitor.Tap("Repeat password");
    visitor.Type("Secrets7");
    visitor.Tap("I accept the terms and conditions");
    visitor.Tap("Continue");
    world.Wait(1s);
    EXPECT_FALSE(visitor.Sees("Continue"));

    // Starting anew shows that the login was kept: the name is known without anything being typed,
    // and no page asks for an e-mail address. No last name was entered, so the full name is just
    // "Eva".
    world.Hook.Reset();
    world.Wait(10s);
    EXPECT_EQ(account().GetFullName(), "Eva");
    EXPECT_FALSE(visitor.Sees("E-mail"));
}

TEST_F(AdultTest, ARequestEndsWithTheNetworkThoughItMayHaveArrived) {
    SignUpAdult();
    world.Line.Delay = 10s;
    const SteadyTime start = world.Runtime.Loop.Now();
    const auto reply = Ask<UserInfoResponseJSON>([this](auto answer) {
        // The order matters. If the phone were offline before the call, AskBackend would send
        // nothing and answer with 503, which IsUndone takes for certain. Going offline afterwards
        // cancels a request that is already on its way.
        backend().UpdateBrushingTimer({180}, answer);
        world.Runtime.Phone.SetOnline(false);
    });
    // The line would take 10 seconds, so an answer within one can only come from the cancelling.
    // Its reason is Other and not a refusal, hence IsUndone is false: the backend may have got the
    // change.
    EXPECT_LT(world.Runtime.Loop.Now() - start, 1s);
    ASSERT_FALSE(reply.Value());
    EXPECT_FALSE(IsUndone(reply.Failure()));
}

TEST_F(AdultTest, ClaimsATreatmentWithTheDentistsBill) {
    SignUpAdult();
    const CreateCustomerRequest customer{"Eva", "Moore", "eva+1@example.org", "1990-02-03", "AT"};
    const auto policy =
        Ask<CreateCustomerResponse>([&](auto answer) { backend().CreateInsurancePolicy(customer, answer); });
    ASSERT_TRUE(policy.Value()) << policy.Failure().Text;
    // The claim below names no policy; the account holds its id from here on.
    account().insurance.policy_id = policy.Value()->policy_id;

    const ClaimRequest claim{"prophylaxis", "1.50",      "AT611904300234573201", "Eva Moore", "BKAUATWW",
                             "Dr Lee",      "2026-05-30"};
    // Kept as a lambda so that the very same claim is sent twice, and only the points in between
    // make the difference.
    const auto sendClaim = [&](auto answer) { backend().SendInsuranceClaimForm(claim, answer); };
    const auto poor = Ask<ClaimResponse>(sendClaim);
    ASSERT_FALSE(poor.Value());
    // Had the refusal been taken for a login that has run out, the answer would never have been
    // handed on, and Ask would report "no answer at all" instead of this text.
    EXPECT_TRUE(poor.Failure().Text.contains("doesn't have enough points")) << "and nobody is signed out for it";
    Brush(20);
    const auto accepted = Ask<ClaimResponse>(sendClaim);
    ASSERT_TRUE(accepted.Value()) << accepted.Failure().Text;
    // A bill of 1.50 is settled with 150 points.
    EXPECT_EQ(accepted.Value()->points_amount, 150);

    const InsuranceClaimReceiptData receipt{"bill.png", "invoice", accepted.Value()->claim_id, Bitmap(20, 10)};
    const auto bill =
        Ask<ClaimDocumentResponse>([&](auto answer) { backend().SendInsuranceClaimInvoice(receipt, answer); });
    ASSERT_TRUE(bill.Value()) << bill.Failure().Text;
    // Reads the file back from the backend's storage and decodes it, to see that the picture
    // arrived whole and as a PNG: it was 20 wide when it was sent.
    const Bytes stored = world.BackendData.Read(bill.Value()->file_id);
    EXPECT_EQ(DecodePng(stored)->Width(), 20);
}

TEST_F(AdultTest, NonsenseChangesNoAccountAndLetsNobodyIn) {
    SignUpAdult();
    for (const char* nonsense : {"", "7", "[]", "{}", R"({"id":7})"}) {
        // AskBackend passes on the body of any 2xx status as a value, so it is up to the reading
        // of it to turn these down. The answer stays set for both requests of the round.
        world.Line.Answer = {.Status = 200, .Body = nonsense};
        account().RefreshAccountInfo();
        const auto login = [](auto answer) { backend().LoginUser({"eva+1@example.org", "Secrets7"}, answer); };
        EXPECT_FALSE(Ask<UserInfoResponseJSON>(login).Value()) << nonsense;
        // The name from the sign-up must outlast every round, whatever the refresh was told.
        EXPECT_EQ(account().GetFullName(), "Eva Moore") << nonsense;
    }
}

TEST_F(AdultTest, HearsHowTheyBrush) {
    SignUpAdult();
    Brush(2);
    const auto user = Ask<UserInfoResponseJSON>([](auto answer) { backend().UpdateBrushingTimer({180}, answer); });
    EXPECT_EQ(user.Value()->profiles.at(0).target_duration, 180);
    // The new time has to reach the brushing timer as well, not just the profile.
    EXPECT_EQ(Chronos::GetPlayTime(), 180);
    const auto streak = Ask<BrushStreakInfo>([](auto answer) { backend().GetBrushStreakData(answer); });
    // Both brushings are on the same day, so they count as a streak of one.
    EXPECT_EQ(streak.Value()->days_current_streak, 1);
    const auto brushings = Ask<std::vector<BrushDataResponse>>([](auto answer) { backend().GetBrushData(1, answer); });
    // Two brushings are stored, but only one was asked for.
    ASSERT_EQ(brushings.Value()->size(), 1U);
    EXPECT_EQ(brushings.Value()->at(0).right, 15);
    const DateRange week{"2026-05-25", "2026-05-31"};
    const auto report =
        Ask<BrushReport>([&](auto answer) { backend().GetBrushDataReport({week, week, week, week}, answer); });
    ASSERT_TRUE(report.Value()) << report.Failure().Text;
    // The week starts on 25 May, so index 6 is 31 May, the day of Brush. Two brushings before noon
    // make 2 * 105 = 210 seconds, while the average further down stays at 105.
    EXPECT_EQ(report.Value()->durations.at(6).am, 210);
    EXPECT_EQ(report.Value()->frequencies.at(6).times_brushed, 2);
    const auto habits = Ask<BenchmarkResponse>([](auto answer) { backend().GetBenchmarkData(answer); });
    EXPECT_EQ(habits.Value()->user_average.duration, 105);
    EXPECT_EQ(Ask<PointsBalance>([](auto answer) { backend().GetRewardStatus(answer); }).Value()->points, 20);
    const auto advice = Ask<std::vector<BrushingAdvice>>([](auto answer) { backend().GetUserRecommendations(answer); });
    EXPECT_EQ(advice.Value()->at(0).code, "two_minutes") << "on their first day nobody knows how often they brush";
}

TEST_F(AdultTest, WhoseLoginHasRunOutLogsInAnew) {
    SignUpAdult();
    world.Backend.Adults.ForgetLogins();
    world.Hook.Reset();
    const char* message = "You have been signed out. Please log in again.";
    world.Visitor.WaitFor(message, 30s);
    // Deliver signs the user out only when the message is answered, so without this tap the login
    // page would not come.
    world.Visitor.Tap(message);
    world.Visitor.WaitFor("Forgotten your password?", 30s);
    EXPECT_FALSE(account().IsUserLoggedIn());
}

TEST_F(AdultTest, KeepsWhatGamesGiveThem) {
    SignUpAdult();
    // The name holds a space and an ampersand, characters with a meaning of their own in a URL,
    // and must still find the same data again.
    const auto look = [](auto answer) { backend().RetrieveGameData("Tooth & Co", answer); };
    EXPECT_FALSE(Ask<std::string>(look).Value());
    EXPECT_TRUE(Ask<bool>([](auto answer) { backend().SendGameData("Tooth & Co", R"({"level":3})", answer); }).Value());
    EXPECT_EQ(*Ask<std::string>(look).Value(), R"({"level":3})");
    Ask<std::string>([](auto answer) { backend().SendCurrencyData(R"({"coins":7})", answer); });
    EXPECT_EQ(*Ask<std::string>([](auto answer) { backend().RetrieveCurrencyData(answer); }).Value(), R"({"coins":7})");
}

TEST_F(AdultTest, ABrushingTimeThatWasChosenOfflineArrivesLater) {
    SignUpAdult();
    world.Runtime.Phone.SetOnline(false);
    SetTargetDuration(240);
    world.Wait(1s);
    world.Runtime.Phone.SetOnline(true);  // sends by itself
    world.Wait(5s);
    // This alone would hold without any sending. The question to the backend below shows that the
    // time has arrived there.
    EXPECT_EQ(Chronos::GetPlayTime(), 240);
    const auto user = Ask<UserInfoResponseJSON>([](auto answer) { backend().GetUserInfo(answer); });
    EXPECT_EQ(user.Value()->profiles.at(0).target_duration, 240);
}

TEST_F(AdultTest, AKnownPhoneOffersTheLogin) {
    SignUpAdult();
    world.Wait(1s);
    world.Line.Delay = 1900ms;  // longer than the splash
    world.Hook.LogoutAndReset();
    world.Wait(20s);
    EXPECT_TRUE(world.Visitor.Sees("Forgotten your password?"));
}

}  // namespace
}  // namespace App
