/*
 * Plays the magic game from the menu to the result in a simulated world with brush, hand, server
 * and clock, and checks what the child sees and what is kept. Most scenarios open the menu, begin
 * a level and let the hand brush while the world waits. Mia() is the profile in the running app,
 * which tests also write to when they need a certain past, and Level() is null as long as no level
 * runs. StoredOnline looks at the server's side of the same child.
 */
#include "games/magic/Magic.h"

#include <string>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/shell/Localization.h"
#include "app/shell/Texts.h"
#include "games/frame/ChildSync.h"
#include "games/frame/WorldGame.h"
#include "games/shooter/HeroFigure.h"
#include "games/shooter/ShooterTest.h"
#include "sim/world/EveryLanguage.h"
#include "sim/world/SoundCount.h"

namespace App {
namespace {

using namespace std::chrono;
using testing::ElementsAre;
using testing::HasSubstr;

struct MagicTest : ShooterTest {
    MagicTest() : ShooterTest(AddMagic, AppState::Magic) {}

    // The server keeps the result under another name than the phone, whose settings use
    // Magic_GameData.
    std::string StoredOnline() {
        return world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["GlimmoraMagic"];
    }
};

TEST_F(MagicTest, AGoodBrushingBeatsThemAllAndIsKept) {
    OpenMenu();
    Begin();
    BrushWell(120);
    // Noted while the level is there, as the measure for the profile and for the server's copy.
    const int kills = Level()->GetKills();
    EXPECT_GT(kills, 40);
    visitor.WaitFor("Continue", 20s);
    EXPECT_EQ(Mia().Games, 1);
    EXPECT_EQ(Mia().totalEnemiesKilled, kills);
    // One entry for each of nine goals, 1 when it is reached: after a first good round those at 1,
    // 3 and 8 are still open.
    EXPECT_EQ(Mia().Progress.rewards, (std::vector{1, 0, 1, 0, 1, 1, 1, 1, 0}));
    // 120 s shared among four sides are 30 s each.
    for (const float seconds : Mia().ValidTime) EXPECT_NEAR(seconds, 30, 1.5f);
    world.Wait(5s);
    EXPECT_THAT(StoredOnline(), HasSubstr("\"totalEnemiesKilled\":" + std::to_string(kills)));
}

TEST_F(MagicTest, PagesThatNobodyTouchesComeToRest) {
    OpenMenu();
    EXPECT_TRUE(IsMoving());
    world.Wait(1min);
    EXPECT_FALSE(IsMoving());
    Begin();
    BrushWell(120);
    visitor.WaitFor("Continue", 20s);
    EXPECT_TRUE(IsMoving());
    world.Wait(1min);
    EXPECT_FALSE(IsMoving()) << "also behind the result";
    visitor.Tap("Continue");
    EXPECT_TRUE(IsMoving());
}

TEST_F(MagicTest, WhoLeavesAtOnceLeavesNothing) {
    OpenMenu();
    Begin();
    visitor.WaitFor("Keep brushing!", 4s);
    BrushWell(20);
    // Five kills bring one coin, and the division drops the rest: 7 kills make 1 coin, 10 make 2.
    EXPECT_EQ(MiniGameNuboTokenManagement::Instance()->GetCoinsCollected(), Level()->GetKills() / 5);
    visitor.Tap("Quit");
    // After 20 s the way leads straight back to the menu and no game is counted. The 60 s further
    // down are enough for the result page and a counted game.
    visitor.WaitFor("Mia", 20s);
    EXPECT_EQ(Mia().Games, 0);
    EXPECT_EQ(Mia().totalEnemiesKilled, 0);
    Begin();
    BrushWell(60);
    visitor.Tap("Quit");
    visitor.WaitFor("Continue", 20s);
    EXPECT_EQ(Mia().Games, 1);
}

TEST_F(MagicTest, HasteStunsTheHeroAndOneSideAloneIsNotEnough) {
    OpenMenu();
    Begin();
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Left, 20s, {.Speed = Sim::Speed::Fast});
    world.Wait(20s);
    EXPECT_EQ(Level()->GetKills(), 0);
    auto& hero = *world.Runtime.Scene.Find("Hero")->Get<HeroFigure>();
    // The shock of the first call has to outlast the second one, which comes without the argument.
    hero.Hurt(true);
    hero.Hurt();
    EXPECT_TRUE(hero.Object().Find("Shock")->IsActive()) << "whoever else hits it";
    // The hasty 20 s count for the side as well, so some 10 s more fill its 30 s, within the 12 s
    // allowed below. All waits from here on take at most 12 + 3 + 8 + 60 + 4 = 87 s, so the hand
    // is still brushing at the last check.
    world.Brush().Hand().Brush(Sim::Direction::Left, 90s);
    visitor.WaitFor("Left is done!", 12s);
    visitor.WaitFor("Now another side!", 3s);
    world.Wait(8s);
    const int kills = Level()->GetKills();
    EXPECT_GT(kills, 2);
    world.Wait(60s);
    EXPECT_EQ(Level()->GetKills(), kills) << "this side was done";
    for (int i = 0; i < 4; ++i) {
        EXPECT_TRUE(visitor.Sees("Now another side!")) << "all the time";
        world.Wait(1s);
    }
}

TEST_F(MagicTest, WhoBrushesSlowlyAndThenStopsIsNotRemindedTwiceAtOnce) {
    OpenMenu();
    Begin();
    // The slow stroke ends after 3.5 s, so the reason for the reminder changes from slowness to
    // rest while the first one may still be fresh.
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Left, 3500ms, {.Speed = Sim::Speed::Slow}).Pause(1min);
    std::vector<int> reminders;  // in tenths of a second
    bool wasReminded = false;
    for (int now = 0; now < 150; ++now) {
        const bool isReminded = visitor.Sees("Keep brushing!");
        // Notes the moment at which the words appear; as long as they stay, no further entry is
        // made.
        if (isReminded && !wasReminded) reminders.push_back(now);
        wasReminded = isReminded;
        world.Wait(100ms);
    }
    // ASSERT ends the test here, since the next line reads the second entry.
    ASSERT_GE(reminders.size(), 2);
    // 49 tenths stand for a gap of 5 s, less one step of the sampling.
    EXPECT_GE(reminders[1] - reminders[0], 49) << testing::PrintToString(reminders);
}

