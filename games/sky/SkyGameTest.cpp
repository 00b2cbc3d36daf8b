/*
 * Plays the game through its screens in a simulated world: a visitor taps and reads texts, a
 * simulated hand brushes, and the tests then read the child's profile, the scene or the record in
 * the backend. The fixture signs up, adds a child, makes it the active profile, opens the game and
 * takes the brush, so tests begin in the menu. Brushing is only set going by the hand; the time
 * for it passes in Wait or RunUntil, on a virtual clock with a fixed seed. Profile, scene and sync
 * are reached through singletons, which the screens share with the tests. A second fixture runs
 * the game as its own edition, without choosing a child.
 */
#include <gmock/gmock.h>

#include <set>

#include "app/account/BackendTest.h"
#include "app/profiles/Profiles.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/RecommendationSystem.h"
#include "app/session/Session.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/SoundManager.h"
#include "app/shell/Texts.h"
#include "engine/audio/Sounds.h"
#include "games/frame/ChildSync.h"
#include "games/frame/RecordBase.h"
#include "games/frame/WorldGame.h"
#include "games/sky/FlightStage.h"
#include "games/sky/Sky.h"
#include "games/sky/Sky_GameData.h"
#include "games/sky/Sky_StarController.h"
#include "games/sky/Sky_StarManager.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

// Mia opens the game, with her brush beside her.
class SkyGameTest : public BackendTest {
protected:
    SkyGameTest()
        : BackendTest({.Rooms = {AddAccount, AddProfiles, AddSession, AddSky},
                       .Loop = {.VirtualTime = true, .Seed = 1, .LocalOffset = [](Instant) { return timeZone; }},
                       .Screen = {.Width = 540, .Height = 960, .IsHidden = true}}) {
        // A static outlives a test, so the zone that an earlier test left behind is put back here.
        // It is static because the LocalOffset lambda captures nothing and still has to read a
        // zone that changes while the world runs.
        timeZone = {};
        // The order matters: a child needs the account, the active profile needs the child, and
        // Mia() dereferences the active profile without a check.
        SignUp();
        AddChild("Mia");
        account().SetActiveProfile("Mia");
        world.Open(AppState::Sky);
        world.Wait(12s);
        world.TakeBrush();
        world.Wait(1s);
    }
    // Looks the profile up at each call, so a test that restarts the app compares with what is
    // loaded then and not with an object from before.
    static Sky_BrusherProfile& Mia() { return *Sky_GameData::GetActiveProfile(); }
    // Starts from the menu. The 8 seconds after the change of scene belong to the level already,
    // so tests that reckon with flight time have to add them.
    void StartFlight() {
        visitor.Tap("icons/play");
        world.Runtime.Loop.RunUntil([] { return WorldGame::Instance()->GetCurrentScene() == WorldScene::Level; }, 20s);
        world.Wait(8s);
    }

    const Visitor& visitor = world.Visitor;
    static inline std::chrono::seconds timeZone{};
};

TEST_F(SkyGameTest, WhatAFlightBringsIsThereTomorrow) {
    Mia().Games = 3;  // only after the first flight the child is asked how it was
    StartFlight();
    Sim::Hand& hand = world.Brush().Hand().SwitchOn();
    using enum Sim::Direction;
    // The four calls only queue up 4 x 30 = 120 seconds of brushing. The 135 seconds of waiting
    // below let them pass and leave 15 for the flight to end.
    for (const auto side : {Left, Up, Down, Right}) hand.Brush(side, 30s);
    world.Wait(135s);
    visitor.Tap("Continue");  // the day's present
    visitor.WaitFor("Not now", 10s);
    visitor.Tap("Not now");  // parents are asked how they like it
    // Copies, not references: they have to keep the values from before the app ends.
    const int distance = Mia().Distance;
    const int stars = Mia().Star;
    EXPECT_THAT(distance, testing::AllOf(testing::Gt(500), testing::Lt(800)));
    EXPECT_GT(stars, 20);
    // Two minutes at one coin in twenty seconds make 6 at most; the lower bound leaves room for
    // coins that are missed.
    EXPECT_THAT(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(),
                testing::AllOf(testing::Ge(3), testing::Le(6)))
        << "one in twenty seconds";
    EXPECT_THAT(Mia().rewardArray, testing::ElementsAre(0, 1, 0, 1, 1, 1, 1, 1, 0));
    visitor.Tap("A new reward!");
    visitor.WaitFor("Rewards", 20s);

    world.Hook.Reset();  // somebody ends the app
    world.Wait(20s);
    world.Open(AppState::Sky);
    world.Wait(15s);
    // The app has been ended and opened again, so these values have to come from what was stored.
    // Games was set to 3 and one flight makes 4; a flight registered again at the start would make
    // 5.
    EXPECT_EQ(Mia().Distance, distance);
    EXPECT_EQ(Mia().Star, stars);
    EXPECT_EQ(Mia().Games, 4) << "and counts once";
}

