/*
 * Plays the account through against a simulated backend and network, in simulated time. The tests
 * act through account() and backend(), then look at what the phone shows, at what Ask brought
 * back, or straight into the family that world.Backend.Kids holds. world.Line makes the trouble:
 * it can be down, slow, lose chosen messages or give a fixed answer until that is reset. Changes
 * that aren't awaited with Ask need a world.Wait before their effect can be checked. Many tests
 * change the family directly, which stands for another phone of the same account.
 */
#include "app/account/BackendTest.h"
#include "app/account/TargetDuration.h"
#include "app/shell/Chronos.h"
#include "app/shell/Localization.h"

namespace App {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Field;

using AccountTest = BackendTest;

// The loop starts the app again twice, first with the backend and then without it. In the second
// round the name, the child and the brush can only come from what the phone has kept.
TEST_F(AccountTest, AFamilyComesBackAfterARestartAlsoWithoutTheBackend) {
    SignUp();
    AddChild("Tom");
    account().SetActiveProfile("Tom");
    account().AddMolarixDefaultName("MXK0001");
    account().UpdateAccountInfo();
    world.Wait(1s);

    for (const bool isDown : {false, true}) {
        world.Line.IsDown = isDown;
        world.Hook.Reset();
        world.Wait(30s);
        EXPECT_TRUE(account().IsUserLoggedIn());
        EXPECT_EQ(account().GetFullName(), "Ada Moore");
        // Japanese puts the family name first, so the full name has to be put together anew for
        // each language instead of being stored once.
        Localization::Instance()->SwitchLanguage(ELanguage::ja);
        EXPECT_EQ(account().GetFullName(), "Moore Ada");
        Localization::Instance()->SwitchLanguage(ELanguage::en);
        EXPECT_EQ(world.Cloud.GetUser(), account().GetUserId());
        EXPECT_EQ(account().GetActiveProfile(), "Tom");
        // The brush was added by its serial number only; "MX-1" is the name that
        // AddMolarixDefaultName gave it.
        EXPECT_THAT(account().GetAccountInfo().named_molarixes, ElementsAre(Field(&molarixData::name, "MX-1")));
        EXPECT_FALSE(account().IsWaitingForAccountInfo());
        EXPECT_FALSE(GlobalUIController::IsLoading());
    }
}

// A failed request must not cost a family its login unless the backend really rejects that login.
// The table holds answers that look similar but leave everybody signed in, each with the reason
// that the caller is told.
TEST_F(AccountTest, SignsOutOnlyWhoseLoginHasRunOut) {
    SignUp();
    const auto listChildren = [](auto answer) { backend().RetrieveProfiles(answer); };
    // A 401 with a web page as its body doesn't come from the backend's own logic, so the status
    // alone isn't enough to sign anybody out. A 200 whose body can't be read as profiles counts as
    // Unreachable, just like a 503.
    const std::pair<HttpResponse, Failure::Reason> harmless[] = {
        {{.Status = 404, .Body = R"({"detail":"Not found"})"}, Failure::Reason::Refused},
        {{.Status = 401, .Body = "<html>"}, Failure::Reason::Refused},
        {{.Status = 503}, Failure::Reason::Unreachable},
        {{.Status = 200, .Body = "<html>"}, Failure::Reason::Unreachable},
        {{.Status = 200, .Body = R"({"profiles":7})"}, Failure::Reason::Unreachable},
        {{.Status = 304}, Failure::Reason::Other}};
    for (const auto& [response, reason] : harmless) {
        world.Line.Answer = response;
        const auto reply = Ask<std::vector<ProfileInfo>>(listChildren);
        ASSERT_FALSE(reply.Value());
        EXPECT_EQ(reply.Failure().Why, reason) << response.Status << response.Body;
    }
    // Until this reset every request gets the fixed answer; afterwards the simulated backend
    // answers again, and the same login still works.
    world.Line.Answer.reset();
    EXPECT_TRUE(Ask<std::vector<ProfileInfo>>(listChildren).Value());

    world.Backend.Kids.ForgetLogins();
    // The callback is empty on purpose: the message has to appear even if nobody handles the
    // answer.
    backend().RetrieveProfiles({});
    const char* message = "You have been signed out. Please log in again.";
    world.Visitor.WaitFor(message);
    // The message comes first and the login ends only after the tap, so code that runs in between
    // still finds a user.
    EXPECT_TRUE(account().IsUserLoggedIn());
    world.Visitor.Tap(message);
    world.Wait(10s);
    EXPECT_FALSE(account().IsUserLoggedIn());
    EXPECT_EQ(account().GetToken(), "");
}

// A 401 is about the login that its request was sent with. It must not end a login that has begun
// since, nor bring up the message where nobody is signed in.
TEST_F(AccountTest, NobodyIsSignedOutByAnAnswerAboutAnotherLogin) {
    const auto listChildren = [](auto answer) { backend().RetrieveProfiles(answer); };
    const char* message = "You have been signed out. Please log in again.";
    EXPECT_EQ(Ask<std::vector<ProfileInfo>>(listChildren).Failure().Status, 401) << "nobody is signed in";
    EXPECT_FALSE(world.Visitor.Sees(message));

    SignUp();
    world.Backend.Kids.ForgetLogins();
    // The delay counts for requests sent while it is set. The first one takes 5 s and the login
    // after it only 50 ms, so the rejection of the old login arrives when the new one is already
    // in use.
    world.Line.Delay = 5s;
    backend().RetrieveProfiles({});
    world.Line.Delay = 50ms;
    account().SetUserAccountLoginData(*Ask<AccountInfo>([](auto answer) {
                                           backend().UserLoginAccount("ada@example.org", "secret7", answer);
                                       }).Value());
    // Ten seconds are longer than the delay of five, so the late answer has come in before the
    // check.
    world.Wait(10s);
    EXPECT_FALSE(world.Visitor.Sees(message)) << "the request was sent with the login from before";
    EXPECT_TRUE(Ask<std::vector<ProfileInfo>>(listChildren).Value());
}

// All these bodies arrive with status 200, so only their content can give them away. The last two
// are valid JSON objects that lack the account, and the last one also has an empty list, which
// must not wipe out the brush that the phone knows.
TEST_F(AccountTest, NonsenseTakesNothingFromAFamilyAndLetsNobodyIn) {
    SignUp();
    account().AddMolarixDefaultName("MXK0001");
    account().UpdateAccountInfo();
    world.Wait(1s);
    for (const char* nonsense : {"", "<html>", "7", "null", "[]", "{}", R"({"named_molarixes":[]})"}) {
        world.Line.Answer = {.Status = 200, .Body = nonsense};
        account().RefreshAccountInfo();
        world.Wait(1s);
        EXPECT_EQ(account().GetFullName(), "Ada Moore") << nonsense;
        EXPECT_EQ(account().GetAccountInfo().named_molarixes.size(), 1U) << nonsense;
        EXPECT_FALSE(GlobalUIController::IsLoading()) << nonsense;
        // The same bodies must not pass for a successful login either: an empty object would
        // otherwise become an account with default values.
        const auto login = [](auto answer) { backend().UserLoginAccount("ada@example.org", "secret7", answer); };
        EXPECT_FALSE(Ask<AccountInfo>(login).Value()) << nonsense;
    }
}

// Two children are sent one after the other, and the second answer must hold both records. The
// first name has a space, an ampersand, a slash and a question mark, which would break a web
// address or a query if they weren't escaped.
TEST_F(AccountTest, ARecordOfAChildIsMergedWithThoseOfItsSiblings) {
    using Scores = std::vector<MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp>;
    SignUp();
    AddChild("Tom & Jo/?");
    AddChild("Mia");
    MXAPI_GameDataModel::MolarixApp tom;
    tom.displayName = "Tom & Jo/?";
    tom.highScores = {7, 9};
    MXAPI_GameDataModel::MolarixApp mia;
    mia.displayName = "Mia";
    mia.BH_CoinsCollected = 12;
    Ask<Scores>([&](auto answer) { backend().PostSingleGameData(tom, answer); });
    const auto reply = Ask<Scores>([&](auto answer) { backend().PostSingleGameData(mia, answer); });
    ASSERT_TRUE(reply.Value() && reply.Value()->size() == 2);
    // std::tie makes references into the reply, so the names are valid only as long as reply
    // lives. The size was asserted before, as at() would throw on a shorter list.
    const auto& [first, second] = std::tie(reply.Value()->at(0), reply.Value()->at(1));
    EXPECT_EQ(first.display_name, "Tom & Jo/?");
    EXPECT_THAT(first.scores_data.highScores, ElementsAre(7, 9));
    EXPECT_EQ(second.scores_data.BH_CoinsCollected, 12);
    // Neither Name nor _id was set in the record above, which has only displayName and the coins;
    // both must be filled in by the time it comes back.
    EXPECT_EQ(second.scores_data.Name, "Mia");
    EXPECT_EQ(second.age, 6);
    EXPECT_NE(second.scores_data._id, "");

    // Each game has records of its own, and one child's can be had alone.
    using SkyScores = std::vector<MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraSky>;
    const auto sky = Ask<SkyScores>(
        [&](auto answer) { backend().RetrieveGameData<MXAPI_GameDataModel::GlimmoraSky>(answer, "Mia"); });
    ASSERT_TRUE(sky.Value() && sky.Value()->size() == 1);
    // Nothing was ever sent for Mia in this game, yet there is one entry for her, with an empty
    // list, and not an empty reply.
    EXPECT_THAT(sky.Value()->at(0).scores_data.brushArray, testing::IsEmpty());
}

// Follows the tokens of one child: 9 are earned, 5 for the hat and 3 for the apple are spent, and
// 1 must be left at the end. The steps build on each other, so their order matters.
TEST_F(AccountTest, AChildBuysThingsForItsPet) {
    SignUp();
    AddChild("Mia & Jo");
    account().SetActiveProfile("Mia & Jo");
    EXPECT_EQ(*Ask<int>([](auto answer) { backend().SendNuboTokens(9, answer); }).Value(), 9);
    const std::vector<ItemStruct> bought{{"hat", "Skin", 5, "Head"}, {"apple", "Food", 3, "Kitchen"}};
    const auto buy = [&](auto answer) { backend().PostDerizoduveItemTransaction(bought, answer); };
    EXPECT_EQ(Ask<DerizoduveDetails>(buy).Value()->items.size(), 2U);
    // The same two things cost 8 again, which 1 token can't pay. The purchase fails as a whole.
    EXPECT_FALSE(Ask<DerizoduveDetails>(buy).Value()) << "one token is left";
    const std::vector<ItemStruct> hat{bought[0]};
    const auto again = [&](auto answer) { backend().PostDerizoduveItemTransaction(hat, answer); };
    const auto owned = Ask<DerizoduveDetails>(again);
    // The hat costs 5 and only 1 token is left, but it is owned already. Buying it again succeeds,
    // adds no third item and costs nothing, as the balance at the end shows.
    ASSERT_TRUE(owned.Value()) << "another phone has got it already";
    EXPECT_EQ(owned.Value()->items.size(), 2U);
    // 2148 times 1,000,000 is 2,148,000,000, just above 2,147,483,647, the largest 32-bit int. A
    // sum that wrapped round would be negative and look affordable.
    const std::vector<ItemStruct> everything(2148, {"castle", "Skin", 1'000'000, "Garden"});
    EXPECT_FALSE(Ask<DerizoduveDetails>([&](auto answer) {
                     backend().PostDerizoduveItemTransaction(everything, answer);
                 }).Value())
        << "more than a number holds";
    EXPECT_TRUE(account().IsUserLoggedIn());

    const auto wear = [](auto answer) { backend().SendNewDerizoduveDisplayData({"hat", "Skin", "Head"}, answer); };
    EXPECT_TRUE(Ask<DerizoduveDetails>(wear).Value()->items.at(0).is_active);
    const auto eat = [](auto answer) { backend().SendDerizoduveFoodData("apple", answer); };
    // Food is used up by eating, so only the hat remains of the two items.
    EXPECT_EQ(Ask<DerizoduveDetails>(eat).Value()->items.size(), 1U);
    const auto grow = [](auto answer) { backend().PostDerizoduveEvolutionState({1, false}, answer); };
    EXPECT_NE(Ask<DerizoduveDetails>(grow).Value()->evolution_dates.phase_1, "");

    // Puts a brushing straight into the backend, as no request of this test would create one. It
    // has to carry the child's exact name to be counted for it.
    world.Backend.Kids.Take({.id = "1", .user = account().GetUserId(), .profile = "Mia & Jo", .up = 120});
    const auto dates =
        Ask<std::vector<DerizoduveBrushDates>>([](auto answer) { backend().GetDerizoduveBrushingDatesData(answer); });
    ASSERT_TRUE(dates.Value() && dates.Value()->size() == 1);
    EXPECT_EQ(dates.Value()->at(0).amount_brushes, 1);
    const auto pet =
        Ask<DerizoduveProfileData>([](auto answer) { backend().RetrieveDerizoduveData("Mia & Jo", answer); });
    // 9 - 5 - 3 = 1: neither the refused purchases nor the second hat have changed the balance.
    EXPECT_EQ(pet.Value()->nubo_token_balance, 1);
    EXPECT_EQ(pet.Value()->derizoduve.evolution_phase, 1);
}

// The child is identified by its id, and the name alone must not decide. In each case the backend
// holds other children than this phone expects, and the request is the same: delete "Mia" with the
// id "1".
TEST_F(AccountTest, DeletesAChildWhateverAnotherPhoneHasDoneWithItsName) {
    SignUp();
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    const Sim::Child mia{.id = "1", .name = "Mia"};
    const Sim::Child another{.id = "2", .name = "Mia"};
    const Sim::Child renamed{.id = "1", .name = "Maria"};
    // In turn: Mia is there and goes; another child with the same name stays; the child was
    // renamed Maria and goes all the same, while the other Mia stays; nobody is left, which counts
    // as success too.
    const std::pair<std::vector<Sim::Child>, std::vector<std::string>> cases[] = {
        {{mia}, {}}, {{another}, {"Mia"}}, {{another, renamed}, {"Mia"}}, {{}, {}}};
    for (const auto& [children, left] : cases) {
        family.children = children;
        const auto reply =
            Ask<std::vector<ProfileInfo>>([](auto answer) { backend().DeleteProfile("Mia", "1", answer); });
        ASSERT_TRUE(reply.Value());
        std::vector<std::string> names;
        for (const ProfileInfo& child : *reply.Value()) names.push_back(child.name);
        EXPECT_EQ(names, left);
    }
    // The id is empty, as if this phone had never learnt it. The last case has left the family
    // without children, so there is nothing to delete and the request still succeeds.
    const auto unknown = [](auto answer) { backend().DeleteProfile("Mia", "", answer); };
    EXPECT_TRUE(Ask<std::vector<ProfileInfo>>(unknown).Value()) << "it has gone before";
}

// If the answer is lost, the phone can't tell whether the password was changed. Asking again with
// the same two passwords must then end in Done, although the old one is no longer right.
TEST_F(AccountTest, ANewPasswordCountsThoughItsAnswerIsLost) {
    using Change = MolarixAPIHandler::AccountChange;
    SignUp();
    const std::string path = "subscription_management/password";
    const auto change = [&](const char* from, const char* to) {
        return Ask<Change>([=](auto answer) { backend().UpdatePassword(from, to, answer); });
    };
    // Here the request itself is lost: the backend never hears of it and "secret7" stays valid,
    // which the next step relies on.
    world.Line.Losses = {{Sim::Loss::Request, path}};
    EXPECT_FALSE(change("secret7", "secret8").Value());
    // Now the backend makes the change and only its answer is lost. The caller must hear Done all
    // the same.
    world.Line.Losses = {{Sim::Loss::Answer, path}};
    EXPECT_EQ(*change("secret7", "secret8").Value(), Change::Done);
    EXPECT_EQ(*change("secret7", "secret8").Value(), Change::Done) << "it was changed before";
    // The password is "secret8" by now. Neither the old nor the new password given here matches
    // it, so this is a real mistake and not a repetition.
    EXPECT_EQ(*change("secret7", "secret9").Value(), Change::WrongPassword);
}

// Names of children go along with some requests, so a log of whole addresses would contain them.
// Both a question and a deletion are sent with a name here to cover that.
TEST_F(AccountTest, TheLogNamesNobody) {
    SignUp();
    AddChild("Mia");
    Ask<DerizoduveProfileData>([](auto answer) { backend().RetrieveDerizoduveData("Mia", answer); });
    Ask<std::vector<ProfileInfo>>([](auto answer) { backend().DeleteProfile("Mia", "", answer); });
    const std::string& log = world.RecordedLog.GetText();
    // Makes sure first that requests are logged at all; with an empty log the checks below would
    // pass without proving anything.
    EXPECT_THAT(log, testing::HasSubstr("/kids/api/v2/account/profiles: 200"));
    for (const std::string& secret : {std::string("Mia"), std::string("ada@"), account().GetToken()}) {
        EXPECT_THAT(log, testing::Not(testing::HasSubstr(secret)));
    }
}

// The time set on the phone is sent to the backend and must come back along with the scores.
TEST_F(AccountTest, TheFamilysBrushingTimeComesWithTheScores) {
    SignUp();
    AddChild("Mia");
    Chronos::Relativify(180);
    Ask<bool>([](auto answer) { backend().UpdateTargetDuration(answer); });
    // Puts another time on the phone, so that the 180 checked below can only come from the
    // backend.
    Chronos::Relativify(120);
    Ask<std::vector<MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp>>(
        [](auto answer) { backend().RetrieveGameData<MXAPI_GameDataModel::MolarixApp>(answer); });
    EXPECT_EQ(Chronos::GetPlayTime(), 180);
}

// A report that was received once is kept and given out when later answers are no reports. It is
// then marked with is_fallback_data, so that the caller can tell it from a fresh one.
TEST_F(AccountTest, ReportsOutliveAnswersThatAreNone) {
    SignUp();
    const auto ask = [](auto answer) { backend().RetrieveSummary(0, answer); };
    const char* report = R"({"profiles":[{"name":"Tom"}],"start_date":"2026-06-01 12:30:00","end_date":"2026-06-07"})";
    world.Line.Answer = {.Status = 200, .Body = report};
    // The time of day is dropped: 12:30 on the first of June becomes the start of that day in
    // local time.
    EXPECT_EQ(Ask<WeekSummary>(ask).Value()->start_date, std::chrono::local_days(2026y / 6 / 1));
    for (const char* nonsense : {"{}", "<html>", R"({"detail":"closed"})"}) {
        world.Line.Answer = {.Status = 200, .Body = nonsense};
        const auto reply = Ask<WeekSummary>(ask);
        ASSERT_TRUE(reply.Value()) << nonsense;
        EXPECT_TRUE(reply.Value()->is_fallback_data);
        // One profile is Tom's from the first report; an empty report made from "{}" would have
        // none.
        EXPECT_EQ(reply.Value()->profiles.size(), 1U);
    }
}

// Of the five entries three remain. The serial number may be in small letters, while an empty one
// and "XY2" are dropped. Six digits get FF for full opacity, "0f08" is doubled to 00FF0088, and
// "green" can't be read.
TEST(NamedMolarixes, AreBrushesWithAColour) {
    AccountInfo account{.named_molarixes = {{"mxk1", "A", "00FF00"},
                                            {"", "B", "00FF00"},
                                            {"XY2", "C", ""},
                                            {"MXK3", "D", "0f08"},
                                            {"MXK4", "E", "green"}}};
    TidyNamedMolarixes(account);
    // MXK4 is the third brush that is kept but the fifth in the list, so it gets the colour of
    // position 4 and not that of position 2.
    const std::string fifth = FirstColourOfMolarix(4);  // by its place among all
    EXPECT_THAT(account.named_molarixes,
                ElementsAre(Field(&molarixData::colour, "00FF00FF"), Field(&molarixData::colour, "00FF0088"),
                            Field(&molarixData::colour, fifth)));
}

TEST_F(AccountTest, ChangesTheAccountOnlyForWhoKnowsThePassword) {
    using Change = MolarixAPIHandler::AccountChange;
    // Ben is signed up first only so that his address is taken. The second SignUp makes Ada the
    // one who is signed in for the rest of the test.
    SignUp("ben@example.org");
    SignUp();
    const auto changePassword = [](std::string old, std::string next) {
        return [=](auto answer) { backend().UpdatePassword(old, next, answer); };
    };
    EXPECT_EQ(*Ask<Change>(changePassword("wrong", "secret8")).Value(), Change::WrongPassword);
    EXPECT_EQ(*Ask<Change>(changePassword("secret7", "secret8")).Value(), Change::Done);
    // The first password was right a moment ago and is refused now, which shows that the change
    // really took place.
    EXPECT_EQ(*Ask<Change>(changePassword("secret7", "secret9")).Value(), Change::WrongPassword);
    const auto changeEmail = [](std::string email) {
        return [=](auto answer) {
            // Uses "secret8", which the steps above have set; with any other password the result
            // would be WrongPassword before the address matters.
            backend().UpdateSubscriptionManagementUserInfo({"Ada", "Moore", email}, "secret8", answer);
        };
    };
    EXPECT_EQ(*Ask<Change>(changeEmail("ben@example.org")).Value(), Change::EmailInUse);
    EXPECT_EQ(*Ask<Change>(changeEmail("ada@example.com")).Value(), Change::Done);
    world.Line.IsDown = true;
    EXPECT_FALSE(Ask<Change>(changeEmail("ada@example.net")).Value()) << "no answer doesn't mean a wrong password";
}

// A name given while offline has to wait on the phone and be sent later, and RefreshAccountInfo is
// what brings it to the backend here. MXK0009 was named before anybody signed in, so it must not
// turn up in the new family.
TEST_F(AccountTest, KeepsNamesOfBrushesUntilTheBackendHasThem) {
    account().AddMolarixDefaultName("MXK0009");  // before anybody knows which names there are
    account().UpdateAccountInfo();
    SignUp();
    account().AddMolarixDefaultName("MXK0001");
    world.Line.IsDown = true;
    account().UpdateAccountInfo();
    world.Wait(1s);
    world.Line.IsDown = false;
    account().RefreshAccountInfo();
    world.Wait(1s);
    // Asks the backend itself, because the phone's own list would hold the name even if it had
    // never been sent.
    const auto reply = Ask<AccountInfo>([](auto answer) { backend().RetrieveAccountInfo(answer); });
    EXPECT_THAT(reply.Value()->named_molarixes, ElementsAre(Field(&molarixData::molarix_id, "MXK0001")));
}

// A phone that is closed and opened again.
TEST(NamedOffline, ABrushKeepsItsNameWhenTheAppIsClosedBeforeItIsOnline) {
    // Lives longer than both phones, so what the first one has written to it is still there for
    // the second.
    const Engine::TemporaryFolder folder;
    // This test needs two app runs in one body, which a fixture can't give, so the fixture is made
    // into an object of its own. TestBody is pure virtual in GoogleTest and has to be defined for
    // that.
    struct Phone : BackendTest {
        explicit Phone(const Engine::TemporaryFolder& folder)
            : BackendTest({.Rooms = {AddAccount}, .Folder = folder.Path()}) {}
        void TestBody() override {}
        void FirstDay() {
            SignUp();
            // Gives the brush its old name in the backend, and the refresh brings it to the phone.
            // RenameMolarix then has an entry to change.
            world.Backend.Kids.FindFamily("ada@example.org")->named_molarixes = {{"MXK0001", "Shark", "00FF00FF"}};
            account().RefreshAccountInfo();
            world.Wait(1s);
            world.Line.IsDown = true;
            account().RenameMolarix("MXK0001", "Whale", {});
            // The app is closed just after the renaming, so the new name has to be stored at once
            // and not with some later save.
            world.Wait(1ms);
        }
        void NextDay() {
            // Checked before any time passes: the name must come from the phone's own storage and
            // not be replaced by the older one of the backend.
            EXPECT_EQ(account().FindMolarix("MXK0001")->name, "Whale");
            world.Wait(10s);
            EXPECT_EQ(world.Backend.Kids.FindFamily("ada@example.org")->named_molarixes.front().name, "Whale");
        }
    };
    // Each phone is a temporary that is destroyed at the semicolon. The first app is therefore
    // closed completely before the second one opens the same folder.
    Phone(folder).FirstDay();
    Phone(folder).NextDay();
}

// A time chosen on this phone wins over the backend's until it has been delivered. After that the
// backend's value counts again, whichever phone it comes from.
TEST_F(AccountTest, ABrushingTimeThatWasChosenOfflineArrivesLater) {
    SignUp();
    AddChild("Mia");
    world.Line.IsDown = true;
    SetTargetDuration(240);
    // Lets a whole minute go by offline, so the new time can't have arrived when the scores are
    // asked for.
    world.Wait(1min);
    world.Line.IsDown = false;
    Ask<std::vector<MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp>>(
        [](auto answer) { backend().RetrieveGameData<MXAPI_GameDataModel::MolarixApp>(answer); });
    EXPECT_EQ(Chronos::GetPlayTime(), 240) << "the backend has another one";

    // The refresh delivers the 240 that was waiting. Only then may the phone take over other
    // values from the backend.
    account().RefreshAccountInfo();
    world.Wait(1s);
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    EXPECT_EQ(family.target_duration, 240);
    family.target_duration = 180;  // from now on, other phones count again
    Ask<std::vector<MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp>>(
        [](auto answer) { backend().RetrieveGameData<MXAPI_GameDataModel::MolarixApp>(answer); });
    EXPECT_EQ(Chronos::GetPlayTime(), 180);
}

// WelcomeMolarix gives a default name only to a brush that the family doesn't know yet. What
// another phone has chosen must survive, even if this one made up a name for the same brush while
// it was offline.
TEST_F(AccountTest, ABrushKeepsTheNameThatAnotherPhoneHasGivenIt) {
    SignUp();
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    // A reference to the backend's own list: assigning to it is what another phone would do, and
    // names() reads its present state at each call.
    std::vector<Sim::NamedBrush>& online = family.named_molarixes;
    const auto names = [&online] {
        std::vector<std::string> all;
        for (const Sim::NamedBrush& brush : online) all.push_back(brush.name);
        return all;
    };
    online = {{"MXK0001", "Shark", "00FF00FF"}};
    account().WelcomeMolarix("MXK0001");
    account().WelcomeMolarix("MXK0002");
    world.Wait(1s);
    // MXK0001 was known and stays "Shark"; MXK0002 was new and got the default name.
    EXPECT_THAT(names(), ElementsAre("Shark", "MX-2"));

    world.Line.IsDown = true;
    account().WelcomeMolarix("MXK0003");
    world.Wait(1min);
    world.Line.IsDown = false;
    // While this phone was offline, the first brush was renamed and the third got the name "Frog".
    // This phone has a default name waiting for the third, which has to give way.
    online = {{"MXK0001", "Whale", "00FF00FF"}, {"MXK0002", "MX-2", "00FF00FF"}, {"MXK0003", "Frog", "00FF00FF"}};
    family.target_duration = 180;
    account().RefreshAccountInfo();
    world.Wait(1s);
    EXPECT_THAT(names(), ElementsAre("Whale", "MX-2", "Frog"));
    // Sending names also sends a brushing time, so a phone with an outdated time could undo the
    // 180 that was set elsewhere.
    EXPECT_EQ(family.target_duration, 180) << "the names come with the brushing time";
}

// In each round the backend first gets a brush and a brushing time that this phone hasn't heard
// of, and then the phone makes a change of its own. Both must survive, so the phone may not simply
// send its old copy over what is there.
TEST_F(AccountTest, TwoPhonesLoseNothingOfEachOther) {
    SignUp();
    Sim::Family& family = *world.Backend.Kids.FindFamily("ada@example.org");
    const auto addBrush = [](const char* id) {
        account().AddMolarixDefaultName(id);
        account().UpdateAccountInfo();
    };
    // The order counts: the second change renames the brush that the first one has added, and
    // every round starts from the family that the earlier ones have left.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"results with a new brush", [&] { addBrush("MXK0001"); }},
        {"a brush is renamed", [] { account().RenameMolarix("MXK0001", "Frog", {}); }},
        {"another language", [] { backend().UpdateAccountInfo({}); }},
        {"the first question gets lost",
         [&] {
             // Only Get requests are lost, so sending would still work. A phone that went on
             // without the answer would overwrite what the other one has added.
             world.Line.Losses = {{Sim::Loss::Request, "account/info", HttpRequest::Kind::Get}};
             account().WelcomeMolarix("MXK0002");
         }},
        {"all questions get lost", [&] {
             const Sim::Loss loss{Sim::Loss::Request, "account/info", HttpRequest::Kind::Get};
             // Two losses instead of one leave the phone without an answer, so nothing may be
             // overwritten; the refresh after the wait gives the new brush its second chance.
             world.Line.Losses = {loss, loss};
             account().WelcomeMolarix("MXK0003");
             world.Wait(1s);
             account().RefreshAccountInfo();
         }}};
    int number = 0;
    for (const auto& [what, change] : changes) {
        const std::string name = "Whale " + std::to_string(++number);
        // The first round adds MXA0001 as "Whale 1" with 121 seconds, the fifth MXA0005 as "Whale
        // 5" with 125. Different values in each round show up any older copy that is sent back.
        family.named_molarixes.push_back({"MXA000" + std::to_string(number), name, "00FF00FF"});
        family.target_duration = 120 + number;
        change();
        world.Wait(1s);
        EXPECT_THAT(family.named_molarixes, Contains(Field(&Sim::NamedBrush::name, name))) << what;
        EXPECT_EQ(family.target_duration, 120 + number) << what;
    }
    EXPECT_THAT(family.named_molarixes, Contains(Field(&Sim::NamedBrush::name, "Frog")));
    // Checked after all rounds, since a brush whose sending was put off must have arrived in the
    // end and not been dropped.
    for (const char* id : {"MXK0001", "MXK0002", "MXK0003"}) {
        EXPECT_THAT(family.named_molarixes, Contains(Field(&Sim::NamedBrush::molarix_id, id))) << "it waits its turn";
    }
}

}  // namespace
}  // namespace App
