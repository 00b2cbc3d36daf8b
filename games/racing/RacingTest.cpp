/*
 * Plays the racing game from its menu to the finish in a simulated world, with a visitor who taps
 * on texts, brushes held by simulated hands, and a backend whose records can be read and
 * rewritten. A test goes through the garage to a track, switches the motors on and lets Drive
 * brush as the road asks. It then compares the race, the profile on the phone and the backend's
 * record of Mia. Many tests also cut the network, restart the app or let the phone sleep, to see
 * that coins and purchases are counted once.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <array>
#include <functional>
#include <map>
#include <string>
#include <utility>

#include "app/session/PlayTest.h"
#include "app/session/SharedUI.h"
#include "app/shell/SoundManager.h"
#include "engine/audio/SoundSource.h"
#include "engine/audio/Sounds.h"
#include "games/racing/Racing.h"
#include "games/racing/RacingLogic.h"
#include "games/racing/RacingSettingsHolder.h"
#include "sim/backend/FiledBrushing.h"
#include "sim/world/EveryLanguage.h"
#include "sim/world/SoundCount.h"

namespace App {
namespace {

using testing::AllOf;
using testing::ElementsAre;
using testing::Ge;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Le;
using testing::Pair;
using testing::SizeIs;
using testing::UnorderedElementsAre;

// Starts in the game's menu with the first player's brush in hand.
struct RacingTest : testing::Test {
    RacingTest() {
        world.Open(AppState::Game9);
        world.TakeBrush(1);
    }

    // The wait lets the screen react before the next tap. A test that wants two quick taps calls
    // the visitor directly.
    void Tap(std::string_view what) {
        world.Visitor.Tap(what);
        world.Wait(600ms);
    }
    // Switches on both brushes, also when one child plays alone.
    void SwitchMotorsOn() {
        for (const int player : {1, 2}) world.Brush(player).Hand().SwitchOn();
        world.Wait(1s);
    }
    // Mia, and Tom with a brush of his own.
    void ChooseTwo() {
        BrusherProfile& tom = GameData::Instance()->Profiles[1];
        tom.Alive = true;
        // ACallLeavesBothRacersTheirBrushesAndTheirBrushing finds Tom's filed brushing by this id.
        tom.Name = tom.displayName = tom.profileID = "Tom";
        Tap("Two players");
        world.TakeBrush(2);
        Tap("Tom");
    }
    // Null until the race's scene is loaded, so a test must have reached the race before it calls
    // anything on the result.
    RacingLogic* Race() const {
        const GameObject* scene = world.Runtime.Scene.Find("Racer_GameplayScene");
        return scene != nullptr ? scene->Get<RacingLogic>() : nullptr;
    }
    // How far the menu's tune has played, or 0 if none of the sound manager's sources holds it.
    static float GetSecondsOfMenuTune() {
        float seconds = 0;
        SoundManager::Instance()->Object().ForEachOwn<SoundSource>([&seconds](const SoundSource& source) {
            if (source.GetClip() == GetSound("race/Menu_Happy Kids 03")) seconds = source.GetTime();
        });
        return seconds;
    }
    // Children who brush the side that their road asks for.
    void Drive(Duration time) {
        const GameSessionManager& session = *GameSessionManager::Instance();
        // The time to drive counts from the start of the race and not from the tap on the track.
        world.Runtime.Loop.RunUntil(
            [&session] { return session.GetGamePhase() >= GameSessionManager::GameState::INGAME; }, 30s);
        for (; time > Duration(); time -= 100ms) {
            const int players = RacingSettingsHolder::Instance()->GetPlayerCount();
            for (int player = 0; player < players; ++player) {
                const Direction side = Race()->GetDrive(player).GetWantedSide();
                // A hand gets a new stroke only when the wanted side changes. The exchange notes
                // the new side and gives back the old one, so the same side twice in a row is
                // skipped and the stroke goes on.
                if (std::exchange(brushed[player], side) == side) continue;
                // The simulated brush numbers its directions one higher than the game does.
                const auto brushing = static_cast<Sim::Direction>(static_cast<int>(side) + 1);
                world.Brush(player + 1).Hand().Stop().Brush(brushing, 1min);
            }
            world.Wait(100ms);
        }
    }

    // The car has yet to roll to the finish.
    void DriveUntilTheTimeIsUp() {
        // Stops in the gap between the end of the time and the end of the race, where the tests of
        // the backend need to be.
        Drive(1min + 50s);
        world.Brush().Hand().Stop();
        world.Runtime.Loop.RunUntil([] { return GameSessionManager::Instance()->IsGameFinished(); }, 20s);
        world.Wait(1s);
        ASSERT_FALSE(Race()->HasEnded());
    }
    // What the backend keeps of Mia.
    std::string& Stored() const {
        // Gives a reference, so a test can also write to it and play the part of another phone.
        return world.Backend.Kids.FindFamily("anna@example.com")->Find("Mia")->scores["MiniGames"];
    }
    // A record that can't be read counts as an empty one.
    MXAPI_GameDataModel::MolarixApp Online() const {
        return FromJson<MXAPI_GameDataModel::MolarixApp>(Stored()).value_or(MXAPI_GameDataModel::MolarixApp());
    }

    // The main menu is an empty scene, there so that tests can leave the game for it.
    TestPlay play{{AddRacing, [](AppScenes& app) { app.Add(AppState::MainMenu, [](GameObject&) {}); }}};
    // Refers into play, so it has to be declared after it.
    Sim::World& world = play.World;
    // The side that each hand was last told to brush. It outlives a call of Drive, so a test that
    // ends the strokes in another way must set it back to NONE, or Drive takes them for still
    // going on.
    std::array<Direction, 2> brushed{Direction::NONE, Direction::NONE};
};

TEST_F(RacingTest, AChildRacesEarnsBuysAndKeepsEverything) {
    Tap("One player");
    Tap("Let's go!");
    Tap("Pirate");
    Tap("<b>New track</b><br>You still need 40 coins. Race and collect more!");  // goes away
    SwitchMotorsOn();
    Tap("Winter");
    Drive(2min + 15s);
    ASSERT_TRUE(Race()->HasEnded());
    const int earned = TestPlay::Child().BH_CoinsCollected;
    EXPECT_GT(earned, 40);
    EXPECT_EQ(TestPlay::Child().GamesPlayed, 1);
    // A coin is worth 5 points and a jump 10, so what is left after the coins comes from the
    // jumps. With 50 coins and 300 points, 50 would be left for five jumps; the bounds allow three
    // to eight.
    const int forJumps = TestPlay::Child().highScores[GameIndex(AppState::Game9)] - 5 * earned;
    EXPECT_THAT(forJumps, AllOf(Ge(30), Le(80))) << "ten for each";
    EXPECT_THAT(world.Backend.Sdk.Sessions(), SizeIs(1));

    const float heard = GetSecondsOfMenuTune();
    world.Visitor.Press(KeyCode::Back);  // from the present
    world.Wait(600ms);
    world.Visitor.Press(KeyCode::Back);
    world.Wait(5s);
    EXPECT_GT(GetSecondsOfMenuTune(), heard) << "it goes on";
    Tap("One player");
    Tap("Sticker");
    Tap("Sticker 2");
    Tap("Let's go!");
    Tap("Pirate");
    Tap("OK");
    EXPECT_EQ(TestPlay::Child().BH_CoinsCollected, earned - 40);

    // The app starts anew, so what follows has to come from what was kept.
    world.Hook.Reset();
    world.Wait(5s);
    const BrusherProfile& child = GameData::Instance()->Profiles.front();
    EXPECT_EQ(child.BH_CoinsCollected, earned - 40);
    // Track 0 is the default that was written down with the first purchase, and 2 is Pirate.
    EXPECT_THAT(child.BH_LevelsUnlocked, ElementsAre(0, 2));
    EXPECT_THAT(child.BH_CarLoadout, ElementsAre("0*0*2*5"));
}

// The brush hangs up before the track is chosen and is switched on again just before the tap. The
// tap must not be lost: the race has to load once the brush is back.
TEST_F(RacingTest, ATrackWaitsForTheBrushThatIsOnItsWay) {
    Tap("One player");
    Tap("Let's go!");
    world.Brush().HangUp();
    world.Wait(1s);
    world.Brush().Hand().SwitchOn();
    Tap("Winter");
    EXPECT_TRUE(world.Runtime.Loop.RunUntil([this] { return Race() != nullptr; }, 30s))
        << testing::PrintToString(world.Visitor.Texts());
}

TEST_F(RacingTest, APurchaseOutlivesTheNetwork) {
    TestPlay::Child().BH_CoinsCollected = 50;
    GameSessionManager::Instance()->SaveDataToServerAndSync();
    Tap("One player");
    Tap("Let's go!");
    Tap("Pirate");
    world.Line.Delay = 2s;
    Tap("OK");
    // Tap has waited 600 ms and the line takes 2 s, so the purchase is still on its way when the
    // line breaks.
    world.Line.IsDown = true;  // while the backend is being told
    world.Wait(10s);
    Tap("Summer");
    // Pirate's 40 have left 10 of the 50 coins, and Summer costs 60, so 50 are missing.
    Tap("<b>New track</b><br>You still need 50 coins. Race and collect more!");

    // The line is still down, so the coins and the track can only come from the phone.
    world.Hook.Reset();
    world.Wait(5s);
    EXPECT_EQ(GameData::Instance()->Profiles.front().BH_CoinsCollected, 10);
    EXPECT_THAT(GameData::Instance()->Profiles.front().BH_LevelsUnlocked, ElementsAre(0, 2));

    world.Line.IsDown = false;
    // After the restart nobody has been chosen, so Mia is made the active child before the sync.
    GameData::Instance()->ActiveProfileIndex = 0;
    GameSessionManager::Instance()->SaveDataToServerAndSync();
    world.Wait(10s);
    EXPECT_EQ(GameData::Instance()->Profiles.front().BH_CoinsCollected, 10);
    EXPECT_THAT(Stored(), HasSubstr("\"BH_CoinsCollected\":10"));
    EXPECT_THAT(Stored(), HasSubstr("\"BH_LevelsUnlocked\":[0,2]"));
}

// Both phones start from 80 coins and buy the same track and car for 40 and 30. Taking off 70 for
// each phone would leave -60; paid once, they leave 10.
TEST_F(RacingTest, WhatIsBoughtOnTwoPhonesIsPaidOnceThoughTheGameIsDeleted) {
    TestPlay::Child().BH_CoinsCollected = 80;
    GameSessionManager::Instance()->SaveDataToServerAndSync();
    world.Wait(5s);
    Tap("One player");
    Tap("Let's go!");
    Tap("Pirate");
    world.Runtime.Phone.SetOnline(false);
    Tap("OK");
    ASSERT_TRUE(RacingSettingsHolder::Instance()->Buy(RaceItem::Car, 2, 1));
    // Plays the other phone, which has told the backend of the same two purchases while this one
    // was offline.
    auto record = Online();
    record.BH_CoinsCollected -= 70;
    record.BH_LevelsUnlocked = {0, 2};
    record.BH_CarsUnlocked = {0, 1, 2};
    Stored() = ToJson(record);
    GameData::Instance()->SAVE();

    // The sync has to work out what was paid without the game's own files; the assertion makes
    // sure that they are gone.
    play.DeletePack(AppState::Game9);
    ASSERT_TRUE(CarCatalogue::Read().cars.empty());
    world.Runtime.Phone.SetOnline(true);
    GameSessionManager::Instance()->SaveDataToServerAndSync();
    world.Wait(10s);
    const BrusherProfile& mia = GameData::Instance()->Profiles.front();
    EXPECT_EQ(mia.BH_CoinsCollected, 10);
    EXPECT_THAT(mia.BH_LevelsUnlocked, ElementsAre(0, 2));
    EXPECT_THAT(mia.BH_CarsUnlocked, ElementsAre(0, 1, 2));
}

TEST_F(RacingTest, TwoRaceEachOther) {
    BrusherProfile& tom = GameData::Instance()->Profiles[1];
    tom.Alive = true;
    tom.Name = tom.displayName = "Tom";
    world.Brush(2).Rssi = Sim::Peripheral::OutOfReach;
    Tap("Two players");
    Tap("Tom");
    const char* missing = "[P2]\n\nI can't find the toothbrush. Wake it up and tap the brush at the top right.";
    EXPECT_FALSE(world.Visitor.Sees(missing)) << "it is still being looked for";
    world.Visitor.WaitFor(missing, 2min);
    world.Wait(20s);
    // From here on the brush is in reach, and the message has to go away without a tap.
    world.Brush(2).Rssi = -50;  // woken up, as the message says
    EXPECT_TRUE(world.Runtime.Loop.RunUntil([&] { return !world.Visitor.Sees(missing); }, 30s));
    EXPECT_EQ(world.Sdk.GetConnectionState(2), UIKit::ConnectionState::Ready);
    Tap("Tom");
    Tap("Let's go!");
    // One tap for each player's garage.
    Tap("Let's go!");
    Tap("Winter");
    world.Visitor.WaitFor("[P1]\n\nSwitch your toothbrush on!");
    SwitchMotorsOn();
    Drive(30s);
    // Alerts count players from 0, while brushes count from 1.
    for (const int player : {0, 1}) SharedUI::Instance()->ShowBrushAlert(player == 0 ? "Mia!" : "Tom!", player);
    EXPECT_TRUE(world.Visitor.Sees("Mia!") && world.Visitor.Sees("Tom!")) << "each has words of their own";
    world.Brush(2).Hand().Stop();  // Tom has had enough
    for (int i = 0; i < 120; ++i) {
        // Noting the wanted side beforehand makes Drive skip Tom's hand, so he stays idle while
        // Mia brushes on. The side may change at any time, hence 120 short drives, 12 seconds in
        // all, instead of a long one.
        brushed[1] = Race()->GetDrive(1).GetWantedSide();
        Drive(100ms);
    }
    EXPECT_GT(Race()->GetDrive(0).GetX(), Race()->GetDrive(1).GetX() + 10);

    Tap("Quit");  // after more than a quarter of the time it counts
    world.Wait(10s);
    EXPECT_TRUE(world.Visitor.Sees("2nd"));
    EXPECT_THAT(world.Visitor.Texts(), testing::Not(testing::Contains(testing::EndsWith("/10"))))
        << "Mia's present still hides her tokens, and Tom has got none";
    EXPECT_EQ(GameData::Instance()->Profiles[1].GamesPlayed, 1);

    EXPECT_GE(world.Backend.Kids.FindFamily("anna@example.com")->Find("Mia")->tokens, 10)
        << "her present, which she has not closed";
    Tap("Continue");  // one of them has seen enough
    world.Wait(3s);
    EXPECT_FALSE(world.Visitor.Sees("One player"));
    // The number of screens left to close isn't fixed, so it taps for as long as there is a
    // button, three times at most.
    for (int i = 0; i < 3 && world.Visitor.Sees("Continue"); ++i) Tap("Continue");
    world.Wait(3s);
    EXPECT_TRUE(world.Visitor.Sees("One player"));

    world.Open(AppState::Game9);  // as whoever goes on to another game without the main menu
    // Opening the game again has to undo the choice of two players, or the second brush would stay
    // taken.
    EXPECT_TRUE(world.Hook.IsSinglePlayer());
    EXPECT_EQ(world.Sdk.GetConnectionState(2), UIKit::ConnectionState::None) << "the brush is free for player 1";
}

TEST_F(RacingTest, ACallLeavesBothRacersTheirBrushesAndTheirBrushing) {
    // Mia's id is needed below to tell whose brushing was filed, and she has it only after an
    // answer from the backend.
    GameSessionManager::SaveDataToServerAndSync();  // whose answer brings Mia's id
    world.Wait(5s);
    const std::string mia = TestPlay::Child().profileID;
    ASSERT_FALSE(mia.empty());
    ChooseTwo();
    Tap("Let's go!");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    Drive(20s);
    world.Runtime.Phone.SetPaused(true);
    world.Wait(10min);
    world.Runtime.Phone.SetFocus(true);
    world.Wait(20s);
    // The strokes last a minute and ran out during the ten minutes of the call. Without this,
    // Drive would not begin them again until the road asks for another side.
    brushed.fill(Direction::NONE);
    Drive(40s);
    Tap("Quit");
    world.Wait(20s);
    std::map<std::string, std::string> brushes;
    for (const std::string& id : world.Backend.Sdk.Sessions()) {
        const Sim::FiledBrushing brushing = Sim::FiledBrushing::Read(world.Backend.Sdk.Session(id)).value();
        // A second session for the same child would not be inserted, and so shows that the call
        // has split the brushing.
        EXPECT_TRUE(brushes.emplace(brushing.profile, brushing.molarix_id).second)
            << "one brushing, in spite of the call";
        // 20 seconds before the call and 40 after it make 60; the ten minutes between them must
        // not count.
        EXPECT_THAT(brushing.Seconds(), AllOf(Ge(55), Le(65))) << brushing.profile;
    }
    EXPECT_THAT(brushes, UnorderedElementsAre(Pair(mia, world.Brush(1).GetSerialNumber()),
                                              Pair("Tom", world.Brush(2).GetSerialNumber())));
}

TEST_F(RacingTest, ASecondTapLeavesTheOtherPlayerTheirGarage) {
    ChooseTwo();
    // Taps without the usual wait, so that the second one comes while the first is still being
    // handled. It must not confirm the other player's garage.
    for (int taps = 0; taps < 2; ++taps) world.Visitor.Tap("Let's go!");
    world.Wait(1s);
    EXPECT_FALSE(world.Visitor.Sees("Where shall we race?"));
    Tap("Let's go!");
    EXPECT_TRUE(world.Visitor.Sees("Where shall we race?"));

    TestPlay::Child().BH_CoinsCollected = 120;
    Tap("Underwater");
    Tap("OK");
    const auto& settings = *RacingSettingsHolder::Instance();
    // The submarine comes with the track. It belongs to the one who paid, even though both race
    // there.
    EXPECT_TRUE(settings.IsAvailable(RaceItem::Car, RacingSettingsHolder::Submarine, 1)) << "Mia has paid";
    EXPECT_FALSE(settings.IsAvailable(RaceItem::Car, RacingSettingsHolder::Submarine, 2));
}

TEST_F(RacingTest, BothRacersHearWhatTheyDoWrong) {
    ChooseTwo();
    Tap("Let's go!");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    Drive(5s);
    // Counting begins after five seconds of proper brushing.
    const Sim::SoundCount keepBrushing(world.Runtime, "voice/EN/27_EN");
    const Sim::SoundCount notSoHard(world.Runtime, "voice/EN/34_EN");
    // The stroke outlasts the 30 seconds of listening, so the first player presses too hard
    // throughout while the second doesn't brush at all.
    world.Brush(1).Hand().Stop().Brush(Sim::Direction::Up, 1min, {.Newtons = Sim::Stroke::TooHard});
    world.Brush(2).Hand().Stop();
    world.Wait(30s);
    EXPECT_GT(notSoHard.Get(), 4);
    EXPECT_GT(keepBrushing.Get(), 4);
}

TEST_F(RacingTest, OnlyACarWhoseBrushIsMissedHopsAtARock) {
    Tap("One player");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    Drive(6s);
    const GameObject& car = *world.Runtime.Scene.Find("PlayerCar");
    // Watches the car's height for up to two seconds and gives up at the first change.
    const auto isStill = [&] {
        const float y = car.Transform.Position.Y;
        for (int i = 0; i < 20; ++i) {
            world.Wait(100ms);
            if (car.Transform.Position.Y != y) return false;
        }
        return true;
    };
    // Both checks mean something only while the car is at a rock, which six seconds of driving
    // have to bring about.
    ASSERT_EQ(Race()->GetDrive(0).GetTask(), RaceDrive::Task::OBSTACLE);
    EXPECT_TRUE(isStill());
    world.Brush().Hand().Stop();
    world.Wait(1s);
    EXPECT_FALSE(isStill());
}

// The brush stops at 1:50. Nine seconds later the car must still be rolling, and after 20 more it
// must have arrived, with the race counted.
TEST_F(RacingTest, WhoStopsWhenTheTimeIsUpStillGetsToTheFinish) {
    Tap("One player");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    Drive(1min + 50s);
    world.Brush().Hand().Stop();
    world.Wait(9s);
    EXPECT_FALSE(Race()->HasEnded());
    world.Wait(20s);
    EXPECT_TRUE(Race()->HasEnded());
    EXPECT_EQ(TestPlay::Child().GamesPlayed, 1);
}

// The motor runs but no side is brushed. The race still ends within three minutes, without coins
// or a present.
TEST_F(RacingTest, WhoNeverBrushesRollsToTheFinishAndGetsNothing) {
    Tap("One player");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    world.Wait(3min);
    EXPECT_TRUE(Race()->HasEnded());
    EXPECT_EQ(TestPlay::Child().BH_CoinsCollected, 0);
    EXPECT_FALSE(world.Visitor.Sees("A present for you!"));
}

TEST_F(RacingTest, TheCoinsOfARaceOutliveAnotherPhone) {
    GameSessionManager::SaveDataToServerAndSync();
    Tap("One player");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    // Read before this race is filed, so this copy knows nothing of it.
    auto read = Online();  // by another phone, which writes when this one has
    DriveUntilTheTimeIsUp();
    // The race is filed as soon as the time is up, before the car reaches the finish.
    EXPECT_EQ(Online().GamesPlayed, 1) << "this one may be locked at any moment";
    world.Wait(20s);
    ASSERT_TRUE(Race()->HasEnded());
    const int earned = TestPlay::Child().BH_CoinsCollected;
    EXPECT_EQ(Online().BH_CoinsCollected, earned);
    ++read.GamesPlayed;
    read.TotalDownTime += 20;
    read.BH_CoinsCollected += 3;
    // Overwrites the record with the old copy plus the other phone's own race. This phone has to
    // notice that its race is missing and add it again: one game from each makes 2, and the coins
    // are the sum of both.
    Stored() = ToJson(read);
    world.Wait(1min);
    EXPECT_EQ(Online().GamesPlayed, 2);
    EXPECT_EQ(Online().BH_CoinsCollected, earned + 3);
}

// Goes through five ways to end a race in one world. The backend must have each race once, with
// the same coins as the phone.
TEST_F(RacingTest, ARaceReachesTheBackendHoweverItEnds) {
    struct Case {
        const char* What;
        bool IsTimeUp;
        std::function<void()> End;
    };
    int races = 0;
    for (const auto& [what, isTimeUp, end] : {Case{"left early", false, [this] { Tap("Quit"); }},
                                              {"left when the time is up", true, [this] { Tap("Quit"); }},
                                              {"locked then", true, [this] { world.LetPhoneSleep(10h); }},
                                              {"killed then", true, [this] { world.Hook.Reset(); }},
                                              {"closed then", true, [this] {
                                                   world.Runtime.Phone.Quitting.Raise();
                                                   world.Hook.Reset();
                                               }}}) {
        SCOPED_TRACE(what);
        // Leaves whatever state the last ending left behind, and starts the game afresh.
        world.Open(AppState::MainMenu);
        world.Open(AppState::Game9);
        world.TakeBrush(1);
        Tap("One player");
        Tap("Let's go!");
        SwitchMotorsOn();
        Tap("Winter");
        // The hands have been taken off or their strokes have run out since the last round, so
        // Drive must not rely on what it noted.
        brushed.fill(Direction::NONE);
        isTimeUp ? DriveUntilTheTimeIsUp() : Drive(40s);
        end();
        world.Wait(30s);
        // The count goes on through the rounds, so a race filed twice shows up just as a lost one
        // does.
        EXPECT_EQ(Online().GamesPlayed, ++races);
        EXPECT_EQ(Online().BH_CoinsCollected, GameData::Instance()->Profiles.front().BH_CoinsCollected);
    }
}

// After 20 seconds the race has given coins, but too little of it was driven for them to be kept.
// The 40 seconds in other tests are enough.
TEST_F(RacingTest, LeavingEarlyCountsForNothing) {
    Tap("One player");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Lava");
    Drive(2s);
    EXPECT_TRUE(world.Runtime.Scene.Find("Coin")->Get<SpriteRenderer>()->Sprite) << "coins are seen";
    Drive(18s);
    EXPECT_GT(Race()->GetCoins(0), 0);
    Tap("Quit");
    world.Wait(5s);
    EXPECT_TRUE(world.Visitor.Sees("One player"));
    EXPECT_EQ(TestPlay::Child().BH_CoinsCollected, 0);
    EXPECT_EQ(TestPlay::Child().GamesPlayed, 0);
}

TEST_F(RacingTest, ClosingTheAppCountsAsLeaving) {
    Tap("One player");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    Drive(40s);
    // Raised twice, since closing must not pay out or count a second time; the coins below have to
    // equal those of the race.
    for (int times = 0; times < 2; ++times) world.Runtime.Phone.Quitting.Raise();
    EXPECT_EQ(TestPlay::Child().GamesPlayed, 1);
    EXPECT_GT(TestPlay::Child().BH_CoinsCollected, 0);
    EXPECT_EQ(TestPlay::Child().BH_CoinsCollected, Race()->GetCoins(0));
    world.Wait(2s);
    EXPECT_GE(world.Backend.Kids.FindFamily("anna@example.com")->Find("Mia")->tokens, 10) << "her present";
}

TEST_F(RacingTest, LeftOpenInTheEveningItIsOverNextMorning) {
    Tap("One player");
    Tap("Let's go!");
    SwitchMotorsOn();
    Tap("Winter");
    Drive(40s);
    // Music is told from other sounds by its looping.
    const auto isMusicPlaying = [] {
        return std::ranges::any_of(SoundManager::Instance()->Object().GetBelow<SoundSource>(),
                                   [](const SoundSource* source) { return source->Loops && source->IsPlaying(); });
    };
    // Shows that the check does find the music, without which its silence next morning would prove
    // nothing.
    EXPECT_TRUE(isMusicPlaying());
    world.LetPhoneSleep(10h);
    world.Wait(20s);
    EXPECT_EQ(AppSystem::GetCurrentState(), AppState::MainMenu);
    EXPECT_GT(TestPlay::Child().BH_CoinsCollected, 0);
    EXPECT_FALSE(isMusicPlaying());
}

TEST_F(RacingTest, EveryTextHasItsPlaceInEveryLanguage) {
    // A wide screen of 16:9 and a narrower one of 4:3. Each round ends in the game's menu, where
    // the next one begins.
    for (const auto& [width, height] : {std::pair(1280, 720), std::pair(1024, 768)}) {
        world.Runtime.Screen.Resize(width, height);
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
        Tap("Two players");
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
        Tap("Back");
        Tap("One player");
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
        Tap("Let's go!");
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
        Tap("Back");
        Tap("Back");
    }
    // Forgetting what was viewed brings the tutorial back, which the rounds above didn't show.
    TestPlay::Child().tutorialViewed.clear();
    Tap("One player");
    Tap("Let's go!");
    // The tap on the fifth page leaves the tutorial for the choice of track.
    for (int page = 1; page <= 5; ++page) {
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << "page " << page << " of the tutorial";
        Tap("icons/forward");
    }
    EXPECT_TRUE(world.Visitor.Sees("Where shall we race?"));
    EXPECT_EQ(TestPlay::Child().tutorialViewed[GameIndex(AppState::Game9)], 1);
}

}  // namespace
}  // namespace App