TEST_F(SkyGameTest, AFlightAcrossTimeZonesChangesNoBrushedDay) {
    std::vector<int> days(Sky_BrusherProfile::DayCount);
    // With 0 and 1 taking turns, a shift by a single day changes every entry, so it can't go
    // unnoticed. The last entry stands for today, which is why lastBrushDay is set to match.
    for (std::size_t i = 1; i < days.size(); i += 2) days[i] = 1;  // every other one
    Mia().brushArray = days;
    Mia().lastBrushDay = Today();
    for (const Duration zone : {0h, -1h, -10h, 12h, 0h}) {
        timeZone = std::chrono::duration_cast<std::chrono::seconds>(zone);
        // One more game gives each round a changed record to save and send. The steps between
        // zones include a jump of 22 hours, from -10 to 12, which changes the local date at many
        // hours of the day.
        ++Mia().Games;
        ChildStore::Instance()->SAVE();
        world.Open(AppState::Sky);
        world.Wait(15s);
        ChildSync::Instance()->SendScore();
        world.Wait(5s);
        EXPECT_EQ(Mia().brushArray, days) << zone / 1h;
    }
}

TEST_F(SkyGameTest, WhoLeavesEarlyHasNotFlown) {
    // One flight on either side of the 30 seconds from which leaving counts. The short one comes
    // first, so the counters must still be 0 after it and exactly 1 after the long one.
    for (const Duration played : {10s, 40s}) {
        StartFlight();
        world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, played);
        world.Wait(played);
        visitor.Tap("Quit");
        // The menu has to be back before the next round taps the play button.
        world.Wait(10s);
        const bool counts = played > 30s;
        EXPECT_EQ(Mia().QuitNum, counts ? 1 : 0);
        EXPECT_EQ(Mia().Games, counts ? 1 : 0);
        EXPECT_EQ(Mia().Distance > 0, counts);
    }
    // The level has run for the 8 seconds of StartFlight and the 40 of brushing, 48 in all; the
    // range from 39 to 51 doesn't depend on when exactly the clock of the flight starts.
    EXPECT_NEAR(Mia().QuitTime, 45, 6);
}

// Somebody left in the evening without an answer, and brushes in the morning.
TEST_F(SkyGameTest, NothingCoversAFlightThatTheBrushBegins) {
    GlobalUIController::ShowTextAlert(Key("_ChristmasPopup_SeasonGreeting"));
    RecommendationSystem::Instance()->ShowRecommendation({}, AppState::Sky, "Mia", 6);
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min);
    bool hasTip = false;
    // The condition is asked again and again while the loop runs, and it remembers a tip once
    // seen. Looking only after the scene has changed would miss a tip that came and went on the
    // way.
    const auto hasBegun = [&] {
        hasTip = hasTip || visitor.Sees("Go on");
        return WorldGame::Instance()->GetCurrentScene() == WorldScene::Level;
    };
    ASSERT_TRUE(world.Runtime.Loop.RunUntil(hasBegun, 20s));
    EXPECT_FALSE(hasTip);
    EXPECT_FALSE(GlobalUIController::IsAlertShown());
    EXPECT_FALSE(RecommendationSystem::IsOpen());
}