TEST_F(MagicTest, WhoGoesBackFromTheTipStaysInTheMenu) {
    OpenMenu();
    // With one game behind it the child meets a tip after play, where a beginner gets explanations
    // with a Next button.
    Mia().Games = 1;
    visitor.Tap("icons/play");
    visitor.WaitFor("Tap to go on!");
    visitor.Press(KeyCode::Back);
    // Long enough for a start that was merely delayed to show itself.
    world.Wait(10s);
    EXPECT_EQ(WorldGame::Instance()->GetCurrentScene(), WorldScene::Menu);
    Begin();
}

// The other phone knows nothing of this week yet.
TEST_F(MagicTest, LastWeeksBestScoreDoesNotComeBack) {
    // 26 December 2026 is a Saturday. One day later a new week has begun, so the week's score
    // starts again at 50, while the best of all stays 900.
    const Instant saturdayEvening = sys_days(2026y / December / 26) + 18h;
    world.Runtime.Loop.SetUtc(saturdayEvening);
    OpenMenu();
    const auto play = [this](int score) {
        Mia().RegisterBrushSession(score, score, {}, {}, 120);
        // The wait lets the server answer, for its answer is what could bring the old 900 back
        // into the new week.
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
    };
    play(900);
    world.Runtime.Loop.SetUtc(saturdayEvening + days(1));
    play(50);
    EXPECT_EQ(Mia().WeeklyScore, 50);
    EXPECT_EQ(Mia().Score, 900);
}

// It has not brushed for long enough to bring it a day.
TEST_F(MagicTest, ThisWeeksScoreOfAShortRoundIsThereOnTheNextVisit) {
    OpenMenu();
    Begin();
    BrushWell(40);
    // After 40 s nobody brushes any more, and the round has to reach its end by itself.
    visitor.WaitFor("Continue", 2min);
    const int score = Mia().WeeklyScore;
    EXPECT_GT(score, 0);
    LeaveGame();
    OpenGame();
    EXPECT_EQ(Mia().WeeklyScore, score);
    LeaveGame();
    // Seven days later it is another week, whatever day the test began on.
    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + days(7));
    OpenGame();
    EXPECT_EQ(Mia().WeeklyScore, 0);
}

