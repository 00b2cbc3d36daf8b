/*
 * Plays Mia's rounds on this phone and on a second one of her family, with a simulated backend
 * between them, and checks that stars and rounds add up exactly once. The fixture opens the game
 * and syncs before each test, so a test begins with Mia in the store and her state agreed on. Play
 * only starts a sending; the exchange goes on while the world waits, and a test can lose a
 * message, leave the game or change the backend's record in between. Results are compared on three
 * sides: the store, the backend's record as the other phone reads it, and the saved list of what
 * is unsent.
 */
#include "games/frame/ChildSync.h"

#include <gmock/gmock.h>

#include "app/session/PlayTest.h"
#include "games/frame/StarGameTest.h"

namespace App {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;
using Record = MXAPI_GameDataModel::GlimmoraSky;

// Another phone of the same family.
class OtherPhone final : public Component {
public:
    // Known changes only once the answer has come, so a caller has to let the world wait before
    // reading it.
    void Look() { MolarixAPIHandler::Instance()->RetrieveGameData<Record>(Receiver(this, &OtherPhone::Take)); }
    // The record replaces what the backend has, so the caller must have put its round on top of a
    // fresh one. The reply goes through Take as well and brings Known up to date.
    void Send(Record record) {
        MolarixAPIHandler::Instance()->PostSingleGameData(std::move(record), Receiver(this, &OtherPhone::Take));
    }
    std::vector<MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraSky> Known;

private:
    // A failed reply leaves Known as it was after the last good one.
    void Take(const Reply<std::vector<MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraSky>>& reply) {
        if (reply.Value()) Known = *reply.Value();
    }
};

// Mia is a child of the account and plays here, where the game is open, and elsewhere.
struct ChildSyncTest : testing::Test {
    ChildSyncTest()
        : other(play.World.Runtime.Scene.Build(
              nullptr, [](GameObject& root) -> OtherPhone& { return root.Add<OtherPhone>(); })) {
        Open();
        Sync();
    }

    // As when the game is entered anew.
    void Open() {
        // The check covers the first opening, when there is no game yet, and tests that have
        // destroyed the game themselves.
        if (game) game->Destroy();
        play.World.Wait(100ms);
        // Store and sync are new objects, so all they know of earlier rounds is what was saved.
        // That makes Open a test of the marks beside the save.
        game = play.World.Runtime.Scene.Build(nullptr, [](GameObject& root) {
            root.Add<StarStore>();
            root.Add<ChildSync>();
        });
    }
    void Sync() {
        ChildSync::Instance()->SyncAllProfiles();
        play.World.Wait(1min);
    }
    // Returns while the sending is still under way. The round is saved before SendScore, the order
    // that ChildSync asks for. The name must belong to a child in the store.
    void Play(int stars, const char* name = "Mia") {
        ChildStore& store = *ChildStore::Instance();
        store.SetActiveProfile(1, store.SlotOf(store.FindByName(name)));
        StarStore::GetActiveProfile()->RegisterGame(stars);
        store.SAVE();
        ChildSync::Instance()->SendScore();
    }
    // Reads over the network, adds a round and sends the sum back, so the line must be up and
    // quick. A test that needs this phone cut off does that before and ends it before calling
    // this.
    void PlayElsewhere(int stars) {
        Record record = Online();
        record.Star += stars;
        ++record.GamesPlayed;
        record.brushArray = {1};
        other.Send(record);
        play.World.Wait(1s);
    }
    // At once, whatever this phone's network does.
    void PlayElsewhereMeanwhile(int stars) { PlayElsewhereMeanwhile(stars, Stored()); }
    // By a phone that has read this before.
    void PlayElsewhereMeanwhile(int stars, const std::string& read) {
        // No record yet, or an unreadable one, counts as a blank record: the round then starts
        // from zero.
        Record record = FromJson<Record>(read).value_or(Record());
        record.Star += stars;
        ++record.GamesPlayed;
        record.brushArray = {1};
        record.firstBrushToday = "2026-06-01T07:30:00Z";
        // The whole record is replaced, so whatever arrived after the given text was read is gone.
        // If 10 stars were read, 17 are stored by now and 100 are added, 110 remain and the 7 are
        // lost.
        Stored() = ToJson(record);
    }
    // Refers to the backend's own text, so writing to it changes the record without any request.
    // Ask for it anew after the family's children were replaced, as the reference belongs to the
    // old ones. Mia must be in the family.
    std::string& Stored() {
        return play.World.Backend.Kids.FindFamily("anna@example.com")->Find("Mia")->scores["GlimmoraSky"];
    }
    // Goes through the line like any request. With a delay of more than the second it waits, Known
    // would still hold an earlier answer, so tests set the delay back to 50ms first. Without Mia
    // in the answer the result is a blank record.
    Record Online() {
        other.Look();
        play.World.Wait(1s);
        const auto found =
            std::ranges::find(other.Known, "Mia", &MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraSky::display_name);
        return found == other.Known.end() ? Record() : found->scores_data;
    }
    // The cast holds because Open puts a StarStore in the scene. Mia has to be in the store.
    static int Stars() { return static_cast<StarChild&>(*ChildStore::Instance()->FindByName("Mia")).Stars; }
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (int slot = 0; slot < ChildStore::Instance()->Count(); ++slot) {
            names.push_back(ChildStore::Instance()->Get(slot).GetDisplayName());
        }
        return names;
    }
    std::vector<std::string> Unsent() const { return ChildSync::GetUnsent("Star_GameData"); }

