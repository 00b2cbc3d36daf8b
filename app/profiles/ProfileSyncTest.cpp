/*
 * Checks that games, coins and scores add up through lost answers, simultaneous sends, restarts
 * and changes to the list of children. A test changes the child on the phone through Child() and
 * the stored record through PlayElsewhere() or Family(), starts ProfileSync with Sync() or Send(),
 * lets the world run and compares both sides. The fixture leaves Mia with 1 game, 10 coins and a
 * score of 700 on each side, and the expected figures build on these. world.Line delays, loses or
 * replaces answers, and world.Hook.Reset() serves as a restart of the app.
 */
#include "app/profiles/ProfileSync.h"

#include "app/account/BackendTest.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileRecord.h"
#include "app/profiles/Profiles.h"
#include "engine/net/Json.h"

// A family that plays on two phones: this one, and one of which only the backend's records tell.

namespace App {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

class ProfileSyncTest : public BackendTest {
protected:
    using Record = MXAPI_GameDataModel::MolarixApp;

    ProfileSyncTest()
        : BackendTest({.Rooms = {AddAccount, AddProfiles, [](AppScenes& app) {
                                     // The rooms are empty, but which one is open matters: a sync
                                     // replaces a child in the main menu and leaves it alone
                                     // during a game.
                                     for (const AppState state : {AppState::MainMenu, AppState::Game1}) {
                                         app.Add(state, [](GameObject&) {});
                                     }
                                 }}}) {
        SignUp();
        AddChild("Mia");
        world.Open(AppState::MainMenu);
        // Child() needs Mia in a slot before her figures can be set. The second sync then brings
        // them to the backend, so that both sides agree when a test begins.
        Sync();
        Child("Mia").GamesPlayed = 1;
        Child("Mia").BH_CoinsCollected = 10;
        Child("Mia").highScores[0] = 700;
        Sync();
    }

    // SyncAll() returns before the answers are there. Tests with longer delays or repeated
    // attempts add waits of their own.
    void Sync() {
        ProfileSync::Instance()->SyncAll();
        world.Wait(5s);
    }
    // The name must be on the phone, as the result is dereferenced unchecked. Tests look the child
    // up anew each time, because a sync can move it to another slot.
    static BrusherProfile& Child(const std::string& name) { return *GameData::Instance()->GetProfileFromName(name); }
    static std::vector<std::string> OnPhone() {
        std::vector<std::string> names;
        for (const BrusherProfile& child : GameData::Instance()->Profiles) {
            if (child.Alive) names.push_back(child.displayName);
        }
        return names;
    }

