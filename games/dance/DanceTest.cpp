/*
 * Plays the dance inside the app from the child's point of view, tapping words on the screen and
 * moving simulated brushes, and then looks at the profile, the saved data and what the server
 * holds. Most tests go through Enter, StartRound, Dance and ReturnToMenu in this order, and use
 * Leave followed by Enter to see what lasts. Profiles are often changed directly to reach a state
 * quickly, which is only done after the child has entered. Towards the end a second phone joins
 * in, either as a component that talks to the server or by changing the server's record, to check
 * how two histories are brought together.
 */
#include "games/dance/DanceTest.h"

#include <fmt/format.h>

#include <filesystem>

#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/graphics/Stage.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Palette.h"
#include "engine/ui/Sight.h"
#include "games/dance/Dance_BackGroundManager.h"
#include "games/dance/Dance_Dancer.h"
#include "games/frame/ChildSync.h"
#include "sim/world/EveryLanguage.h"
#include "sim/world/SoundCount.h"

namespace App {
namespace {

using testing::Gt;
using testing::IsEmpty;
using testing::SizeIs;

TEST_F(DanceTest, AChildDancesAndTheNextStageOpens) {
    Enter();
    StartRound();
    Dance(3min);
    EXPECT_EQ(Child().Games, 1) << "kept before anybody cheers";
    EXPECT_FALSE(visitor.Sees("Continue"));
    world.Wait(3s);
    EXPECT_THAT(Child().HighScore, Gt(7000));
    EXPECT_EQ(Child().Progress.level, 2);
    const int coins = Child().coins;
    EXPECT_THAT(coins, Gt(50)) << "for the dance and the level";
    visitor.Tap("Continue");  // the day's present
    world.Wait(5s);
    EXPECT_FALSE(visitor.Sees("Not now")) << "one question is enough, and it is about the dance";
    ReturnToMenu();
    // The stage that has just been opened is already chosen when the child returns.
    EXPECT_EQ(Child().backGroundIndex, 1);

    const auto& settings = Services::Current().Settings;
    EXPECT_THAT(settings.Get("Dance_GameData", ""), testing::HasSubstr("None%^*AskUserHasMolarix%^*0"));
    EXPECT_EQ(settings.Get("Dance_MaxProfiles", 0), 6);

    Leave();
    // With the server out of reach, coins and games can only come from what this phone has saved.
    world.Line.IsDown = true;
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    EXPECT_EQ(Child().coins, coins) << "this phone keeps it";
    EXPECT_EQ(Child().Games, 1);
}

TEST_F(DanceTest, WhileTheFirstSyncRunsOnlyOneChoiceCounts) {
    world.Open(AppState::Dance);
    visitor.WaitFor("One player", 20s);
    // The slow line keeps the sync running while both buttons are tried.
    world.Line.Delay = 10s;
    ChildSync::Instance()->SyncAllProfiles();
    visitor.Tap("One player");
    EXPECT_THROW(visitor.Tap("Two players"), std::exception) << "it is on its way";
    world.Wait(40s);
    EXPECT_TRUE(IsIn(WorldScene::Menu));
    EXPECT_TRUE(world.Hook.IsSinglePlayer());
    EXPECT_EQ(Child().GetDisplayName(), "Mia");
}

TEST_F(DanceTest, InWinterTheStageCanDressUp) {
    // The date has to be set before entering, as the greeting appears on the way in.
    world.Runtime.Loop.SetUtc(Instant(std::chrono::local_days(std::chrono::December / 24 / 2026).time_since_epoch()));
    Enter();
    world.Wait(2s);
    Tap(Text("_ChristmasPopup_SeasonGreeting") + "\n\n" + Text("_ChristmasPopup_ContentText"));
    visitor.WaitFor("Wardrobe", 20s);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    ASSERT_TRUE(visitor.Sees("Next stage"));
    // The switch shows its present state, so tapping OFF turns the winter stage on. That is the
    // only one then, and there is nothing to move on to.
    Tap("OFF");
    EXPECT_FALSE(visitor.Sees("Next stage")) << "there is one for winter";
    Tap("ON");
    EXPECT_TRUE(visitor.Sees("Next stage"));
    Tap("Back");
    visitor.WaitFor("One player", 20s);
}

TEST_F(DanceTest, ADayIsBrushedTwiceOnce) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    world.Wait(10s);
    // Both values have to survive the way to the server and back, first true and then false, so
    // that neither can pass just by being the default.
    for (const bool isSecondAwaited : {true, false}) {
        ++Child().Games;
        Child().Progress.isSecondAwaited = isSecondAwaited;
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
        EXPECT_EQ(Child().Progress.isSecondAwaited, isSecondAwaited);
    }
}

TEST_F(DanceTest, TheStageReachesToBothEdges) {
    // A very wide screen, on which a stage made for usual proportions would leave dark strips at
    // the sides.
    world.Runtime.Screen.Resize(1280, 480);
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    world.Wait(3s);
    const Engine::Bitmap seen = world.Runtime.Stage.TakePicture();
    const Engine::Pixel dark = Engine::Pixel::From(Palette::Ink);
    EXPECT_NE(seen.At(4, seen.Height() / 2), dark);
    // Width - 5 mirrors column 4: both are the fifth dot from their edge.
    EXPECT_NE(seen.At(seen.Width() - 5, seen.Height() / 2), dark);
}

TEST_F(DanceTest, WhoEndsEarlyKeepsNothingAndLosesNothing) {
    Enter();
    StartRound();
    Dance(20s);
    // A copy and not a reference, or the comparisons below would hold the profile against itself.
    const Dance_BrusherProfile before = Child();
    Tap("Quit");
    world.Runtime.Loop.RunUntil([] { return IsIn(WorldScene::Menu); }, 30s);
    EXPECT_EQ(Child().coins, before.coins);
    EXPECT_EQ(Child().HighScore, before.HighScore);
    EXPECT_EQ(Child().Games, before.Games);
}

TEST_F(DanceTest, TheSongThatPlaysGoesOn) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    const Sim::SoundCount clicks(world.Runtime, "effects/Button");
    for (int stage = 1; stage < Dance_BackGroundManager::StageCount; ++stage) visitor.Tap("Next stage");
    world.Wait(5s);
    // One click for each tap and no more: going through the stages must not play the sound twice.
    EXPECT_EQ(clicks.Get(), Dance_BackGroundManager::StageCount - 1);
    const float before = SongSeconds();
    ASSERT_GT(before, 3);
    // Pulls to the left at the last stage. As no other stage comes, the song must run on instead
    // of starting again.
    visitor.DragFrom({1000, 300}, {-300, 0});  // there is no further one
    world.Wait(2s);
    EXPECT_GT(SongSeconds(), before);