// What is missing for the second place is reached, and the place opens.
TEST_F(MagicTest, ThreeGoalsOpenTheNextPlace) {
    OpenMenu();
    LevelProgress& progress = Mia().Progress;
    // Eight of nine goals are reached, and the round below adds its kills to the 80 and a fifth
    // game to the four.
    progress.rewards = {1, 1, 1, 1, 1, 1, 1, 1, 0};
    Mia().totalEnemiesKilled = 80;
    Mia().Games = 4;
    Begin();
    BrushWell(120);
    visitor.WaitFor("Continue", 20s);
    EXPECT_EQ(Mia().Progress.level, 2);
    // The goals start again from nothing with the new level.
    EXPECT_EQ(std::ranges::count(Mia().Progress.rewards, 1), 0);
    world.Wait(8s);
    while (visitor.Sees("Continue")) visitor.Tap("Continue");
    visitor.WaitFor("A new level is open. Have a look!", 30s);
    // Places are counted from 0 here, while the level in the profile starts at 1: level 2 is place
    // 1.
    EXPECT_EQ(ShooterVisit::Instance()->CurrentSelectedLevel, 1);
}

TEST_F(MagicTest, ARunningBrushEndsAllExplanations) {
    OpenMenu();
    visitor.Tap("icons/play");
    visitor.WaitFor("Next");
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min);
    world.Wait(2s);
    EXPECT_EQ(WorldGame::Instance()->GetCurrentScene(), WorldScene::Level);
}

TEST_F(MagicTest, WhoSwitchesTheBrushOnAtALockedPlacePlaysAtTheLastOpenOneAtOnce) {
    const char* locked = "This place is still locked. Reach your goals to open it!";
    OpenMenu();
    Mia().Games = 1;
    const Sim::SoundCount clicks(world.Runtime, "effects/Button");
    visitor.Tap("icons/forward");
    world.Wait(2s);
    EXPECT_EQ(clicks.Get(), 1);
    visitor.Tap("icons/play");
    visitor.WaitFor(locked);
    visitor.Tap(locked);
    world.Wait(1s);
    world.Brush().Hand().SwitchOn();
    // Looks ten times a second for up to 10 s, because a tip that came and went on the way to the
    // level would escape a single look at the end.
    for (int tenth = 0; tenth < 100 && Level() == nullptr; ++tenth) {
        world.Wait(100ms);
        EXPECT_FALSE(visitor.Sees("Tap to go on!")) << "its hands are full";
    }
    ASSERT_NE(Level(), nullptr);
    // The locked place 1 had been chosen, and the level runs at place 0.
    EXPECT_EQ(ShooterVisit::Instance()->CurrentSelectedLevel, 0);

    // With the brush still on, a tap means what it says.
    WorldGame::Open(WorldScene::Menu);
    visitor.WaitFor("icons/forward", 20s);
    // The same taps as before have to lead to the locked notice again, although a running brush
    // has just started a level from there.
    visitor.Tap("icons/forward");
    world.Wait(2s);
    visitor.Tap("icons/play");
    visitor.WaitFor(locked);
}

TEST_F(MagicTest, WhoTapsAPlaceWithoutABrushIsAskedForOne) {
    // Neither player's brush may be near, or the tap would find one to play with.
    for (const int player : {1, 2}) world.Brush(player).StartTravelling();
    OpenGame();
    Mia().Games = 1;
    visitor.TapAt({360, 640});
    visitor.WaitFor("Your toothbrush isn't here yet. Press its button and hold it close!");
    world.Wait(10s);
    EXPECT_EQ(WorldGame::Instance()->GetCurrentScene(), WorldScene::Menu);
}

TEST_F(MagicTest, AtTheLastPlaceNobodyIsPromisedANewOne) {
    OpenMenu();
    Mia().Games = 1;
    // The level equals the number of places, so there is none left to open.
    Mia().Progress.level = ShooterVisit::Current().GetPlaceCount();
    for (const int alsoMissing : {1, 3}) {
        Mia().Progress.rewards.assign(9, 1);
        // With 1 the same goal is cleared twice and one is missing; with 3 the goals 1 and 3 are
        // missing.
        Mia().Progress.rewards[1] = Mia().Progress.rewards[static_cast<std::size_t>(alsoMissing)] = 0;
        // Four goes for each state, so that one harmless tip doesn't settle the matter.
        for (int time = 0; time < 4; ++time) {
            visitor.Tap("icons/play");
            visitor.WaitFor("Tap to go on!");
            EXPECT_FALSE(visitor.Sees("Come back tomorrow: every day of brushing brings you closer to a new place."));
            visitor.Press(KeyCode::Back);
            world.Wait(1s);
        }
    }
}