    // Members are built in the order in which they stand here, and the constructor makes the other
    // phone in the scene of this one, so it has to come first.
    TestPlay play;
    OtherPhone& other;
    Ref<GameObject> game;
};

TEST_F(ChildSyncTest, TheChildrenOfTheAccountAreThere) {
    ASSERT_THAT(Names(), ElementsAre("Mia"));
    const GameChild& mia = ChildStore::Instance()->Get(0);
    EXPECT_NE(mia.parseID, "");
    EXPECT_GT(mia.Age, 3);
    EXPECT_THAT(Unsent(), IsEmpty());
    Play(12);
    play.World.Wait(10s);
    EXPECT_EQ(Online().Star, 12);
    EXPECT_EQ(Online().GamesPlayed, 1);
    EXPECT_THAT(Unsent(), IsEmpty());
}

// The first 10 are agreed on; 5 and 6 are played without a line, and the other phone makes 110 of
// the backend's 10. The sync adds only the difference, 21 - 10 = 11, and gets 121 stars in 1 + 2 +
// 1 = 4 rounds. A second sync finds no difference and must leave that as it is.
TEST_F(ChildSyncTest, WhatTwoPhonesHaveReachedAddsUp) {
    Play(10);
    play.World.Wait(10s);
    play.World.Line.IsDown = true;
    Play(5);
    play.World.Wait(1min);
    Play(6);
    play.World.Wait(1min);
    EXPECT_THAT(Unsent(), ElementsAre("Mia"));
    play.World.Line.IsDown = false;
    PlayElsewhere(100);
    Open();
    EXPECT_EQ(Stars(), 21);
    Sync();
    EXPECT_EQ(Stars(), 121);
    EXPECT_EQ(Online().Star, 121);
    EXPECT_EQ(Online().GamesPlayed, 4);
    Sync();
    EXPECT_EQ(Online().Star, 121) << "nothing counts twice";
    EXPECT_THAT(Unsent(), IsEmpty());
}

// Here nothing was agreed on but an empty start. The other phone's 100 reach the backend first,
// and the 5 have to go on top of them instead of replacing them.
TEST_F(ChildSyncTest, TheFirstRoundsOnTwoPhonesAddUp) {
    ChildStore::Instance()->SetActiveProfile(1, 0);
    ChildSync::Instance()->SendScore();  // nothing yet
    play.World.Wait(10s);
    play.World.Line.IsDown = true;
    Play(5);
    play.World.Wait(1min);
    play.World.Line.IsDown = false;
    PlayElsewhere(100);
    Sync();
    EXPECT_EQ(Stars(), 105);
    EXPECT_EQ(Online().GamesPlayed, 2);
}