    while (visitor.Sees("Previous stage")) visitor.Tap("Previous stage");
    StartRound();
    Dance(10s);
    Tap("Quit");
    visitor.WaitFor("Wardrobe", 20s);
    world.Wait(1s);
    // More than the 10 seconds danced, so the song was carried over from the round into the menu.
    EXPECT_GT(SongSeconds(), 10);
}

TEST_F(DanceTest, WhoSwitchesTheBrushOnAtAClosedStageDancesOnTheLastOpenOne) {
    Enter();
    Tap("Next stage");
    Tap("icons/play");
    Tap(Text("_Text_MenuMessage_LevelLocked"));
    // The stage in view is locked, yet the brush may start a round at any time, so the game has to
    // fall back to one that is open.
    world.Brush().Hand().SwitchOn();
    AwaitRound();
    ASSERT_TRUE(IsDancing());
    EXPECT_EQ(Dance_GameData::Instance()->currentLevel, 0);
}

TEST_F(DanceTest, WhoeverWasTappedForTwoTheChildWhoCameInGoesOn) {
    AddTom();
    Enter("Two players");
    Tap("Tom");
    Tap("Back");
    Tap("One player");
    visitor.WaitFor("Wardrobe", 20s);
    EXPECT_EQ(Child().GetDisplayName(), "Mia");
    Leave();
    Enter("Two players");
    Tap("Tom");
    // Closing the app in the middle of choosing two players must also bring back the child who was
    // chosen in the app.
    world.Runtime.Phone.Quitting.Raise();
    EXPECT_EQ(UserAccount::Instance()->GetChosenProfile(), "Mia");
}

TEST_F(DanceTest, WhatWasBoughtStaysOn) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    Child().tutorialViewed.assign(20, 1);
    Child().coins = 100;
    Tap("Wardrobe");
    Tap("_LEGS");
    Tap("Colour 8");
    Tap("Yes");
    Tap("Colour 1");
    Tap("Undo");
    // Labels count from 1 and the stored value from 0, so colour 8 is 7. Undo goes back to the
    // colour just bought and not to the one worn before.
    EXPECT_EQ(Child().CharacterOptions[Dance_BrusherProfile::BottomColor], 7);
}