    Sim::Family& Family() { return *world.Backend.Kids.FindFamily("ada@example.org"); }
    // Fails for a child without a readable record, so a test that expects none looks at the scores
    // themselves.
    Record Online(const std::string& name = "Mia") {
        return FromJson<Record>(Family().Find(name)->scores["MiniGames"]).value();
    }
    // Reads and writes in one go, like a phone that has just seen the latest record. Negative
    // coins are spent ones, and a score of 0 leaves the best one as it is.
    void PlayElsewhere(int games, int coins, int score) {
        Record record = Online();
        record.GamesPlayed += games;
        record.BH_CoinsCollected += coins;
        record.highScores[0] = std::max(record.highScores[0], score);
        Family().Find("Mia")->scores["MiniGames"] = ToJson(record);
    }
};

TEST_F(ProfileSyncTest, WhatAChildReachesOnTwoPhonesAddsUp) {
    PlayElsewhere(3, 20, 900);
    Sync();
    EXPECT_EQ(Online().GamesPlayed, 4) << "this phone was only opened";
    EXPECT_EQ(Child("Mia").BH_CoinsCollected, 30);

    // Both sides agree on 4 games and 30 coins here. The other phone adds 1 game and 5 coins, this
    // one adds 2 games and spends 12 coins: 4 + 1 + 2 = 7 and 30 + 5 - 12 = 23. Of the scores the
    // higher one stays, 1000.
    PlayElsewhere(1, 5, 0);
    Child("Mia").GamesPlayed += 2;
    Child("Mia").BH_CoinsCollected -= 12;
    Child("Mia").highScores[0] = 1000;
    world.Runtime.Phone.SetOnline(false);
    ProfileSync::Instance()->Send();
    world.Wait(5s);
    EXPECT_EQ(Online().GamesPlayed, 5);
    // The phone reports that it is online while calls still fail, so the first attempt after
    // coming back isn't enough.
    world.Line.IsDown = true;
    world.Runtime.Phone.SetOnline(true);
    world.Wait(5s);
    EXPECT_EQ(Online().GamesPlayed, 5);
    world.Line.IsDown = false;
    world.Wait(1min);  // sends by itself
    for (const Record& record : {Online(), BuildGameData(Child("Mia"))}) {
        EXPECT_EQ(record.GamesPlayed, 7);
        EXPECT_EQ(record.BH_CoinsCollected, 23);
        EXPECT_EQ(record.highScores[0], 1000);
    }
}

TEST_F(ProfileSyncTest, AnAnswerThatIsLostCountsNothingTwice) {
    world.Line.Losses = {{Sim::Loss::Answer, "data/scores"}};
    Child("Mia").GamesPlayed += 2;
    ProfileSync::Instance()->Send();
    // Stops as soon as the answer is lost: the backend holds 3 games already, but the phone has
    // not heard of it.
    world.Runtime.Loop.RunUntil([this] { return world.Line.Losses.empty(); }, 1min);
    EXPECT_EQ(Online().GamesPlayed, 3);
    // Measured from the last answer, the phone has 3 games more than the 1 it knew. Adding them
    // all to the 3 online would give 6; only the game played since may be added, also after a
    // restart.
    Child("Mia").GamesPlayed += 1;
    GameData::Instance()->SAVE();
    world.Hook.Reset();
    world.Wait(10s);
    EXPECT_EQ(Online().GamesPlayed, 4);
    EXPECT_EQ(Child("Mia").GamesPlayed, 4);
}

TEST_F(ProfileSyncTest, AGameCountsOnceThoughTheOtherPhoneIsFaster) {
    int games = 1;
    // A lost request leaves the backend without the game, a lost answer leaves it with the game.
    // The phone sees the same silence in both cases and must find out from the records.
    for (const auto lost : {Sim::Loss::Request, Sim::Loss::Answer}) {
        world.Line.Delay = 2s;
        world.Line.Losses = {{lost, "data/scores"}};
        ++Child("Mia").GamesPlayed;
        Child("Mia").TotalUpTime += 30;
        Child("Mia").BH_CoinsCollected += 5;
        ProfileSync::Instance()->Send();
        world.Runtime.Loop.RunUntil([this] { return world.Line.Losses.empty(); }, 1min);
        // The other phone writes before this one asks again, so the record matches neither what
        // was known nor what was sent.
        PlayElsewhere(1, -3, 0);
        world.Wait(20s);  // asks by itself
        // Each round adds a game on both phones, and 5 - 3 = 2 coins. So coins stay 9 above games:
        // 12 with 3 games, then 14 with 5.
        games += 2;
        EXPECT_EQ(Online().GamesPlayed, games) << lost;
        EXPECT_EQ(Child("Mia").GamesPlayed, games) << lost;
        EXPECT_EQ(Child("Mia").BH_CoinsCollected, 9 + games) << lost;
    }
}

TEST_F(ProfileSyncTest, PhonesThatSendAtOnceWriteOverNoGame) {
    int games = 1;
    for (const bool isClosed : {false, true}) {
        // This copy is taken before the phone sends and is written back after, so it wipes out the
        // game that has just arrived.
        Record read = Online();
        ++Child("Mia").GamesPlayed;
        Child("Mia").TotalUpTime += 30;
        Child("Mia").BH_CoinsCollected += 5;
        ProfileSync::Instance()->Send();
        world.Wait(2s);
        ASSERT_EQ(Online().GamesPlayed, ++games);
        // Both phones count from the same number, so the record shows 2 games either way. The game
        // count alone doesn't tell that a game is missing; the up time, down time and coins
        // differ.
        ++read.GamesPlayed;
        read.TotalDownTime += 20;
        read.BH_CoinsCollected -= 3;
        Family().Find("Mia")->scores["MiniGames"] = ToJson(read);
        // The second round restarts the app in between, so what has arrived lately must outlast it
        // for the loss to be noticed.
        if (isClosed) world.Hook.Reset();
        world.Wait(1min);
        ++games;
        EXPECT_EQ(Online().GamesPlayed, games) << isClosed;
        EXPECT_EQ(Child("Mia").GamesPlayed, games) << isClosed;
        EXPECT_EQ(Online().BH_CoinsCollected, 9 + games) << isClosed;
    }
}

TEST_F(ProfileSyncTest, ABackendThatChangesFiguresCountsAGameOnce) {
    world.Backend.Kids.ChangeScores = [](std::string& stored) {
        Record record = FromJson<Record>(stored).value_or(Record());
        // The phone sends 30 and reads back 20. Such a record never equals what was sent, yet the
        // game must not be taken for a missing one and added again.
        record.TotalUpTime = std::min(record.TotalUpTime, 20.0f);
        stored = ToJson(record);
    };
    ++Child("Mia").GamesPlayed;
    Child("Mia").TotalUpTime += 30;
    ProfileSync::Instance()->Send();
    world.Wait(2min);
    EXPECT_EQ(Online().GamesPlayed, 2);
    EXPECT_EQ(Child("Mia").GamesPlayed, 2);
}

TEST_F(ProfileSyncTest, NobodyAsksForEverForAGameWhoseChildHasGone) {
    int questions = 0;
    world.Backend.Answered.Add(&world.Runtime.Scene, [&questions](const Sim::Call& call, const auto&) {
        questions += call.Path.ends_with("data/scores");
    });
    ++Child("Mia").GamesPlayed;
    ProfileSync::Instance()->Send();
    // The game has arrived by now, but the phone may still be watching whether another phone
    // writes over it when the child disappears.
    world.Wait(2s);
    Family().children.clear();
    world.Wait(2min);
    // The first two minutes may still bring some questions; the count starts again so that only a
    // sync that never ends fails.
    questions = 0;
    world.Wait(2min);
    EXPECT_EQ(questions, 0);
}

TEST_F(ProfileSyncTest, AGameThatNobodyTookArrivesWhenTheAppIsStartedAgain) {
    world.Line.IsDown = true;
    ++Child("Mia").GamesPlayed;
    GameData::Instance()->SAVE();
    ProfileSync::Instance()->Send();
    world.Wait(5s);
    world.Hook.Reset();
    // The line is still down after the restart, so the game has to wait through a failed attempt
    // too.
    world.Wait(5s);
    EXPECT_EQ(Online().GamesPlayed, 1);
    world.Line.IsDown = false;
    world.Wait(2min);
    EXPECT_EQ(Online().GamesPlayed, 2);
}

TEST_F(ProfileSyncTest, ASaveThatHasLostGamesIsNotSent) {
    // Coins may fall, as spending does that, but the number of games can't. A fall from 1 to 0
    // means lost data, so the backend's figures win and the missing 10 coins are not sent as
    // spent.
    Child("Mia").GamesPlayed = 0;
    Child("Mia").BH_CoinsCollected = 0;
    Sync();
    EXPECT_EQ(Online().BH_CoinsCollected, 10);
    EXPECT_EQ(Child("Mia").GamesPlayed, 1);
}

TEST_F(ProfileSyncTest, AStrangeAnswerTakesNothingFromTheFamily) {
    // These arrive with status 200, so only their content can give them away. Some aren't JSON,
    // some have the wrong shape, and some name a child without usable data.
    for (const char* answer : {"[]", "[{}]", R"([{"display_name":"Mia"}])", R"([{"display_name":"","scores_data":{}}])",
                               R"({"profiles":7})", "{}", "null", "<html>"}) {
        world.Line.Answer = {.Status = 200, .Body = answer};
        Sync();
        world.Line.Answer.reset();
        EXPECT_THAT(OnPhone(), ElementsAre("Mia")) << answer;
        EXPECT_EQ(Child("Mia").BH_CoinsCollected, 10) << answer;
        // A proper sync follows, to show that the strange answer has left no wrong figures behind
        // that would be sent now.
        Sync();
        EXPECT_EQ(Online().BH_CoinsCollected, 10) << answer;
    }
}

TEST_F(ProfileSyncTest, ChildrenComeAndGoWithTheirAccount) {
    AddChild("Tom");
    Sync();
    EXPECT_THAT(OnPhone(), UnorderedElementsAre("Mia", "Tom"));
    // Only the name changes and the id stays, so this is the same child and keeps its 10 coins.
    Family().Find("Mia")->name = "Maria";
    std::erase_if(Family().children, [](const Sim::Child& child) { return child.name == "Tom"; });
    Sync();
    EXPECT_THAT(OnPhone(), ElementsAre("Maria"));
    EXPECT_EQ(Child("Maria").BH_CoinsCollected, 10);
}

TEST_F(ProfileSyncTest, ANewChildInheritsNothingWithItsName) {
    const std::string old = Child("Mia").profileID;
    // Same name, other id: the old Mia is gone, and the 5 games played below belong to nobody on
    // the backend.
    Family().children = {{.id = "another", .name = "Mia"}};
    world.Open(AppState::Game1);
    Child("Mia").GamesPlayed += 5;
    Sync();
    EXPECT_THAT(OnPhone(), ElementsAre("Mia"));
    EXPECT_EQ(Child("Mia").profileID, old) << "nobody vanishes while playing";
    EXPECT_THAT(Family().Find("Mia")->scores, testing::IsEmpty());
    EXPECT_THAT(world.Hook.FindUnsent(), testing::IsEmpty()) << "nobody waits for it";

    world.Open(AppState::MainMenu);
    ProfileSync::Instance()->Send();
    world.Wait(5s);
    EXPECT_THAT(OnPhone(), ElementsAre("Mia"));
    EXPECT_EQ(Child("Mia").profileID, "another");
    EXPECT_EQ(Child("Mia").BH_CoinsCollected, 0);
    // The new child counts from 0, so its first game makes 1 online.
    ++Child("Mia").GamesPlayed;
    Sync();
    EXPECT_EQ(Online().GamesPlayed, 1);
}

TEST_F(ProfileSyncTest, AGameCountsOnceThoughTheAppEndsWhileItAsksWhoIsDeleted) {
    AddChild("Tom");
    Sync();
    std::erase_if(Family().children, [](const Sim::Child& child) { return child.name == "Tom"; });
    PlayElsewhere(3, 20, 900);
    world.Line.Delay = 2s;
    ProfileSync::Instance()->SyncAll();
    // With answers taking 2 s, the app ends when the records have been read and the question about
    // missing Tom is still open. Had the phone saved 4 games but still known of 1, the other
    // phone's 3 would be sent again and make 7.
    world.Wait(3s);
    world.Hook.Reset();
    world.Line.Delay = 50ms;
    world.Wait(5s);
    Sync();
    EXPECT_EQ(Online().GamesPlayed, 4);
    EXPECT_EQ(Child("Mia").GamesPlayed, 4);
}

TEST_F(ProfileSyncTest, ADeletedChildDoesNotComeBackWithItsLastGame) {
    ++Child("Mia").GamesPlayed;
    ProfileSync::Instance()->Send();
    const std::string id = Child("Mia").profileID;
    // The deletion is asked for while the game is still on its way, so the two calls overlap.
    EXPECT_TRUE(
        Ask<std::vector<ProfileInfo>>([&](auto answer) { backend().DeleteProfile("Mia", id, answer); }).Value());
    world.Wait(5s);
    EXPECT_THAT(Family().children, testing::IsEmpty());
    Sync();
    EXPECT_THAT(OnPhone(), testing::IsEmpty());
}

TEST_F(ProfileSyncTest, ASiblingMayTakeTheNameOfADeletedChild) {
    AddChild("Tom");
    Sync();
    const std::string tom = Child("Tom").profileID;
    // Mia has to go before Tom is renamed, or this would remove both.
    std::erase_if(Family().children, [](const Sim::Child& child) { return child.name == "Mia"; });
    Family().Find("Tom")->name = "Mia";
    Sync();
    EXPECT_THAT(OnPhone(), ElementsAre("Mia"));
    EXPECT_EQ(Child("Mia").profileID, tom);
    account().SetActiveProfile("Mia");
    Family().children.clear();
    Sync();
    EXPECT_THAT(OnPhone(), testing::IsEmpty());
    EXPECT_EQ(account().GetActiveProfile(), "");
}

TEST_F(ProfileSyncTest, ANewChildAndASiblingWhoGetsItsNameAreOne) {
    // A child made on this phone only, with no id given to it. The backend's Maria is the former
    // Mia, and the two are joined: 2 + 1 = 3 games.
    BrusherProfile& maria = GameData::Instance()->Profiles[1];
    maria.Alive = true;
    maria.Name = maria.displayName = "Maria";
    maria.GamesPlayed = 2;
    Family().Find("Mia")->name = "Maria";
    Sync();
    EXPECT_THAT(OnPhone(), ElementsAre("Maria"));
    EXPECT_EQ(Online("Maria").GamesPlayed, 3);
    EXPECT_EQ(Online("Maria").BH_CoinsCollected, 10);
}

TEST_F(ProfileSyncTest, AnotherFamilysLoginWipesNothingWithoutAWord) {
    Ask<AccountInfo>([](auto answer) { backend().UserRegisterAccount(NewFamily("jörg@example.org"), answer); });
    ++Child("Mia").GamesPlayed;
    GameData::Instance()->SAVE();
    // Logging out leaves the saved game unsent, and that is what the question is about.
    account().EndLogin();
    const Visitor& visitor = world.Visitor;
    visitor.WaitFor("ada@example.org", 30s);
    visitor.Tap("ada@example.org");
    for (std::size_t i = 0; i < std::string_view("ada@example.org").size(); ++i) visitor.Press(KeyCode::Backspace);
    visitor.Type("jörg@example.org");
    visitor.Tap("Password");
    visitor.Type("secret7");
    const char* question = "This has not been sent yet and would be lost:\nWhat the children have reached in games";
    visitor.Tap("Confirm");
    visitor.WaitFor(question);
    visitor.Tap("Cancel");
    // Cancelling must leave everything in place: the old email, the child and its game, so that
    // the same question comes again below.
    world.Wait(5s);
    EXPECT_FALSE(account().IsUserLoggedIn());
    EXPECT_EQ(account().GetPlayerEmail(), "ada@example.org");
    EXPECT_THAT(OnPhone(), ElementsAre("Mia"));

    visitor.Tap("Confirm");
    visitor.WaitFor(question);
    visitor.Tap("Continue");
    world.Wait(30s);
    EXPECT_EQ(account().GetPlayerEmail(), "jörg@example.org");
    EXPECT_THAT(OnPhone(), testing::IsEmpty());
}

TEST_F(ProfileSyncTest, WhoPlaysGoesOnUnderTheNewName) {
    // The new name reaches the phone through the sync alone in the first round, and through the
    // account's own list before it in the second. Each round needs another name, or nothing would
    // change.
    for (const bool isListRead : {false, true}) {
        const std::string name = isListRead ? "Mary" : "Maria";
        account().SetActiveProfile(Family().children.front().name);
        Family().children.front().name = name;
        if (isListRead) account().RefreshSoon();
        world.Wait(5s);
        ProfileSync::Instance()->Send();
        world.Wait(5s);
        EXPECT_EQ(account().GetActiveProfile(), name);
    }
}

TEST_F(ProfileSyncTest, NobodyGoesOnPlayingAsAChildThatIsGone) {
    AddChild("Tom");
    Sync();
    account().SetActiveProfile("Mia");
    // Set to a real time first, so that the empty value at the end shows that it was cleared.
    GameData::Instance()->LastSync = world.Runtime.Loop.UtcNow();
    std::erase_if(Family().children, [](const Sim::Child& child) { return child.name == "Mia"; });
    ProfileSync::Instance()->Send();
    world.Wait(5s);
    EXPECT_EQ(account().GetActiveProfile(), "");
    EXPECT_EQ(GameData::Instance()->LastSync, Instant()) << "who chooses sees the present children";
}

TEST_F(ProfileSyncTest, WhoPlaysStaysWhoItIsThoughSiblingsGetEachOthersNames) {
    AddChild("Tom");
    Sync();
    account().SetActiveProfile("Mia");
    // Each new name still belongs to the other child on the phone, so only the ids tell who is
    // who. The 1 game and the active profile follow Mia's id to the name Tom.
    std::swap(Family().Find("Mia")->name, Family().Find("Tom")->name);
    Sync();
    EXPECT_EQ(Child("Tom").GamesPlayed, 1);
    EXPECT_EQ(account().GetActiveProfile(), "Tom");
}

}  // namespace
}  // namespace App
