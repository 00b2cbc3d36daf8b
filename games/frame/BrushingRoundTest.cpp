/*
 * Plays whole rounds of a small star game against a simulated phone, brush and backend, with a
 * visitor who taps and reads the screen. StarRound supplies only what BrushingRound demands of a
 * game, so the tests watch the shared course of a round: when leaving counts, what is booked, and
 * that it happens once. Each test starts in the menu with a brush in hand, and Begin takes it to
 * the first moment of play.
 */
#include "games/frame/BrushingRound.h"

#include <gmock/gmock.h>

#include "app/session/PlayTest.h"
#include "app/shell/GlobalUIController.h"
#include "games/frame/RoundHud.h"
#include "games/frame/StarGameTest.h"

namespace App {
namespace {

using testing::SizeIs;

// A star for every ten seconds of good brushing.
class StarRound final : public BrushingRound {
public:
    // One second of finale gives the tests a moment between the end of play and the result; the
    // other rules keep their defaults, so leaving counts from 30 seconds on.
    StarRound() : BrushingRound({.Finale = 1}) {}

    void OnStart() override {
        BrushingRound::OnStart();
        Object().Name = "Round";
        Use(AddCanvas(Object().AddChild()).Put<RoundHud>(Fill(), RoundHud::Look{.ValuePicture = "icons/star"}));
    }

private:
    // The cast drops the remainder: 39 counted seconds make 3 stars. The seconds are capped for
    // each side before they are summed.
    int GetStars() const { return static_cast<int>(SideTimes::Sum(GetCountedSeconds()) / 10); }
    void Play(const Brushing&) override { Hud().ShowValue(GetStars()); }
    void Book() override { StarStore::GetActiveProfile()->RegisterGame(GetStars()); }
    void ShowResult() override {
        PutButton(AddCanvas(Object().AddChild()), At(Anchor::Center, {}, {500, 140}), "Go on")
            .Clicked.Add(this, [this] { LeaveResult(); });
    }
};

struct BrushingRoundTest : testing::Test {
    BrushingRoundTest() {
        world.Open(AppState::Sky);
        visitor.WaitFor("Mia: 0 stars, level 1", 30s);
        world.TakeBrush();
    }

    // The main menu is an empty scene, there so that a round which is left has somewhere to go.
    static void AddRoundGame(AppScenes& app) {
        AddStarGame(app, {.Build = [](GameObject& root) { root.Add<StarRound>(); }});
        app.Add(AppState::MainMenu, [](GameObject&) {});
    }

    // Up to the moment when play begins.
    void Begin() {
        visitor.Tap("Begin");
        const auto isPlaying = [this] {
            // Until the level has been opened there is no such object, hence the check for null.
            const GameObject* round = world.Runtime.Scene.Find("Round");
            return round != nullptr && round->Get<StarRound>()->IsPlaying();
        };
        // A failed ASSERT leaves only this helper; the test that called it runs on.
        ASSERT_TRUE(world.Runtime.Loop.RunUntil(isPlaying, 30s));
    }
    // The wait is as long as the brushing, so 10s for each side makes 40 seconds of play in all.
    void BrushAllSides(Duration each) {
        for (const Sim::Direction side :
             {Sim::Direction::Up, Sim::Direction::Down, Sim::Direction::Left, Sim::Direction::Right}) {
            world.Brush().Hand().Stop().Brush(side, each);
            world.Wait(each);
        }
    }