TEST_F(DanceTest, TwoDanceAndTheBetterOneWins) {
    AddTom();
    Enter("Two players");
    world.TakeBrush(2);
    Tap("Mia");
    Tap("Tom");
    const auto tom = Engine::LookAt([](const Engine::SeenObject& thing) { return thing.Text == "Tom"; });
    // Exactly one match is needed, since the touches below go to the first.
    ASSERT_THAT(tom, SizeIs(1));
    // A finger goes down on Tom and is lifted only after Play was tapped. The late release must
    // not disturb the choice.
    world.Runtime.Screen.Touched.Raise({1, Engine::TouchPhase::Began, tom[0].Area.Center()});
    visitor.Tap("Play");
    world.Runtime.Screen.Touched.Raise({1, Engine::TouchPhase::Ended, tom[0].Area.Center()});  // a late finger
    Dance_GameData::Instance()->showPostGameEditPage = true;
    visitor.WaitFor("Switch players", 20s);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    Tap("Next stage");
    Tap("icons/play");
    const std::string closed = Text("_Text_MenuMessage_LevelLocked");
    ASSERT_TRUE(visitor.Sees(closed)) << "before anybody switches a brush on";
    Tap(closed);
    Tap("Previous stage");
    Tap("Switch players");
    // Switching has made Tom the first player, so from here on Child(1) is Tom and Child(2) is
    // Mia.
    EXPECT_EQ(Child(1).GetDisplayName(), "Tom");
    for (const int player : {1, 2}) world.Brush(player).Hand().SwitchOn();
    AwaitRound();  // which begins by itself once both run
    Dance(20s, 2);
    // Mia stops after 20 seconds, which leaves Tom as the clear winner.
    world.Brush(2).Hand().Stop();
    Dance(3min);
    world.Wait(3s);
    EXPECT_TRUE(Child(1).wonLastBattle);
    EXPECT_FALSE(Child(2).wonLastBattle);
    EXPECT_EQ(Child(1).multiplayerGames, 1);
    EXPECT_EQ(Child(2).multiplayerGames, 1);

    // Each looks at its own pages; the first one is through and waits.
    world.Wait(5s);
    if (visitor.Sees("Not now")) Tap("Not now");
    EXPECT_TRUE(visitor.Sees("Tom") && visitor.Sees("Mia"));
    EXPECT_TRUE(visitor.Sees("Winner"));
    for (int page = 0; page < 2; ++page) Tap("Continue");
    world.Wait(5s);
    // The first player has gone through both pages, but the menu may open only when the second one
    // is done as well.
    EXPECT_FALSE(IsIn(WorldScene::Menu)) << "the other one has not seen its stars";
    ReturnToMenu();
    const int coins = Child(2).coins;
    const int coinsOfWinner = Child(1).coins;
    EXPECT_THAT(coinsOfWinner, Gt(coins));
    EXPECT_EQ(UserAccount::Instance()->GetActiveProfile(), "Tom");
    Leave();
    EXPECT_EQ(UserAccount::Instance()->GetActiveProfile(), "Mia") << "who plays in the app";

    world.Hook.Reset();
    world.Wait(15s);
    Enter("Two players");
    Tap("Mia");
    Tap("Tom");
    // The players were tapped in the other order this time, so Mia is now the first. That is why
    // the coins are compared crosswise.
    EXPECT_EQ(Child(1).coins, coins);
    EXPECT_EQ(Child(2).coins, coinsOfWinner);
}