// A small finger on its way to the sound button.
TEST_F(SkyGameTest, AFlightThatCountsBeginsAnewOnlyAfterAQuestion) {
    const char* question = "Start all over again? This round won't count then.";
    // By the first tap on Restart 48 seconds of the level have passed, enough for the flight to
    // count, and so the question comes.
    StartFlight();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min);
    world.Wait(40s);
    visitor.Tap("Restart");
    visitor.WaitFor(question);
    // Left alone, the question goes away by itself and means no: the clock doesn't show 2:00, so
    // the flight has gone on.
    world.Wait(12s);
    EXPECT_FALSE(visitor.Sees(question)) << "nobody has a free hand";
    EXPECT_FALSE(visitor.Sees("2:00"));
    visitor.Tap("Restart");
    visitor.Tap("Yes");
    visitor.WaitFor("2:00", 20s);
    // Ten seconds into the new flight there is nothing to lose yet, so the same button starts
    // again without a question. Neither of the abandoned flights may appear in Games.
    world.Wait(10s);
    visitor.Tap("Restart");
    visitor.WaitFor("2:00", 20s);
    EXPECT_EQ(Mia().Games, 0);
}

TEST_F(SkyGameTest, ATipIsAboutARewardThatCanStillRise) {
    for (const auto& [reward, key] : {std::pair(Sky_BrusherProfile::AllSides, "_Sky_TUTORIAL8"),
                                      std::pair(Sky_BrusherProfile::Flown, "_Sky_TUTORIAL9")}) {
        Mia().Games = 90;
        // All rewards are at the top but one, which is a tier below. The tip can then be about
        // this one alone, and its text shows which was chosen.
        Mia().rewardArray.assign(Sky_BrusherProfile::RewardCount, Sky_BrusherProfile::TopTier);
        Mia().rewardArray[reward] = Sky_BrusherProfile::TopTier - 1;
        visitor.Tap("icons/play");
        EXPECT_TRUE(visitor.Sees(Text(key))) << testing::PrintToString(visitor.Texts());
        // Leaves the tip without starting a flight, so that the next round finds the menu again.
        visitor.Press(KeyCode::Back);
        world.Wait(1s);
    }
    Mia().rewardArray.assign(Sky_BrusherProfile::RewardCount, Sky_BrusherProfile::TopTier);
    visitor.Tap("icons/play");
    EXPECT_FALSE(visitor.Sees("Go on"));
}

TEST_F(SkyGameTest, BehindTheResultNoStarIsHeardAndItsArrowLeadsOn) {
    Mia().Games = 3;
    StartFlight();
    // Lets time pass until a source of the sound manager plays the star's clip, and returns at
    // once when it does. False means that the whole time went by without it.
    const auto isChiming = [this](Duration time) {
        const Sound star = GetSound("sky/star");
        return world.Runtime.Loop.RunUntil(
            [&star] {
                bool isHeard = false;
                SoundManager::Instance()->Object().ForEachOwn<SoundSource>([&](const SoundSource& source) {
                    isHeard = isHeard || (source.IsPlaying() && source.GetClip() == star);
                });
                return isHeard;
            },
            time);
    };
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 2min);
    // Shows that stars are heard while flying; without this the silence expected later would prove
    // nothing.
    EXPECT_TRUE(isChiming(20s));
    // Takes the flight past the 30 seconds from which it counts, so that Quit leads to a result.
    world.Wait(35s);
    visitor.Tap("Quit");
    visitor.WaitFor("Continue");
    world.Wait(3s);
    // The two minutes of brushing aren't over yet, so the silence comes from the result and not
    // from a hand that has stopped.
    EXPECT_FALSE(isChiming(20s));
    // A brush that goes on in the menu begins a new flight, and the last expectation waits for the
    // menu.
    world.Brush().Hand().Stop().SwitchOff();
    while (!visitor.Sees("Quit")) visitor.Tap("Continue");  // the day's present
    visitor.Tap("Quit");
    EXPECT_TRUE(
        world.Runtime.Loop.RunUntil([] { return WorldGame::Instance()->GetCurrentScene() == WorldScene::Menu; }, 20s));
}

TEST_F(SkyGameTest, WhoGoesBackFromTheTipCanStillStart) {
    visitor.Tap("icons/play");
    world.Wait(1s);
    visitor.Press(KeyCode::Back);
    // Long enough for a start that was merely delayed to show itself.
    world.Wait(10s);
    EXPECT_EQ(WorldGame::Instance()->GetCurrentScene(), WorldScene::Menu);
    StartFlight();
    EXPECT_EQ(WorldGame::Instance()->GetCurrentScene(), WorldScene::Level);
}