    // Declared before world and visitor, which refer into it and are initialised in this order.
    TestPlay play{{AddRoundGame}};
    Sim::World& world = play.World;
    const Visitor& visitor = world.Visitor;
};

// Four sides of 30 seconds make two minutes; ten stars need 100 counted seconds, which leaves some
// slack. The wait on the result page would bring a second session to light.
TEST_F(BrushingRoundTest, BringsWhatWasBrushedToTheChildAndTheBackendOnce) {
    Begin();
    BrushAllSides(30s);
    visitor.WaitFor("Go on");
    const StarChild& mia = *StarStore::GetActiveProfile();
    EXPECT_GE(mia.Stars, 10);
    EXPECT_EQ(mia.Games, 1);
    EXPECT_THAT(mia.DeviceIDs, SizeIs(1));
    world.Wait(10s);
    EXPECT_THAT(world.Backend.Sdk.Sessions(), SizeIs(1));
    visitor.Tap("Go on");
    visitor.WaitFor("Send", 20s);  // after its first game the child is asked how it was
}

// The first round stops at 20 seconds, below the limit of 30, and leaves no trace. The second
// reaches 40 on one side only: uncapped that would be 4 stars, so 3 shows the cap at work.
TEST_F(BrushingRoundTest, LeavingCountsFromHalfAMinuteOn) {
    Begin();
    world.Brush().Hand().Brush(Sim::Direction::Up, 1min);
    world.Wait(20s);
    visitor.Tap("Quit");
    visitor.WaitFor("Mia: 0 stars, level 1", 20s);
    EXPECT_EQ(StarStore::GetActiveProfile()->Games, 0);

    Begin();
    world.Brush().Hand().Stop().Brush(Sim::Direction::Up, 1min);
    world.Wait(40s);
    visitor.Press(KeyCode::Back);
    visitor.WaitFor("Go on");
    EXPECT_EQ(StarStore::GetActiveProfile()->Games, 1);
    EXPECT_EQ(StarStore::GetActiveProfile()->Stars, 3) << "a side counts for its time at most";
}

// The present for the day lies on the page with the result.
TEST_F(BrushingRoundTest, NobodyLeavesBetweenTheEndAndTheResult) {
    Begin();
    const StarRound& round = *world.Runtime.Scene.Find("Round")->Get<StarRound>();
    world.Runtime.Loop.RunUntil([&round] { return round.GetPhase() == RoundClock::Phase::Finale; }, 3min);
    visitor.Press(KeyCode::Back);
    visitor.WaitFor("Go on");
    // A Back press that was merely put off would close the page within this time.
    world.Wait(5s);
    EXPECT_TRUE(visitor.Sees("Go on"));
}

TEST_F(BrushingRoundTest, ClosingTheAppCountsAsLeaving) {
    Begin();
    BrushAllSides(10s);
    world.Runtime.Phone.Quitting.Raise();
    // Checked without any wait, because OnQuit books the round before Raise returns.
    EXPECT_EQ(StarStore::GetActiveProfile()->Games, 1);
    EXPECT_GE(StarStore::GetActiveProfile()->Stars, 3);
}

TEST_F(BrushingRoundTest, WhoLeavesItOpenInTheEveningFindsTheMenuNextMorning) {
    Begin();
    BrushAllSides(10s);
    GlobalUIController::ShowConfirmationMessage("Go on?", {});  // as some games ask when the time is up
    // The night falls into a round with 40 seconds of brushing, enough to count. In the morning
    // the question must be gone and the session sent once, and the last line finds the stars still
    // there.
    world.LetPhoneSleep(10h);
    world.Wait(10s);
    EXPECT_EQ(AppSystem::GetCurrentState(), AppState::MainMenu);
    EXPECT_FALSE(visitor.Sees("Go on?"));
    EXPECT_FALSE(world.Sdk.IsInGameplay());
    EXPECT_THAT(world.Backend.Sdk.Sessions(), SizeIs(1));
    world.Open(AppState::Sky);
    visitor.WaitFor("Mia: 3 stars, level 1", 30s);
}

TEST_F(BrushingRoundTest, ClosingTheAppInTheFinaleLosesNothing) {
    Begin();
    const StarRound& round = *world.Runtime.Scene.Find("Round")->Get<StarRound>();
    world.Runtime.Loop.RunUntil([&round] { return round.GetPhase() == RoundClock::Phase::Finale; }, 3min);
    // The first call keeps the round and stops its clock; the second must find nothing left to
    // book.
    for (int times = 0; times < 2; ++times) world.Runtime.Phone.Quitting.Raise();
    EXPECT_EQ(StarStore::GetActiveProfile()->Games, 1);
}

TEST_F(BrushingRoundTest, EveryChildIsAskedAfterItsFirstGame) {
    ChildStore& store = *ChildStore::Instance();
    store.Add(store.MakeChild())->Name = "Tom";
    for (const char* name : {"Mia", "Tom"}) {
        // Tom brushes 80 seconds and Mia 40. Both may leave with Back and still count, and Tom
        // earns more stars, on which the order at the end rests.
        const Duration each = std::string_view(name) == "Tom" ? 20s : 10s;
        store.SetActiveProfile(1, store.SlotOf(store.FindByName(name)));
        Begin();
        BrushAllSides(each);
        visitor.Press(KeyCode::Back);
        visitor.WaitFor("Go on");
        visitor.Tap("Go on");
        visitor.WaitFor("Send", 20s);
        visitor.Tap("ok");
        visitor.Tap("Send");
        world.Wait(5s);
    }
    visitor.Tap("Children");
    visitor.WaitFor("Mia", 20s);
    EXPECT_EQ(store.Get(0).Name, "Tom") << "he has more stars";
}

TEST_F(BrushingRoundTest, RunsOnWhileTheBrushIsAway) {
    Begin();
    world.Brush().Rssi = Sim::SimBrush::OutOfReach;
    world.Brush().Restart();
    int said = 0;
    for (bool wasSaying = false; !visitor.Sees("Go on"); world.Wait(500ms)) {
        const bool isSaying = visitor.Sees("I can't find your brush.");
        // Counts only the change from silent to saying, so a line that stays up for several looks,
        // half a second apart, counts once.
        if (isSaying && !std::exchange(wasSaying, isSaying)) ++said;
        wasSaying = isSaying;
    }
    EXPECT_THAT(said, testing::AllOf(testing::Ge(10), testing::Le(12))) << "about every ten seconds";
    visitor.WaitFor("Go on");
    EXPECT_EQ(StarStore::GetActiveProfile()->Stars, 0);
}

}  // namespace
}  // namespace App