TEST_F(DanceTest, ThePrizeDrawIsJoinedEnteredAndPaysOnce) {
    // Replaces the server's list of campaigns with a single one whose start and end are given
    // relative to now. It has to be called before Enter, so that the app reads the new dates. The
    // doubled braces are how fmt writes a single one.
    const auto tellDates = [this](Duration start, Duration end) {
        world.BackendData.Write(
            "news/campaigns.json",
            fmt::format(R"({{"campaigns":[{{"name":"dance_competition_may_2020","start":"{}","end":"{}"}}]}})",
                        ToServerDate(Now() + std::chrono::floor<std::chrono::seconds>(start)),
                        ToServerDate(Now() + std::chrono::floor<std::chrono::seconds>(end))));
    };
    tellDates(-24h, 24h);
    Enter();
    Tap("I'm in!");
    StartRound();
    Dance(35s);
    Tap("Quit");  // too early for all sides
    GoOnTo("I'll try again");
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    Tap("I'll try again");
    ReturnToMenu();
    StartRound();
    Dance(3min);
    GoOnTo("Enter the draw");
    Tap("Enter the draw");
    ReturnToMenu();
    const int coins = Child().coins;
    Leave();

    // The draw ended an hour ago, so now it can pay.
    tellDates(-48h, -1h);
    Enter();
    visitor.WaitFor("Collect the coins", 20s);
    // Drops the answer to the request that marks the prize as collected, so the app can't tell
    // whether it went through.
    world.Line.Losses = {{Sim::Loss::Answer, "account/flags"}};
    Tap("Collect the coins");
    world.Wait(3s);
    // Nothing is paid while that is uncertain. The next visit adds the 50 coins without another
    // tap, and the one after it must not add them again.
    EXPECT_EQ(Child().coins, coins);
    Leave();
    Enter();
    world.Wait(10s);
    EXPECT_EQ(Child().coins, coins + 50);
    Leave();
    Enter();
    world.Wait(10s);
    EXPECT_EQ(Child().coins, coins + 50);
    EXPECT_FALSE(visitor.Sees("Collect the coins"));
}

TEST_F(DanceTest, ABoughtMoveIsTheNextSuperAndIsStillThereTomorrow) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    Child().tutorialViewed.assign(20, 1);
    Child().coins = 55;
    Tap("Wardrobe");
    Tap("_MOVES");
    // The page starts at move 0, so five steps lead to move 5. It costs 50 of the 55 coins.
    for (int move = 0; move < 5; ++move) Tap("Next");
    Tap("Buy");
    Tap("Yes");
    EXPECT_EQ(Child().coins, 5);
    const std::string save = Services::Current().Settings.Get("Dance_GameData", "");
    EXPECT_THAT(save, testing::HasSubstr("0|1|2|3|5")) << "at once";
    Tap("Keep");
    Tap("Back");

    StartRound();
    int score = 0;
    int bonus = 0;
    // Ordinary brushing brings about 5 points a second, so a jump of 50 or more can only be a
    // super move. The first is due after 10 seconds, and the limit of 20 ends the search if none
    // comes.
    for (int seconds = 0; seconds < 20 && bonus < 50; ++seconds) {
        Dance(1s);
        const int now = Round()->GetLogic(1).GetScore();
        // Stores the new score and yields the old one, so the bonus is what this second has added.
        bonus = now - std::exchange(score, now);
    }
    EXPECT_NEAR(bonus, 75, 10) << "as many points as this move has";
    world.Hook.Reset();  // in the middle of the dance
    world.Wait(15s);
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    EXPECT_TRUE(Child().Owns(Dance_BrusherProfile::Goods::Moves, 5));
    EXPECT_EQ(Child().coins, 5);
    // The dance was cut off and does not count, but the purchase was saved before it and stays.
    EXPECT_EQ(Child().Games, 0);
}

TEST_F(DanceTest, WhoFollowsTheTipAboutTheWardrobeIsInItWithOneTap) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    Child().coins = 150;
    // The menu is opened again so that it looks at the new number of coins.
    WorldGame::Open(WorldScene::Menu);
    visitor.WaitFor("You have many coins. Come and choose something new to wear!", 30s);
    // Touches the place of the button and not its words, because the tip is still on the screen.
    // This one touch has to do both, close the tip and open the wardrobe.
    visitor.TapAt(world.Runtime.Scene.Find("Wardrobe")->Get<Box>()->AreaOnScreen().Center());
    visitor.WaitFor("These are your coins. Dancing brings new ones.");  // which is said in there
}