TEST_F(SkyGameTest, TheLastSecondsAreCountedOverEveryWarning) {
    StartFlight();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 3min, {.Speed = Sim::Speed::Fast});
    // Brings the clock to a known second. The 100 ms before each look put it inside the second,
    // and the 900 ms after it complete the step to the next number.
    world.Runtime.Loop.RunUntil([this] { return visitor.Sees("0:09"); }, 3min);
    for (const char* number : {"9", "8", "7"}) {
        world.Wait(100ms);
        EXPECT_TRUE(visitor.Sees(number));
        world.Wait(900ms);
    }
}

// Neither the backend nor the phone keeps what a long break has cost.
TEST_F(SkyGameTest, TiersStayFallenWhenDaysHaveLeftTheirWindow) {
    // Registers a flight, syncs, and expects the merge with the backend to leave the tiers as the
    // phone reckoned them. They are copied before the sync, since the sync may change the array.
    const auto fly = [this] {
        Mia().RegisterGameSession({.Distance = 100});
        const std::vector<int> tiers = Mia().rewardArray;
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
        EXPECT_EQ(Mia().rewardArray, tiers);
        return tiers[Sky_BrusherProfile::Days];
    };
    Mia().brushArray.assign(Sky_BrusherProfile::DayCount, 1);
    Mia().lastBrushDay = Today();
    EXPECT_EQ(fly(), Sky_BrusherProfile::TopTier);
    // 120 days are more than the window of DayCount entries, so all the old days drop out. The
    // flight that follows leaves one brushed day, hence tier 1.
    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + std::chrono::days(120));
    EXPECT_EQ(fly(), 1);
    const std::string& online = world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["GlimmoraSky"];
    EXPECT_EQ(FromJson<Sky_GameData::Record>(online)->reward[Sky_BrusherProfile::Days], 1);
}

TEST_F(SkyGameTest, ARecordThatLacksRewardsGetsAll) {
    const auto fly = [this] {
        Mia().RegisterGameSession({.Distance = 1000});
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
    };
    // Puts a record into the backend first; without one there would be nothing to parse and
    // value() would throw.
    fly();
    // A reference into the backend, so assigning to it changes what the next sync receives, and
    // reading it later shows what that sync has sent.
    std::string& stored = world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["GlimmoraSky"];
    auto record = FromJson<Sky_GameData::Record>(stored).value();
    record.reward = {1};
    stored = ToJson(record);
    fly();
    // The list is back to nine entries. Two flights of 1000 m reach 2000 m, the second tier of the
    // distance, and the 1 that was put in first place is reckoned anew as 0.
    EXPECT_THAT(FromJson<Sky_GameData::Record>(stored)->reward, testing::ElementsAre(0, 1, 2, 0, 0, 0, 0, 0, 0));
}

// Last week's distance was all that the backend knew when both phones began the new week.
TEST_F(SkyGameTest, DistancesOfTwoPhonesAddUpInANewWeek) {
    const auto fly = [this](int distance) {
        Mia().RegisterGameSession({.Distance = distance});
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
    };
    fly(500);
    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + std::chrono::days(7));
    std::string& online = world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["GlimmoraSky"];
    // Plays the second phone: one game more, a brushing date in the new week, 300 m in that week
    // and a total of 500 + 300 = 800. The clock is set before, since Now() gives that date.
    auto record = *FromJson<Sky_GameData::Record>(online);
    ++record.GamesPlayed;
    record.lastBrushDay = ToServerDate(Now());
    record.WeeklyDistance = 300;
    record.Distance += 300;
    online = ToJson(record);
    fly(200);
    // The week gets 300 from the other phone and 200 from this one, without last week's 500. The
    // total is 500 + 300 + 200; keeping the larger of the two records would give 800.
    EXPECT_EQ(Mia().WeeklyDistance, 500);
    EXPECT_EQ(Mia().Distance, 1000);
    EXPECT_TRUE(visitor.Sees("1000 m"));
}