// A helmet changes without a round. Looking for news by the count of rounds alone would miss it.
TEST_F(ChildSyncTest, ALookIsSentThoughTheChildHasNotPlayed) {
    static_cast<StarChild&>(ChildStore::Instance()->Get(0)).Helmet = 3;
    ChildStore::Instance()->SAVE();
    Sync();
    EXPECT_EQ(Online().HelmetNum, 3);
}

// If the later of two days won each time, 2099 would stay for good. The next round has to bring
// the day back; comparing texts is enough, as the year comes first in them.
TEST_F(ChildSyncTest, ADayInTheFutureIsCorrectedWithTheNextRound) {
    Record record = Online();
    record.GamesPlayed = 1;
    record.brushArray = {1};
    record.lastBrushDay = "2099-01-01T09:00:00Z";
    other.Send(record);
    Sync();
    Play(1);
    play.World.Wait(10s);
    EXPECT_EQ(Online().GamesPlayed, 2);
    EXPECT_LT(Online().lastBrushDay, "2099");
}

TEST_F(ChildSyncTest, AnAnswerThatNobodyHearsCountsOnce) {
    Play(10);
    play.World.Wait(10s);
    // The game ends in the very moment in which the backend has taken the round.
    int posts = 0;
    // Only posts of scores are counted, not the question that goes before each sending. The game
    // is destroyed at the first one, so the round is stored but its answer finds nobody.
    play.World.Backend.Answered.Add(&play.World.Runtime.Scene, [&](const Sim::Call& call, const HttpResponse&) {
        if (call.Path.ends_with("data/scores") && call.Method == HttpRequest::Kind::Post && ++posts == 1)
            game->Destroy();
    });
    Play(7);
    play.World.Wait(1min);
    ASSERT_EQ(posts, 1);
    EXPECT_EQ(Online().Star, 17);
    // The reopened game has a mark that says 7 are on their way. It must find them in the
    // backend's 17 and add just the 3: 20 stars, where sending the 7 again would give 27.
    Open();
    Play(3);
    play.World.Wait(1min);
    EXPECT_EQ(Online().Star, 20);
    EXPECT_EQ(Online().GamesPlayed, 3);
    EXPECT_EQ(Stars(), 20);
}

// Runs four cases: the request or the answer is lost, and the game stays open or is left. Each
// adds 7 stars here and 100 elsewhere, so after the second case there are 4 rounds and 107 * 4 / 2
// = 214 stars. From here both losses look the same, a question without an answer, though only with
// a lost answer does the backend have the round.
TEST_F(ChildSyncTest, ARoundCountsOnceWhateverIsLostOnTheWay) {
    int rounds = 0;
    for (const auto lost : {Sim::Loss::Request, Sim::Loss::Answer}) {
        for (const bool isLeft : {false, true}) {
            play.World.Line.Delay = 2s;
            play.World.Line.Losses = {{lost, "data/scores"}};
            Play(7);
            // Stops as soon as the loss has been used up. The long delay leaves time for the other
            // phone to write before this one asks again.
            play.World.Runtime.Loop.RunUntil([this] { return play.World.Line.Losses.empty(); }, 1min);
            PlayElsewhereMeanwhile(100);
            if (isLeft) Open();
            play.World.Line.Delay = 50ms;
            Sync();
            rounds += 2;
            EXPECT_EQ(Online().GamesPlayed, rounds) << lost << isLeft;
            EXPECT_EQ(Online().Star, 107 * rounds / 2) << lost << isLeft;
            EXPECT_EQ(Stars(), 107 * rounds / 2) << lost << isLeft;
        }
    }
}