TEST_F(DanceTest, NobodySinksIntoTheStageBetweenTwoMoves) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    Dance_Dancer& dancer = world.Runtime.Scene.Build(
        nullptr, [](GameObject& root) -> Dance_Dancer& { return PutDancer(root, {}, 1, 100); });
    for (int move = 0; move < Dance_BrusherProfile::MoveCount; ++move) {
        // The next move starts right where the last one was left, so the change between them is
        // measured too.
        dancer.ShowMove(move);
        float lowest = 0;
        // 100 looks, 20 ms apart, cover two seconds of each move. Only the lowest part of the
        // figure matters, and it may go 0.1 below the ground.
        for (int i = 0; i < 100; ++i) {
            world.Wait(20ms);
            for (const SpriteRenderer* part : dancer.Object().GetBelow<SpriteRenderer>()) {
                lowest = std::min(lowest, part->Object().WorldPosition().Y);
            }
        }
        EXPECT_GT(lowest, -0.1f) << move;
    }
}

// The same child on another phone, which has danced there for some coins.
class OtherPhone final : public Component {
public:
    using Set = MXAPI_GameDataModel::gameScoreSetJSON_GlimmoraDance;

    // Only starts the work: the record is fetched, changed in Send and posted back. The caller has
    // to let some time pass before the server has it.
    void EarnCoins(int coins) {
        earned = coins;
        MolarixAPIHandler::Instance()->RetrieveGameData<MXAPI_GameDataModel::GlimmoraDance>(
            Receiver(this, &OtherPhone::Send));
    }

private:
    void Send(const Reply<std::vector<Set>>& reply) {
        // Expects that the server already has a record of the child, so the test has to send one
        // before.
        MXAPI_GameDataModel::GlimmoraDance record = reply.Value()->front().scores_data;
        record.Coins += earned;
        // A hair colour that differs from the one picked on this phone, so it would show if the
        // answer replaced the look.
        record.CharacterOptions[Dance_BrusherProfile::HairColor] = 5;
        MolarixAPIHandler::Instance()->PostSingleGameData(std::move(record), Receiver(this, &OtherPhone::Take));
    }
    void Take(const Reply<std::vector<Set>>& /*reply*/) {}

    int earned = 0;
};

// What another phone has done while this one is offline, in the menu.
class TwoPhonesTest : public DanceTest {
protected:
    using Record = MXAPI_GameDataModel::GlimmoraDance;

    // Gives both phones the same starting point, 100 coins and six of eight rewards. The record
    // has to reach the server before the network is switched off.
    TwoPhonesTest() {
        Enter();
        visitor.WaitFor("Wardrobe", 20s);
        Child().coins = 100;
        Child().Progress.rewards = {1, 1, 1, 1, 1, 1, 0, 0};
        Dance();
        world.Runtime.Phone.SetOnline(false);
    }
    // Stands for a finished dance without playing one and hides the longer one of the base class.
    // Offline it only saves and leaves the result waiting.
    void Dance() {
        ++Child().Games;
        ChildStore::Instance()->SAVE();
        ChildSync::Instance()->SendScore();
        world.Wait(5s);
    }
    void DanceElsewhere(const std::function<void(Record&)>& change) {
        // A reference into the server's own data, so the assignment at the end is what the next
        // sync will find.
        std::string& stored = world.Backend.Kids.FindFamily("anna@example.com")->Find("Mia")->scores["GlimmoraDance"];
        Record record = FromJson<Record>(stored).value();
        ++record.GamesPlayed;
        change(record);
        stored = ToJson(record);
    }
};

TEST_F(TwoPhonesTest, TheRewardsOfBothPayForTheNextLevel) {
    // The seventh reward is earned here and the eighth on the other phone, so neither has all
    // eight by itself.
    Child().Progress.rewards[6] = 1;
    Dance();
    DanceElsewhere([](Record& record) { record.reward[7] = 1; });
    world.Runtime.Phone.SetOnline(true);
    // The second pass makes sure that another sync does not pay the 50 coins for the level again.
    for (int dance = 0; dance < 2; ++dance) {
        Dance();
        EXPECT_EQ(Child().Progress.level, 2);
        EXPECT_EQ(Child().coins, 150);
        EXPECT_THAT(Child().Progress.rewards, testing::Each(0));
    }
}

TEST_F(TwoPhonesTest, WhatBothHaveBoughtOrReachedCountsOnce) {
    // The move costs all 100 coins and the new level then gives 50. The other phone has done
    // exactly the same.
    ASSERT_TRUE(Child().Buy(Prices::Read(), Dance_BrusherProfile::Goods::Moves, 6));  // for all its coins
    Child().Progress.level = 2;
    Child().coins += 50;
    Dance();
    DanceElsewhere([](Record& record) {
        record.Coins = 50;
        record.CharacterUnlocks += "|6";  // the moves come last
        record.Level = 2;
    });
    world.Runtime.Phone.SetOnline(true);
    Dance();
    // Both went from 100 to 50. Adding up the two changes would leave 0, so the same purchase and
    // the same level may count only once.
    EXPECT_EQ(Child().coins, 50);
    EXPECT_THAT(Child().GetMoves(), testing::ElementsAre(0, 1, 2, 3, 6));
}

