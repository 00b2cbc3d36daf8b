/*
 * Plays the paint game from the menu to the result and back in a simulated world, through taps on
 * what is visible, brush strokes of a given length and simulated waiting. The fixture opens the
 * game and takes the brush in its constructor, so a test begins in the menu. A full game goes
 * through StartLevel, Brush or PaintAll, LeaveScore, the answer about keeping the picture and
 * TellOpinion, in this order, as each step starts on the page that the one before leaves. Restarts
 * are played with Hook.Reset and a wait; what has survived is then read from the child's profile.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <map>

#include "app/account/TargetDuration.h"
#include "app/session/PlayTest.h"
#include "app/shell/WallClock.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/FullDisk.h"
#include "games/frame/ChildSync.h"
#include "games/paint/Paint.h"
#include "games/paint/Paint_GameColor.h"
#include "games/paint/Paint_LevelSceneManager.h"
#include "games/paint/Paint_Reward.h"
#include "games/paint/Paint_SaveDataManager.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

using testing::Contains;
using testing::Each;
using testing::Field;
using testing::IsEmpty;
using testing::SizeIs;

// Mia opens the paint game in the kids' app, with her brush in the hand.
struct PaintTest : testing::Test {
    PaintTest() {
        world.Settings.Set("Paint_EuroPromoPopupViewCount_Mia", 2);  // knows the friend who asks for colours
        Enter();
    }

    // Serves the constructor and the restarts inside the tests alike, so the brush is taken anew
    // each time. The text "Colours" is the sign that the menu is there.
    void Enter() {
        world.Open(AppState::Paint);
        world.Runtime.Loop.RunUntil([&] { return world.Visitor.Sees("Colours"); }, 30s);
        world.TakeBrush();
        world.Visitor.WaitFor("icons/play");
    }
    // Half a second passes after the tap, so a caller can look at the next page or tap again at
    // once.
    void Tap(std::string_view what) {
        world.Visitor.Tap(what);
        world.Wait(500ms);
    }
    // Asks for the active profile at each call, so after a restart a test gets the profile of that
    // moment. It is a reference because tests also set up their starting point through it.
    static Paint_PlayerInfo& Child() { return *Paint_SaveDataManager::GetActiveProfile(); }
    // Null as long as the scene has no object called PaintLevel, so check it wherever the level
    // may not have started yet.
    const Paint_LevelSceneManager* Level() const {
        const GameObject* scene = world.Runtime.Scene.Find("PaintLevel");
        return scene != nullptr ? scene->Get<Paint_LevelSceneManager>() : nullptr;
    }
    // The tutorial is switched off before the tap, as its pages would otherwise come before a
    // first game. It returns once the level is playing, or after 20 seconds at the latest.
    void StartLevel() {
        Paint_SaveDataManager& children = *static_cast<Paint_SaveDataManager*>(ChildStore::Instance());
        children.SetTutorialOff(true);
        Tap("icons/play");
        world.Runtime.Loop.RunUntil([&] { return Level() != nullptr && Level()->IsPlaying(); }, 20s);
    }
    // Returns only when the whole stroke has passed in simulated time, so calls in a row brush one
    // side after the other.
    void Brush(Sim::Direction side, Duration time) {
        world.Brush().Hand().Stop().Brush(side, time);
        world.Wait(time);
    }
    // And the present on it.
    void LeaveScore() {
        // The level cheers for 1.8 seconds before it shows the score; three seconds cover that.
        world.Wait(3s);
        while (world.Visitor.Sees("Continue")) Tap("Continue");
    }
    // After its first game the child is asked how it liked it.
    void TellOpinion() {
        world.Visitor.WaitFor("Send", 20s);
        Tap("hard");
        Tap("Send");
        world.Wait(5s);
        // A page with a close icon may follow or not. Either way the menu with its Gallery has to
        // come back.
        if (world.Visitor.Sees("icons/close")) Tap("icons/close");
        world.Visitor.WaitFor("Gallery", 10s);
    }
    // Four strokes of 29.7 seconds make 118.8 seconds. The level ends as soon as its weakest side
    // has reached the target, which is one second below GetSidesTime(), so no question comes up in
    // a round of two minutes.
    void PaintAll(Duration sideTime = 29700ms) {
        for (const Sim::Direction side :
             {Sim::Direction::Up, Sim::Direction::Down, Sim::Direction::Left, Sim::Direction::Right}) {
            Brush(side, sideTime);
        }
    }

    TestPlay play{{AddPaint}};
    // Bound to a member of play, so play has to stay declared above it: members are initialised in
    // the order of their declaration.
    Sim::World& world = play.World;
};

TEST_F(PaintTest, AChildPaintsAPictureKeepsItAndFindsItAgain) {
    // Copied before the level starts, because the answer at its end draws fresh colours for the
    // next picture.
    const PaintColours colours = Paint_GameColor::Instance()->Colours;
    StartLevel();
    PaintAll();
    world.Visitor.WaitFor("Continue", 10s);
    // The game counts as soon as play has ended, before the child says whether it keeps the
    // picture.
    EXPECT_EQ(Child().Games, 1);
    EXPECT_EQ(Child().currentImage, 1);
    world.Wait(3s);
    ASSERT_TRUE(world.Visitor.Sees("+10"));
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    LeaveScore();
    world.Visitor.Press(KeyCode::Back);  // which is no answer
    Tap("Yes");
    TellOpinion();
    EXPECT_TRUE(Child().Images[0].IsSaved);
    EXPECT_EQ(Child().Images[0].Colours, colours);
    EXPECT_THAT(world.Backend.Sdk.Sessions(), SizeIs(1));

    Tap("Gallery");
    Tap("Rename");
    world.Visitor.Type("Wally");
    world.Visitor.Press(KeyCode::Enter);

    Tap("Back");
    Tap("Back");
    // The first restart finds the data of this phone, the second one comes after DeleteData. The
    // ten seconds before it give the last changes time to be sent.
    for (const bool isNewPhone : {false, true}) {
        world.Wait(10s);
        if (isNewPhone) Paint_SaveDataManager::DeleteData();
        world.Hook.Reset();
        world.Wait(5s);
        Enter();
        EXPECT_EQ(Child().Images[0].Colours, colours) << isNewPhone;
        EXPECT_EQ(Child().Images[0].Name, "Wally") << isNewPhone;
        // Nobody has painted the second picture yet; finishing the first one has opened it.
        EXPECT_TRUE(Child().Images[1].IsUnlocked) << isNewPhone;
        EXPECT_EQ(Child().Games, 1) << isNewPhone;
    }
}

TEST_F(PaintTest, APictureOnAFullPhoneWithoutInternetWaitsForRoom) {
    const char* message = "Your phone is full. Make some room, then try again!";
    world.Line.IsDown = true;
    {
        // The disk is full for as long as this object lives. The restart belongs inside the block,
        // so that the game has to outlast it without having been written.
        const Engine::FullDisk disk;
        StartLevel();
        PaintAll();
        world.Visitor.WaitFor(message, 10s);
        Tap(message);
        world.Visitor.WaitFor("Continue", 10s);
        LeaveScore();
        Tap("Yes");
        TellOpinion();
        world.Hook.Reset();
        world.Wait(5s);
    }
    // In the first pass the game still waits in the settings under Paint_Unwritten. Entering the
    // menu with room on the disk writes it, so the key is gone in the second pass. The line stays
    // down throughout, so the picture cannot have come from the backend.
    for (const bool isWritten : {false, true}) {
        EXPECT_EQ(world.Settings.Has("Paint_Unwritten"), !isWritten);
        Enter();
        EXPECT_EQ(Child().Games, 1) << isWritten;
        EXPECT_TRUE(Child().Images[0].IsSaved) << isWritten;
        world.Hook.Reset();
        world.Wait(5s);
    }
}

// Twenty brush days at level 1 are followed by a single one at level 2. After each sync the count
// has to be exactly 20 and then 1, so the days of the earlier chapter must not come back into the
// later one.
TEST_F(PaintTest, TheDaysOfAChapterStayInIt) {
    LevelProgress& progress = Child().Progress;
    progress.lastBrushDay = Now();
    for (const int days : {20, 1}) {
        progress.level = days == 1 ? 2 : 1;
        std::ranges::fill(progress.brushDays, 0);
        std::fill_n(progress.brushDays.rbegin(), days, 1);
        ++Child().Games;
        ChildSync::Instance()->SendScore();
        world.Wait(10s);
        EXPECT_EQ(std::ranges::count(progress.brushDays, 1), days);
    }
}

TEST_F(PaintTest, ALevelCountsAfterHalfAMinute) {
    // The short level has to come first: games add up in the profile, and the expected 0 and then
    // 1 rest on this order.
    for (const bool counts : {false, true}) {
        StartLevel();
        Brush(Sim::Direction::Left, counts ? 40s : 20s);
        // Looked at only where the level counts, since the result page then keeps the picture in
        // the scene.
        const auto& picture = *world.Runtime.Scene.Find("Picture")->Get<Paint_PaintController>();
        Tap("Quit");
        if (counts) {
            EXPECT_FALSE(picture.CanPaint(Direction::LEFT));
            EXPECT_TRUE(picture.CanPaint(Direction::UP)) << "nobody has brushed there";
            world.Visitor.WaitFor("Continue", 10s);
            LeaveScore();
            Tap("No");
            TellOpinion();
        }
        world.Visitor.WaitFor("Gallery", 10s);
        EXPECT_EQ(Child().Games, counts ? 1 : 0);
        EXPECT_FALSE(Child().Images[0].IsSaved);
    }
}

TEST_F(PaintTest, ANewRewardLeadsToTheGoalsByWayOfTheQuestion) {
    // With games behind it the child is past its first one, so no form about its opinion stands
    // between the answer and the goals.
    Child().Games = 3;
    // Some rewards are still open, so that this level can bring a new one.
    Child().Progress.rewards = {1, 1, 0, 1, 0, 1, 1, 1, 0};
    StartLevel();
    PaintAll();
    world.Visitor.WaitFor("Continue", 10s);
    world.Wait(3s);
    ASSERT_TRUE(world.Visitor.Sees("+10"));
    EXPECT_FALSE(world.Visitor.Sees("A new reward!")) << "first comes the present, then the stars";
    Tap("Continue");
    Tap("A new reward!");
    // The reward button only notes where the child wants to go. The question about the picture
    // still comes first, and this Yes saves it.
    Tap("Yes");
    world.Visitor.WaitFor("Your goals", 20s);
    EXPECT_TRUE(Child().Images[0].IsSaved);
}

TEST_F(PaintTest, ARunningBrushNeedsNoExplanations) {
    // Nothing is tapped here: a brush that starts to run in the menu opens the level by itself,
    // past the explanations.
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min);
    world.Visitor.WaitFor("Quit", 20s);
    Tap("Quit");
    world.Brush().Hand().Stop().SwitchOff();
    world.Visitor.WaitFor("Gallery", 20s);
    world.Wait(2s);
    // With the brush at rest the same child does get the explanations, as it has not finished a
    // game. The brush that starts below cuts them short.
    Tap("icons/play");
    ASSERT_TRUE(world.Visitor.Sees("Next")) << "they come as soon as there is time";
    world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min);
    world.Visitor.WaitFor("Quit", 20s);
}

TEST_F(PaintTest, ABrushThatWasLostPaintsOn) {
    StartLevel();
    Brush(Sim::Direction::Up, 12s);
    world.Nearby.DisconnectAll();
    world.Visitor.WaitFor("Keep brushing!", 6s);
    world.TakeBrush();
    Brush(Sim::Direction::Up, 12s);
    // Two strokes of 12 seconds make 24. More than 22 is only possible if the seconds from before
    // the loss are still counted.
    EXPECT_GT(Level()->Sides().GetValid()[0], 22);
    // This brings the brushing to 36 seconds, past the half minute from which a level counts when
    // it is quit.
    Brush(Sim::Direction::Down, 12s);
    Tap("Quit");
    EXPECT_EQ(Child().Games, 1);
    world.Wait(10s);
    // Losing the brush and taking it again must not split one level into two sessions.
    EXPECT_THAT(world.Backend.Sdk.Sessions(), SizeIs(1));
}

TEST_F(PaintTest, WhoeverTakesLongIsAskedAndMayGoOn) {
    StartLevel();
    // Nobody brushes, so the question comes when the play time of two minutes is up.
    world.Visitor.WaitFor("Keep painting", 130s);
    const float played = Level()->GetPlayedSeconds();
    world.Wait(20s);
    EXPECT_EQ(Level()->GetPlayedSeconds(), played) << "the clock waits for the answer";
    Tap("Keep painting");
    // The question whether to stop follows at 240 played seconds, two minutes after the first one.
    // Each "A little more" puts the next one off by 60 seconds, which is why 61 are enough below.
    // The last one stays open for longer than the 60 seconds of patience, and the level ends by
    // itself.
    world.Visitor.WaitFor("A little more", 130s);
    Tap("A little more");
    world.Visitor.WaitFor("A little more", 61s);
    world.Wait(61s);
    EXPECT_EQ(Child().Games, 1) << "nobody answers";
    LeaveScore();
    Tap("No");
    TellOpinion();

    StartLevel();
    // With 30 seconds a side the target is 29, and a side is completed from 80 percent of it on,
    // which is 23.2. The 26 seconds above are enough for that, the 15 below are not.
    Brush(Sim::Direction::Up, 26s);
    Brush(Sim::Direction::Down, 15s);
    world.Visitor.WaitFor("I'm done", 130s);
    Tap("I'm done");
    EXPECT_EQ(Child().Games, 2);
    const auto& picture = *world.Runtime.Scene.Find("Picture")->Get<Paint_PaintController>();
    EXPECT_FALSE(picture.CanPaint(Direction::UP)) << "the rest comes by itself";
    EXPECT_TRUE(picture.CanPaint(Direction::DOWN));
}

TEST_F(PaintTest, WhoBrushesOnWhenTheTimeIsUpKeepsPainting) {
    StartLevel();
    Brush(Sim::Direction::Up, 119s);
    // Started without the helper, which would wait for its end. The stroke passes the mark of 120
    // seconds by about one second, too little to answer the question; the five seconds further
    // down do.
    world.Brush().Hand().Stop().Brush(Sim::Direction::Up, 2s);  // and looks up
    world.Visitor.WaitFor("Time's up!", 5s);
    world.Wait(10s);
    EXPECT_TRUE(world.Visitor.Sees("Time's up!"));
    Brush(Sim::Direction::Down, 5s);
    EXPECT_FALSE(world.Visitor.Sees("Time's up!"));
    EXPECT_TRUE(Level()->IsPlaying());

    // Two more minutes lead past 240 played seconds, where the question whether to stop reaches
    // even a running brush. Brushing on does not answer this one.
    Brush(Sim::Direction::Down, 2min);
    world.Visitor.WaitFor("So clean!", 10s);
    Brush(Sim::Direction::Down, 10s);
    EXPECT_TRUE(world.Visitor.Sees("So clean!")) << "enough is enough";
}

TEST_F(PaintTest, ALongRoundEndsAndCountsThoughTheBrushIsPutDown) {
    SetTargetDuration(240);
    StartLevel();
    // In a round of 240 seconds the question whether to stop is due at 300 at the earliest, and
    // brushing beyond 240 moves it to 60 seconds after the last stroke. So the level still plays
    // after 50 seconds of rest and asks within the next 15.
    Brush(Sim::Direction::Up, 4min);
    world.Visitor.WaitFor("Time's up!", 5s);
    Brush(Sim::Direction::Down, 5s);
    world.Brush().Hand().Stop();
    world.Wait(50s);
    EXPECT_TRUE(Level()->IsPlaying());
    world.Visitor.WaitFor("A little more", 15s);
    world.Wait(61s);
    EXPECT_EQ(Child().Games, 1);
}

TEST_F(PaintTest, WhoBrushesOnInALongRoundFinishesThePicture) {
    SetTargetDuration(240);
    StartLevel();
    // Four strokes of 85 seconds make 340, so the time is up at 240, during the third. The brush
    // simply goes on, which answers that question and keeps putting off the next, until the fourth
    // side reaches its target.
    PaintAll(85s);
    EXPECT_EQ(Child().Games, 1) << "nobody has interrupted";
    EXPECT_EQ(Child().currentImage, 1);
}

TEST_F(PaintTest, WhoHasPaintedKnowsHow) {
    // StartLevel would switch the tutorial off itself. Here one finished game has to be enough to
    // skip it.
    Child().Games = 1;
    Tap("icons/play");
    EXPECT_TRUE(world.Runtime.Loop.RunUntil([&] { return Level() != nullptr && Level()->IsPlaying(); }, 20s));
}

TEST_F(PaintTest, ANameGoesToThePictureThatWasSeen) {
    for (const std::size_t picture : {0, 1}) {
        Child().Images[picture].IsSaved = true;
        Child().Images[picture].Colours = Paint_GameColor::Draw();
    }
    Tap("Gallery");
    Tap("Rename");
    // The form for the name covers the whole gallery, so the arrow cannot be reached. Otherwise
    // the name typed below would go to the second picture.
    EXPECT_THROW(Tap("Next picture"), std::runtime_error) << "a finger beside the box";
    world.Visitor.Type("Wally");
    Tap("OK");
    EXPECT_EQ(Child().Images[0].Name, "Wally");
    Tap("Next picture");
    EXPECT_FALSE(world.Visitor.Sees("Wally"));
}

TEST_F(PaintTest, WhoHasNearlyFinishedIsNotAskedWhenTheTimeIsUp) {
    StartLevel();
    for (const auto side : {Sim::Direction::Up, Sim::Direction::Down, Sim::Direction::Left, Sim::Direction::Right}) {
        // These strokes make 114 seconds and leave each side half a second short of 29. The level
        // plays on until 120 and then ends without a question, as up to two seconds are forgiven.
        Brush(side, 28500ms);
    }
    EXPECT_TRUE(Level()->IsPlaying());
    world.Visitor.WaitFor("Continue", 15s);
    EXPECT_EQ(Child().Games, 1);
}

// Mia brushes in the mornings and in the evenings, Tom in the mornings only. Both keep all pictures.
TEST_F(PaintTest, TwoChildrenPaintForAWeekAndLoseNothing) {
    MolarixAPIHandler::Instance()->EditProfile("Tom", {.profile_birthday = "2022-05-01"},
                                               Receiver(UserAccount::Instance(), &UserAccount::ProfileInfoResponse));
    world.Wait(2s);
    // Goes without Enter, as no brush is needed here. The last 20 seconds leave time for the
    // children's data to arrive.
    const auto restart = [this] {
        world.Hook.Reset();
        world.Wait(5s);
        world.Open(AppState::Paint);
        world.Visitor.WaitFor("Colours", 30s);
        world.Wait(20s);
    };
    const auto childOf = [](const std::string& name) -> Paint_PlayerInfo& {
        return static_cast<Paint_PlayerInfo&>(*ChildStore::Instance()->FindByName(name));
    };
    std::map<std::string, std::vector<std::pair<std::string, PaintColours>>> kept;
    // Books a full game without playing a level, then saves and sends it as the level does after a
    // Yes.
    const auto paint = [&](const std::string& name) {
        ChildStore& children = *ChildStore::Instance();
        Paint_PlayerInfo& child = childOf(name);
        children.SetActiveProfile(1, children.SlotOf(&child));
        // Chosen before Book, which moves currentImage on to the next picture.
        Paint_PlayerInfo::Image& image = child.Images[static_cast<std::size_t>(child.currentImage)];
        Paint_Reward::Book(child, {.Seconds = {30, 30, 30, 30}, .Played = 120}, Now());
        image.IsSaved = true;
        image.Colours = Paint_GameColor::Draw();
        // Games already includes this one, so the names run Mia1, Mia2 and so on, and a picture in
        // the wrong place is noticed.
        image.Name = name + std::to_string(child.Games);
        kept[name].emplace_back(image.Name, image.Colours);
        children.SAVE();
        ChildSync::Instance()->SendScore();
        world.Wait(5s);
    };

    restart();
    const Instant monday = world.Runtime.Loop.UtcNow();
    for (int day = 0; day < 7; ++day) {
        world.Runtime.Loop.SetUtc(monday + std::chrono::days(day));
        // The fourth day has no connection. Both children paint after a restart without it, and
        // the next day begins with a restart that has it again.
        world.Line.IsDown = day == 3;
        if (day == 3 || day == 4) restart();
        paint("Mia");
        paint("Tom");
        world.Runtime.Loop.SetUtc(monday + std::chrono::days(day) + 11h);
        paint("Mia");
    }
    for (const bool isNewPhone : {false, true}) {
        if (isNewPhone) Paint_SaveDataManager::DeleteData();
        restart();
        for (const auto& [name, pictures] : kept) {
            const Paint_PlayerInfo& child = childOf(name);
            const int count = static_cast<int>(pictures.size());
            EXPECT_EQ(child.Games, count) << name;
            EXPECT_EQ(child.currentImage, count) << name;
            // Mia has painted 14 pictures and Tom 7; whole division makes this level 4 for her and
            // level 2 for him.
            EXPECT_EQ(child.Progress.level, 1 + count / 4) << name;
            for (std::size_t i = 0; i < pictures.size(); ++i) {
                EXPECT_TRUE(child.Images[i].IsSaved) << name << i;
                EXPECT_EQ(std::pair(child.Images[i].Name, child.Images[i].Colours), pictures[i]) << name << i;
            }
        }
    }
}

TEST_F(PaintTest, PicturesOutliveTheGamesPack) {
    Child().Progress.level = 6;
    Child().Games = 24;
    for (Paint_PlayerInfo::Image& image : Child().Images) image.IsSaved = true;
    // Saved without a connection, so the profile is still unsent when the pack goes and has to be
    // sent without it.
    world.Line.IsDown = true;
    ChildStore::Instance()->SAVE();
    play.DeletePack(AppState::Paint);
    ASSERT_FALSE(PaintChapters::AreKnown());

    world.Line.IsDown = false;
    EXPECT_THAT(world.Hook.FindUnsent(), Contains("Glimmora Paint: Mia")) << "a log-out sends it";
    world.Wait(10s);
    EXPECT_THAT(world.Hook.FindUnsent(), testing::Not(Contains("Glimmora Paint: Mia")));
    for (const bool isNewPhone : {false, true}) {
        if (isNewPhone) Paint_SaveDataManager::DeleteData();
        world.Hook.Reset();
        world.Wait(5s);
        Enter();
        EXPECT_EQ(Child().Progress.level, 6) << isNewPhone;
        EXPECT_THAT(Child().Images, testing::AllOf(SizeIs(24), Each(Field(&Paint_PlayerInfo::Image::IsSaved, true))))
            << isNewPhone;
    }
}

TEST_F(PaintTest, EveryPageFitsInEveryLanguage) {
    // The gallery needs a kept picture, or it would have none to show.
    Child().Images[0].IsSaved = true;
    Child().Images[0].Colours = Paint_GameColor::Draw();
    for (const char* page : {"Pictures", "Colours", "Gallery", "Goals", "Settings"}) {
        Tap(page);
        world.Wait(1s);
        if (world.Visitor.Sees("Next chapter")) Tap("Next chapter");  // which is locked
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << page;
        world.Visitor.Press(KeyCode::Back);
        world.Wait(500ms);
    }
}

}  // namespace
}  // namespace App