// The backend shows one round with 7 stars, just what this phone tried to send, yet it is the
// other phone's. Whoever compares only stars and rounds takes it for its own and ends with 7
// instead of 14.
TEST_F(ChildSyncTest, EquallyLongRoundsOfTwoPhonesAreTwo) {
    play.World.Line.Delay = 2s;
    play.World.Line.Losses = {{Sim::Loss::Request, "data/scores"}};
    Play(7);
    play.World.Runtime.Loop.RunUntil([this] { return play.World.Line.Losses.empty(); }, 1min);
    PlayElsewhereMeanwhile(7);
    play.World.Line.Delay = 50ms;
    Sync();
    EXPECT_EQ(Stars(), 14);
    EXPECT_EQ(Online().GamesPlayed, 2);
}

TEST_F(ChildSyncTest, PhonesThatSendAtOnceWriteOverNoRound) {
    // A fixed start for the random numbers gives the same forty days in each run, so a failure can
    // be repeated by its day.
    Engine::Random chance(7);
    int here = 0;
    int elsewhere = 0;
    for (int day = 1; day <= 40; ++day) {
        // What the other phone knows is as old as the morning. When it writes later, it wipes out
        // the rounds that have arrived from here since, and this phone has to notice and send them
        // again.
        const std::string read = Stored();
        if (chance.Chance(0.3f))
            play.World.Line.Losses = {{chance.Chance(0.5f) ? Sim::Loss::Request : Sim::Loss::Answer, "data/scores"}};
        // A round here is worth 1 star and one elsewhere 1000. At most 120 come together here, so
        // the thousands of a sum count the other phone's rounds and the rest counts those of this
        // one. The short waits let a round begin while the one before is still being sent.
        for (int i = chance.Range(0, 3); i > 0; --i, ++here) {
            Play(1);
            play.World.Wait(std::chrono::milliseconds(chance.Range(0, 200)));
        }
        if (chance.Chance(0.3f)) Open();
        play.World.Wait(std::chrono::milliseconds(chance.Range(0, 5000)));
        if (chance.Chance(0.7f)) {
            PlayElsewhereMeanwhile(1000, read);
            ++elsewhere;
        }
        play.World.Wait(1min);
        Sync();
        // That phone looks after its own rounds.
        if (FromJson<Record>(Stored()).value_or(Record()).Star / 1000 < elsewhere) PlayElsewhereMeanwhile(1000);
        // Brings into the store what the other phone may just have put back, before both sides are
        // compared.
        Sync();
        ASSERT_EQ(Stars(), 1000 * elsewhere + here) << day;
        ASSERT_EQ(Online().GamesPlayed, elsewhere + here) << day;
    }
}

TEST_F(ChildSyncTest, ABackendThatChangesFiguresCountsARoundOnce) {
    // The backend stores 10 where 17 were sent. The record never looks as it was sent, which must
    // not be taken for a lost round: one round stays one, and the child takes over the 10.
    play.World.Backend.Kids.ChangeScores = [](std::string& stored) {
        Record record = FromJson<Record>(stored).value_or(Record());
        record.Star -= record.Star % 10;
        stored = ToJson(record);
    };
    Play(17);
    play.World.Wait(2min);
    Sync();
    EXPECT_EQ(Online().GamesPlayed, 1);
    EXPECT_EQ(Stars(), 10);
}

TEST_F(ChildSyncTest, ABackendThatIsPutBackGetsTheLostRoundsAgain) {
    Play(10);
    play.World.Wait(1min);
    Sim::Family& family = *play.World.Backend.Kids.FindFamily("anna@example.com");
    // Both copies are made before the loop runs: one with the first 10 stars, one with the same
    // child and no scores at all. The first pass reaches 10 + 5 + 100 = 115 and is put back to 10,
    // the second reaches 220 and is put back to nothing. Each time the phone has to send all that
    // is missing. The id stays the same, as another one would mean another child.
    for (const auto& copy : {family.children, std::vector{Sim::Child{.id = family.children[0].id, .name = "Mia"}}}) {
        Play(5);
        play.World.Wait(1min);
        PlayElsewhere(100);
        Sync();
        const int stars = Stars();
        family.children = copy;
        Sync();
        EXPECT_EQ(Stars(), stars);
        EXPECT_EQ(Online().Star, stars);
        EXPECT_EQ(Online().GamesPlayed, ChildStore::Instance()->Get(0).Games);
    }
    EXPECT_EQ(Stars(), 220);
}