TEST_F(DanceTest, AnAnswerThatComesToTheWardrobeTakesNothingOff) {
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    Child().tutorialViewed.assign(20, 1);
    Child().coins = 10;
    Child().Games = 1;
    ChildSync::Instance()->SendScore();
    world.Wait(5s);
    // On the server the child now has 10 + 40 = 50 coins, while this phone still knows of 10.
    world.Runtime.Scene.Build(nullptr, [](GameObject& root) { root.Add<OtherPhone>().EarnCoins(40); });
    world.Wait(5s);

    // The answer needs five seconds, so it arrives while the wardrobe is open and a colour is
    // being tried on.
    world.Line.Delay = 5s;
    ChildSync::Instance()->SyncAllProfiles();
    Tap("Wardrobe");
    Tap("_HAIR");
    Tap("Colour 3");
    world.Wait(20s);
    EXPECT_EQ(Child().CharacterOptions[Dance_BrusherProfile::HairColor], 2);
    EXPECT_EQ(Child().coins, 10) << "as the page shows";
    Tap("Keep");
    Tap("Back");
    world.Wait(30s);
    // The colour kept on this phone wins over the other one's, while the coins are taken over
    // after the page has closed.
    EXPECT_EQ(Child().CharacterOptions[Dance_BrusherProfile::HairColor], 2);
    EXPECT_EQ(Child().coins, 50) << "with those from the other phone";
}

TEST_F(DanceTest, APhotoIsAFileAsLongAsItIsAFace) {
    const auto photos = [this] { return world.Data.List("GlimmoraDance/ProfileImages"); };
    Enter();
    Child().tutorialViewed.assign(20, 1);
    Tap("Wardrobe");
    Tap("_CAMERA");
    Tap("Take photo");
    Tap("Back");
    EXPECT_FALSE(Child().UsesPhoto()) << "it was only tried on";
    Tap("_CAMERA");
    Tap("Take photo");
    Tap("Keep");
    const std::filesystem::path folder = world.Data.PathOf("GlimmoraDance/ProfileImages");
    // No photo has been written yet, so the folder may not be there.
    std::filesystem::create_directories(folder);
    // A photo is first written under this temporary name. Linux fails every write to /dev/full as
    // on a full disk, so saving the picture goes wrong once, and the child must keep its photo all
    // the same.
    std::filesystem::create_symlink("/dev/full", folder / ("ProfileImage_" + Child().Name + ".png.part"));
    Tap("Back");
    EXPECT_TRUE(Child().UsesPhoto());
    ChildStore::Instance()->SAVE();
    EXPECT_THAT(photos(), SizeIs(1)) << "once there is space on the disk again";
    Leave();
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    EXPECT_TRUE(Child().GetLook().Photo) << "read from its file";
    Tap("Wardrobe");
    Tap("_HAIR");
    EXPECT_TRUE(visitor.Sees("Colour 1"));
    EXPECT_FALSE(visitor.Sees("Colour 9")) << "nobody buys what can't be seen";
    Tap("Undo");
    Tap("_CAMERA");
    const std::string file = "GlimmoraDance/ProfileImages/" + photos().front();
    const std::string old = "the old photo";
    // Puts known words in place of the picture, so that any new writing of the file would be
    // noticed.
    world.Data.Write(file, old);
    Tap("Take photo");
    // Saves while the new photo is only tried on. Neither this nor the save after Undo may touch
    // the file of the photo that was kept.
    ChildStore::Instance()->SAVE();  // as for a call
    Tap("Undo");
    ChildStore::Instance()->SAVE();
    EXPECT_EQ(world.Data.ReadText(file), old);
    Tap("_CAMERA");
    Tap("Remove photo");
    Tap("Yes");
    Tap("Back");
    EXPECT_FALSE(Child().UsesPhoto());
    // Removing the photo has to delete its file as well, not just stop using it.
    EXPECT_THAT(photos(), IsEmpty());
}

}  // namespace
}  // namespace App