TEST_F(MagicTest, WhoDoesMuchWrongHearsOfAllOfIt) {
    OpenMenu();
    Begin();
    // The sounds counted below are the German ones, so the language must be set before the
    // brushing starts.
    Localization::Instance()->SwitchLanguage(ELanguage::de);
    const Sim::SoundCount tooFast(world.Runtime, "voice/DE/23_DE");
    const Sim::SoundCount tooHard(world.Runtime, "voice/DE/34_DE");
    const Sim::SoundCount changeSide(world.Runtime, "voice/DE/25_DE");
    // Both faults come in one stroke and last the whole minute, so neither message may crowd out
    // the other.
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min,
                                          {.Speed = Sim::Speed::VeryFast, .Newtons = Sim::Stroke::TooHard});
    world.Wait(1min);
    EXPECT_GT(tooFast.Get(), 2);
    EXPECT_GT(tooHard.Get(), 2);
    // Up is full after about 30 s of the minute, and the call for another side must still get
    // through between the two complaints.
    EXPECT_GT(changeSide.Get(), 5) << "once the side is done";
}

TEST_F(MagicTest, WinterIsOpenToBeginnersWhileItLasts) {
    // Takes the calendar date as midnight in UTC.
    world.Runtime.Loop.SetUtc(Instant(local_days(2026y / December / 24).time_since_epoch()));
    OpenMenu();
    visitor.Tap(Text("_ChristmasPopup_SeasonGreeting") + "\n\n" + Text("_ChristmasPopup_ContentText"));
    world.Wait(1s);
    EXPECT_TRUE(visitor.Sees("Level 1"));
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), testing::IsEmpty());
    // The switch leads from the ordinary places to the winter one, as the two titles around it
    // show.
    visitor.Tap("OFF");
    world.Wait(1s);
    EXPECT_TRUE(visitor.Sees("Winter"));
    Begin();
    // The ten ordinary places have the indices 0 to 9, so the seasonal one follows as 10.
    EXPECT_EQ(ShooterVisit::Instance()->CurrentSelectedLevel, 10);
}

TEST_F(MagicTest, ADayIsBrushedTwiceOnce) {
    OpenMenu();
    // True goes first, so that the second turn shows whether a true that was already sent comes
    // back over the new false.
    for (const bool isSecondAwaited : {true, false}) {
        ++Mia().Games;
        Mia().Progress.isSecondAwaited = isSecondAwaited;
        ChildStore::Instance()->SetActiveProfile(1, 0);
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
        EXPECT_EQ(Mia().Progress.isSecondAwaited, isSecondAwaited);
    }
}

// A save as the game has written it ever since, and one from before the last fields.
TEST_F(MagicTest, SavesComeBackAsTheyWere) {
    OpenMenu();  // which brings the game's pack
    const std::string brush = world.Sdk.GetSerial(1);
    LeaveGame();
    // Without a line the server can't change the save between reading and writing.
    world.Line.IsDown = true;
    // 98 zeros and two ones make the 100 days that the profile's save form asks for.
    const std::string days = std::string(98, '0') + "11";
    const std::string mia = "TRUE&30000000000000&MX1%" + brush +
                            "&Mia&1&3&120&30.5&28&30&27.25&31&30&29&28.5&1&0&12/24/2025 00:00:00&"
                            "12/24/2025 18:30:00&10/10/2014 14:30:00&10/10/2014 14:30:00&True&2&" +
                            days + "&101011110&120";
    const std::string free =
        "FALSE&30000000000000&&&0&0&0&0&0&0&0&0&0&0&0&0&0&10/10/2014 14:30:00&10/10/2014 14:30:00&"
        "10/10/2014 14:30:00&10/10/2014 14:30:00&True&1&" +
        std::string(100, '0') + "&000000000&0&0&&0&&&0&0";
    std::string others;
    // Six children in all, parted by ^, with the fields of each parted by &.
    for (int i = 0; i < 5; ++i) others += "^" + free;
    const std::string whole = mia + "&361.5&&0&&Mia&6&1" + others;
    world.Settings.Set("Magic_GameData", whole);
    OpenGame();
    ChildStore::Instance()->SAVE();
    // Reading and writing again must give the same text, character for character.
    EXPECT_EQ(world.Settings.Get("Magic_GameData", ""), whole);
    EXPECT_THAT(Mia().DeviceIDs, ElementsAre("MX1", brush));
    EXPECT_EQ(world.Settings.Get("Magic_LanguageSetting", 0), 1) << "English";

    LeaveGame();
    // This time the child's entry ends before the last fields. The total time is then made from 3
    // games of 120 s, 360 s instead of the stored 361.5, and the age falls back to the profile's
    // 3.
    world.Settings.Set("Magic_GameData", mia + others);
    OpenGame();
    EXPECT_EQ(Mia().TotalGameTime, 3 * 120);
    EXPECT_EQ(Mia().Age, 3);
    EXPECT_EQ(Mia().Progress.level, 2);
}

}  // namespace
}  // namespace App