// The other phone reads before the round and writes about four seconds after it, which wipes out
// the 7. Without a further sync being called for, they have to be back after two minutes. Rounds
// go 3, 5, 7, and rounds / 2 drops the first one, so the stars are 3 + 107, 3 + 214 and 3 + 321.
TEST_F(ChildSyncTest, ARoundIsLookedAfterForHalfAMinuteWhateverHappensMeanwhile) {
    ChildStore& store = *ChildStore::Instance();
    store.Add(store.MakeChild())->Name = "Tom";
    Play(3);
    play.World.Wait(1min);
    int rounds = 1;
    for (const char* event : {"its answer is lost", "the game is left", "another child's round is lost"}) {
        const std::string read = Stored();
        // Made a string so that the texts are compared and not two pointers.
        if (event == std::string("its answer is lost")) play.World.Line.Losses = {{Sim::Loss::Answer, "data/scores"}};
        Play(7);
        play.World.Wait(2s);
        if (event == std::string("the game is left")) {
            Open();
            ChildSync::Instance()->SyncAllProfiles();
        } else if (event == std::string("another child's round is lost")) {
            play.World.Line.Losses = {{Sim::Loss::Request, "data/scores"}};
            Play(3, "Tom");
        }
        play.World.Wait(2s);
        PlayElsewhereMeanwhile(100, read);
        play.World.Wait(2min);
        rounds += 2;
        EXPECT_EQ(Online().GamesPlayed, rounds) << event;
        EXPECT_EQ(Online().Star, 3 + 107 * (rounds / 2)) << event;
    }
}

// The other phone has read the 7 but not the 5, and writes 107 over 12. Only the 5 are missing:
// 112 is right, and sending both rounds again would give 119.
TEST_F(ChildSyncTest, APhoneThatKnowsOneOfTwoRoundsWritesOverTheOtherOnly) {
    Play(7);
    play.World.Wait(5s);
    const std::string read = Stored();
    Play(5);
    play.World.Wait(1s);
    PlayElsewhereMeanwhile(100, read);
    play.World.Wait(2min);
    EXPECT_EQ(Online().Star, 112);
    EXPECT_EQ(Online().GamesPlayed, 3);
}

// The sending asks first, so the day is moved before the round is packed and goes out lying ahead
// of the clock. The round must still be recognised as arrived; otherwise it would count as 14
// stars in two rounds.
TEST_F(ChildSyncTest, ARoundOfTomorrowCountsOnceThoughItsAnswerIsLost) {
    play.World.Line.Losses = {{Sim::Loss::Answer, "data/scores"}};
    Play(7);
    // The clock was ahead, and has been put right.
    static_cast<StarChild&>(ChildStore::Instance()->Get(0)).LastDay += std::chrono::days(5);
    play.World.Wait(1min);
    EXPECT_EQ(Stars(), 7);
    EXPECT_EQ(Online().GamesPlayed, 1);
}

TEST_F(ChildSyncTest, NobodyAsksForEverWhereARoundHasGone) {
    int questions = 0;
    // Counts reads and posts of scores alike, whatever they are answered with.
    play.World.Backend.Answered.Add(&play.World.Runtime.Scene, [&questions](const Sim::Call& call, const auto&) {
        questions += call.Path.ends_with("data/scores");
    });
    // Gives the number since the last call and starts again at zero. The first call lets the
    // repeated questions run out, the second one must find silence.
    const auto ask = [&] {
        play.World.Wait(2min);
        return std::exchange(questions, 0);
    };
    Play(7);
    play.World.Wait(5s);
    Stored() = R"({"brushArray":[1],"Star":"many"})";
    ask();
    EXPECT_EQ(ask(), 0) << "unreadable";
    Stored() = "{}";
    Play(7);
    play.World.Wait(5s);
    play.World.Backend.Kids.FindFamily("anna@example.com")->children.clear();
    ask();
    EXPECT_EQ(ask(), 0) << "deleted";
}