// The game stays open from Saturday to Sunday.
TEST_F(SkyGameTest, TheListOfAWeekForgetsWhoHasFlownOnlyInTheLastOne) {
    ChildStore& store = *ChildStore::Instance();
    for (const char* name : {"Tom", "Lin"}) {
        // Filled in before the move gives it away; Add returns the profile in its new place. The
        // cast relies on the store making profiles of this game's type.
        auto child = store.MakeChild();
        child->Alive = true;
        child->Name = name;
        static_cast<Sky_BrusherProfile&>(*store.Add(std::move(child))).RegisterGameSession({.Distance = 900});
    }
    const auto showList = [this] {
        Mia().RegisterGameSession({.Distance = 300});
        // Makes the menu open as it does after a flight, with the list of the week.
        Sky_GameData::Instance()->IfAfterLevel = true;
        WorldGame::Open(WorldScene::Menu);
        world.Wait(10s);
    };
    showList();
    ASSERT_TRUE(visitor.Sees("Tom"));
    EXPECT_TRUE(visitor.Sees("31 May - 6 June"));
    // From Monday, 1 June, to the Monday after. Only one of the two children flies again, so the
    // other has to leave the list although the profile is still there.
    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + std::chrono::days(7));
    static_cast<Sky_BrusherProfile&>(*store.FindByName("Lin")).RegisterGameSession({.Distance = 100});
    showList();
    EXPECT_TRUE(visitor.Sees("Lin"));
    EXPECT_FALSE(visitor.Sees("Tom"));
}

TEST_F(SkyGameTest, BlueStarsComeToWhoHasFiveAndRedOnesToWhoHasTen) {
    // Builds the stage alone, without menu or profile, so that the number of stars is in the
    // test's hand.
    auto& stage = world.Runtime.Scene.Build(
        nullptr, [](GameObject& root) -> FlightStage& { return root.Add<FlightStage>(Outfit{}, 1.0f); });
    world.Wait(1s);
    const auto& stars = stage.Object().GetBelow<Sky_StarManager>().front()->GetStars();
    stage.GetPlayer().BRAKE = false;
    // The rounds begin with 0, 5 and 10 stars, since five are counted at the end of each.
    for (const std::size_t colours : {1, 2, 3}) {
        std::set<std::size_t> seen;
        for (int i = 0; i < 100; ++i) {
            stage.GetPlayer().Brush = {.IsBrushing = true, .IsBoosted = true};
            world.Wait(100ms);
            for (std::size_t star = 0; star < stars.size(); ++star) {
                // The first three seconds of each round are left out, so that stars placed under
                // the former count can pass. The list holds MaxStar stars of one colour after the
                // other, so the division gives the colour.
                if (i > 30 && stars[star]->Object().IsActive()) seen.insert(star / Sky_StarManager::MaxStar);
            }
        }
        EXPECT_EQ(seen.size(), colours) << stage.GetWorld().StarNum << " stars";
        for (int i = 0; i < 5; ++i) stage.CountStar();
    }
}

TEST_F(SkyGameTest, ChildrenFromTheAccountLookLikeTheirPictures) {
    // A set drops duplicates, so more than one entry means that the children don't all have the
    // same pilot. It doesn't ask for a different one each.
    std::set<int> pilots{Mia().CharacterNum};
    for (const char* name : {"Tom", "Ada", "Ben", "Lin"}) AddChild(name);
    ChildSync::Instance()->SyncAllProfiles();
    world.Wait(10s);
    for (int slot = 0; slot < Sky_GameData::Instance()->Count(); ++slot) {
        pilots.insert(Sky_GameData::Instance()->Get(slot).CharacterNum);
    }
    EXPECT_GT(pilots.size(), 1);
}

TEST_F(SkyGameTest, AVehicleHasToBeEarned) {
    visitor.Tap("Outfit");
    visitor.Tap("vehicle-1");
    visitor.Tap("vehicle-2");
    visitor.WaitFor("Rewards that you still need: 18");
    visitor.Tap("Not yet!");
    world.Wait(1s);
    visitor.Tap("Done");
    EXPECT_EQ(Mia().VehicleNum, 1);
    // Nine rewards at tier 2 add up to the 18 that the vehicle asks for.
    Mia().rewardArray.assign(Sky_BrusherProfile::RewardCount, 2);
    visitor.Tap("Outfit");
    visitor.Tap("vehicle-2");
    visitor.Tap("Done");
    EXPECT_EQ(Mia().VehicleNum, 2);
    Mia().rewardArray.assign(Sky_BrusherProfile::RewardCount, 0);  // a long holiday
    visitor.Tap("Outfit");
    // Choosing the other vehicle first makes the next tap a real choice. The one that is worn,
    // saved by Done before the tiers fell, stays open without any rewards.
    visitor.Tap("vehicle-1");
    visitor.Tap("vehicle-2");
    EXPECT_FALSE(visitor.Sees("Not yet!")) << "it is what Mia wears";
}