// Nothing but Play starts a sending here, and two requests in a row are lost. The phone has to ask
// again by itself and be done within ten seconds.
TEST_F(ChildSyncTest, WhatIsInDoubtIsAskedForWhileTheGameIsOpen) {
    play.World.Line.Losses = {{Sim::Loss::Request, "data/scores"}, {Sim::Loss::Request, "data/scores"}};
    Play(7);
    play.World.Wait(10s);
    EXPECT_EQ(Online().Star, 7);
    EXPECT_THAT(Unsent(), IsEmpty());
}

// Two rounds and 30 stars are agreed on, but the save has fallen back to one round and 3 stars.
// The difference would be -27; instead of sending it, the child is filled up from the backend
// again.
TEST_F(ChildSyncTest, ASaveThatHasLostRoundsIsNotSent) {
    Play(10);
    play.World.Wait(10s);
    Play(20);
    play.World.Wait(10s);
    StarChild& mia = static_cast<StarChild&>(ChildStore::Instance()->Get(0));
    mia.Games = 1;
    mia.Stars = 3;
    ChildStore::Instance()->SAVE();
    Open();
    Sync();
    EXPECT_EQ(Online().Star, 30);
    EXPECT_EQ(Stars(), 30);
}

TEST_F(ChildSyncTest, WhoPlaysIsNotTouchedByALateAnswer) {
    PlayElsewhere(50);
    play.World.Line.Delay = 2s;
    ChildSync::Instance()->SyncAllProfiles();
    {
        // While this lives, an answer may arrive but is not put into the children, so Mia keeps
        // her 0 stars instead of getting 50.
        const ChildStore::Hold round;
        play.World.Wait(1min);
        EXPECT_EQ(Stars(), 0);
    }
    Play(4);
    play.World.Wait(1s);
    // The first answer knows nothing of these 5. Taking it must keep them as news: 50 + 4 + 5 =
    // 59.
    Play(5);  // before the answer to the first round
    play.World.Wait(1min);
    play.World.Line.Delay = 50ms;
    EXPECT_EQ(Stars(), 59);
    EXPECT_EQ(Online().Star, 59);
}

TEST_F(ChildSyncTest, NonsenseTakesNothingFromAChild) {
    Play(10);
    play.World.Wait(10s);
    const std::string id = ChildStore::Instance()->Get(0).parseID;
    // Left open on purpose, as each text below closes it in its own way. It carries Mia's real id,
    // so that it is her record that is damaged.
    const std::string start = R"([{"display_name":"Mia","age":6,"scores_data":{"_id":")" + id + R"(",)";
    for (const std::string& body :
         {std::string("<html>"), std::string("[]"), std::string("{}"), std::string("[7,null,{}]"),
          std::string(R"([{"display_name":"","scores_data":{}}])"), start + R"("brushArray":[1],"Star":"many"}}])",
          start + R"("brushArray":null,"Star":0}}])",  // without its days it brings names only
          start + R"("brushArray":[1]}}])"}) {         // what it lacks stays
        play.World.Line.Answer = HttpResponse{.Status = 200, .Body = body};
        Sync();
        ASSERT_THAT(Names(), ElementsAre("Mia")) << body;
        EXPECT_EQ(Stars(), 10) << body;
        EXPECT_EQ(ChildStore::Instance()->Get(0).Games, 1) << body;
    }
    play.World.Line.Answer = HttpResponse{
        .Status = 200,
        .Body = start + R"("brushArray":[1],"Star":-3,"CharacterNum":1000000,"reward":[1],"lastBrushDay":"soon"}}])"};
    // This record can be read, but its figures are out of range. The -3 becomes 0, and the list
    // with a single medal doesn't shorten the nine that a child has.
    Sync();
    EXPECT_EQ(Stars(), 0);
    EXPECT_EQ(static_cast<StarChild&>(ChildStore::Instance()->Get(0)).Medals.size(), 9u);
}

TEST_F(ChildSyncTest, ANewChildInheritsNothingWithItsName) {
    Play(10);
    play.World.Wait(10s);
    Sim::Family& family = *play.World.Backend.Kids.FindFamily("anna@example.com");
    // Same name, other id: to the account this is somebody else. The old Mia stays while the round
    // is held, and her 15 stars must not reach the new one's record.
    family.children = {{.id = "another", .name = "Mia"}};
    {
        const ChildStore::Hold round;
        Play(5);
        Sync();
        EXPECT_EQ(Stars(), 15) << "nobody vanishes while playing";
        EXPECT_THAT(family.children[0].scores, IsEmpty());
    }
    Sync();
    EXPECT_THAT(Names(), ElementsAre("Mia"));
    EXPECT_EQ(Stars(), 0);
    EXPECT_THAT(Unsent(), IsEmpty());
    StarStore::GetActiveProfile()->RegisterGame(3);  // plays on
    ChildStore::Instance()->SAVE();
    Sync();
    EXPECT_EQ(Online().Star, 3);
    EXPECT_EQ(Online().GamesPlayed, 1);

    // Who is playing isn't let go, so nobody may be active for the empty list to take effect.
    ChildStore::Instance()->SetActiveProfile(1, -1);
    family.children.clear();
    Sync();
    EXPECT_THAT(Names(), IsEmpty()) << "all were deleted";
}

// The id comes from the backend. After a lost answer the child may exist there already, and the
// phone has to learn its id all the same.
TEST_F(ChildSyncTest, AChildThatWasMadeHereIsKnownByItsIdWhateverIsLostOnTheWay) {
    ChildStore& store = *ChildStore::Instance();
    for (const auto lost : {Sim::Loss::Request, Sim::Loss::Answer}) {
        GameChild& child = *store.Add(store.MakeChild());
        child.Name = lost == Sim::Loss::Request ? "Tom" : "Ben";
        play.World.Line.Losses = {{lost, "data/scores"}};
        Sync();
        EXPECT_NE(child.parseID, "") << child.Name;
    }
}

// Here Tom has no id yet and the account has one of that name, so they are taken for the same
// child. Their rounds add up, 5 + 100, and the second sync finds nothing new.
TEST_F(ChildSyncTest, AChildThatWasMadeOnTwoPhonesHasTheRoundsOfBoth) {
    ChildStore& store = *ChildStore::Instance();
    auto& tom = static_cast<StarChild&>(*store.Add(store.MakeChild()));
    tom.Name = "Tom";
    tom.RegisterGame(5);
    Record elsewhere;
    elsewhere.Star = 100;
    elsewhere.GamesPlayed = 1;
    play.World.Backend.Kids.FindFamily("anna@example.com")
        ->children.push_back({.id = "tom", .name = "Tom", .scores = {{"GlimmoraSky", ToJson(elsewhere)}}});
    Sync();
    EXPECT_EQ(tom.Stars, 105);
    EXPECT_EQ(tom.Games, 2);
    Sync();
    EXPECT_EQ(tom.Stars, 105) << "nothing counts twice";
}

TEST_F(ChildSyncTest, OnlyTheAccountLetsChildrenGo) {
    ChildStore& store = *ChildStore::Instance();
    // A child without an id was never in the account. The sync brings him there instead of letting
    // him go for being absent from the list.
    GameChild& tom = *store.Add(store.MakeChild());  // made here
    tom.Name = "Tom";
    Sync();
    EXPECT_THAT(Names(), UnorderedElementsAre("Mia", "Tom"));
    EXPECT_NE(tom.parseID, "");

    // Nobody listens for the answer, hence the wait. From now on Tom has an id that the account
    // lacks, which is what lets him go once he isn't playing.
    MolarixAPIHandler::Instance()->DeleteProfile("Tom", "", {});
    play.World.Wait(5s);
    store.SetActiveProfile(1, store.SlotOf(&tom));
    Sync();
    EXPECT_THAT(Names(), UnorderedElementsAre("Mia", "Tom")) << "he is playing";
    store.SetActiveProfile(1, -1);
    Sync();
    EXPECT_THAT(Names(), ElementsAre("Mia"));
}

}  // namespace
}  // namespace App