TEST_F(SkyGameTest, PagesThatNobodyTouchesComeToRest) {
    Sky_GameData::Instance()->NewUnlockedRewards.fill(true);
    for (const char* page : {"icons/medal", "Outfit"}) {
        // Compares two pictures taken a second apart; the call itself lets that second pass.
        const auto isMoving = [this] {
            const Bitmap before = world.Runtime.Stage.TakePicture();
            world.Wait(1s);
            return world.Runtime.Stage.TakePicture() != before;
        };
        EXPECT_TRUE(isMoving());
        world.Wait(1min);
        EXPECT_FALSE(isMoving()) << "the menu";
        visitor.Tap(page);
        EXPECT_TRUE(isMoving()) << page;
        world.Wait(1min);
        EXPECT_FALSE(isMoving()) << page;
        // Coming back sets the menu moving again, which the first expectation of the next round
        // relies on.
        visitor.Press(KeyCode::Back);
    }
}

TEST_F(SkyGameTest, RewardsAreShownAfterTheQuestionHowTheFirstFlightWas) {
    Sky_GameData::Instance()->GoToRewards = true;
    WorldGame::Open(WorldScene::Menu);
    // Opened before any time passes, so the question is there when the menu would go on to the
    // rewards. GoToRewards has to wait until Exit closes it.
    RecommendationSystem::Instance()->ShowRecommendation({}, AppState::Sky, "Mia", 6);
    world.Wait(10s);
    EXPECT_FALSE(visitor.Sees("Rewards"));
    RecommendationSystem::Instance()->Exit();
    visitor.WaitFor("Rewards");
}

TEST_F(SkyGameTest, ThePagesAreWellInEveryLanguageOnANarrowPhone) {
    world.Runtime.Screen.Resize(443, 960);
    // Six digits and the highest tier make for long texts, on a screen narrower than the 540 of
    // the other tests.
    Mia().Distance = 123'456;
    Mia().rewardArray[Sky_BrusherProfile::Flown] = Sky_BrusherProfile::TopTier;
    const auto look = [](const char* page) { EXPECT_THAT(Sim::FaultsInEveryLanguage(), testing::IsEmpty()) << page; };
    look("menu");
    for (const auto& [way, back] : {std::pair("icons/medal", "Back"), std::pair("Outfit", "Done"),
                                    std::pair("icons/settings", "OK"), std::pair("icons/info", "")}) {
        visitor.Tap(way);
        world.Wait(1s);
        look(way);
        if (std::string_view(way) == "icons/medal") {
            visitor.Tap("Reward 2");
            world.Wait(1s);
            look("a reward");
            visitor.Tap("OK");
        }
        if (*back != 0) visitor.Tap(back);
        world.Wait(1s);
    }
}

// The flight as an app of its own, where children come one after the other.
struct SkyEditionTest : BackendTest {
    SkyEditionTest()
        : BackendTest({.Edition = "Glimmora Sky", .Rooms = {AddAccount, AddProfiles, AddSession, AddSky}}) {
        SignUp();
        for (const char* name : {"Mia", "Tom"}) AddChild(name);
        world.Hook.Reset();
        // Both children are there but none is chosen, so each test begins at the list of names.
        world.Visitor.WaitFor("Tom", 30s);
        world.Wait(2s);
    }
};

TEST_F(SkyEditionTest, NobodySeesWhatIsNewToAnotherChild) {
    const Visitor& visitor = world.Visitor;
    visitor.Tap("Tom");
    visitor.WaitFor("icons/medal", 20s);
    // The marks lie in the game data that all children share, not in a profile. Going back to the
    // list has to clear them, or the next child would see them.
    Sky_GameData::Instance()->NewUnlockedRewards.fill(true);
    world.Wait(2s);
    visitor.Tap("Back");
    visitor.WaitFor("Mia", 20s);
    EXPECT_THAT(Sky_GameData::Instance()->NewUnlockedRewards, testing::Each(false));
    world.Wait(2s);
    visitor.Tap("New");
    visitor.Tap("Back");
    EXPECT_FALSE(visitor.Sees("Do you want to keep your changes?")) << "nobody has changed anything";
    EXPECT_TRUE(visitor.Sees("Mia"));
}

}  // namespace
}  // namespace App
