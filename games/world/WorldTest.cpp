/*
 * Plays rounds of one game in a simulated world and compares the places where a result is kept:
 * the running level, the child's profile on the phone and the record at the backend. The level's
 * kill count is read straight after the brushing and then serves as the expected value for the
 * other places. Between the brushing and the comparison the tests cut the network, restart the app
 * or change the backend's record.
 */
#include "games/world/World.h"

#include "app/shell/Chronos.h"
#include "games/frame/WorldGame.h"
#include "games/shooter/ShooterTest.h"

namespace App {
namespace {

struct WorldTest : ShooterTest {
    WorldTest() : ShooterTest(AddWorld, AppState::Glimmora) {}
};

TEST_F(WorldTest, AGoodBrushingBeatsManyAndTheBestRoundCounts) {
    OpenMenu();
    Begin();
    BrushWell(120);
    const int kills = Level()->GetKills();
    // Keeps the equalities below from passing with nothing counted on both sides.
    EXPECT_GT(kills, 10);
    visitor.WaitFor("Continue", 20s);
    EXPECT_EQ(Mia().totalEnemiesKilled, kills);
    EXPECT_GT(Mia().Score, 0);
    EXPECT_EQ(Mia().Score, Mia().WeeklyScore);
    world.Wait(8s);
    visitor.Tap("Continue");  // the present
    visitor.Tap("Continue");
    visitor.WaitFor("How did you like Glimmora?", 20s);
}

TEST_F(WorldTest, ALongerBrushingCountsAlikeAndSurvivesALostNetwork) {
    OpenMenu();
    Chronos::Relativify(240);
    world.Line.IsDown = true;
    Begin();
    BrushWell(240);
    const int kills = Level()->GetKills();
    visitor.WaitFor("Continue", 20s);
    EXPECT_EQ(Mia().totalEnemiesKilled, kills);
    for (const float seconds : Mia().ValidTime) EXPECT_NEAR(seconds, 60, 2);

    world.Hook.Reset();  // as if it was killed on the page with the result
    // The line is still down when the app comes back, so the result has to outlast the app's own
    // memory before it can be sent.
    world.Wait(20s);
    world.Line.IsDown = false;
    OpenMenu();
    EXPECT_EQ(Mia().totalEnemiesKilled, kills);
    world.Wait(5s);
    EXPECT_THAT(world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["Glimmora"],
                testing::HasSubstr("\"totalEnemiesKilled\":" + std::to_string(kills)));
}

// The other one then sends as many rounds, but more enemies, and perhaps another first moment of the day.
TEST_F(WorldTest, ARoundCountsOnceThoughAnotherPhoneBreaksOffAShortOneAfterIt) {
    using Record = MXAPI_GameDataModel::Glimmora;
    OpenMenu();
    Begin();
    BrushWell(120);
    const int kills = Level()->GetKills();
    visitor.WaitFor("Continue", 20s);
    world.Wait(5s);
    // A reference and not a copy: writing through it changes what the backend holds, and reading
    // it again after the wait shows what the phone has made of it.
    std::string& stored = world.Backend.Kids.FindFamily("ada@example.org")->Find("Mia")->scores["Glimmora"];
    auto record = FromJson<Record>(stored).value();
    ASSERT_EQ(record.totalEnemiesKilled, kills);
    record.totalEnemiesKilled += 3;
    record.firstBrushToday = ToServerDate(Now());
    stored = ToJson(record);
    world.Wait(2min);
    record = FromJson<Record>(stored).value();
    // With 12 kills the backend now says 15. Adding the phone's round once more would give 27 and
    // two games, and overwriting the record would give 12.
    EXPECT_EQ(record.GamesPlayed, 1);
    EXPECT_EQ(record.totalEnemiesKilled, kills + 3);
}

TEST_F(WorldTest, ANewLevelIsNotCoveredByTheRecordThatCameWithIt) {
    OpenMenu();
    Mia().Progress.level = 2;
    ShooterVisit::Instance()->NewLevelUnlocked = ShooterVisit::Instance()->NewHighScore = true;
    WorldGame::Open(WorldScene::Menu);
    visitor.WaitFor("A new level is open. Have a look!", 30s);
    visitor.Press(KeyCode::Back);
    visitor.WaitFor("Not now");
    visitor.Tap("Not now");
    world.Wait(2s);
    EXPECT_TRUE(visitor.Sees("Level 2"));
    EXPECT_FALSE(visitor.Sees("So far"));
}

TEST_F(WorldTest, AShortRoundCountsForItsEnemiesOnly) {
    OpenMenu();
    Begin();
    BrushWell(20);
    const int kills = Level()->GetKills();
    visitor.Tap("Quit");
    world.Wait(1s);
    EXPECT_EQ(Mia().totalEnemiesKilled, kills);
    visitor.WaitFor("icons/play", 20s);
    world.Wait(2s);
    EXPECT_FALSE(visitor.Sees("Your goals")) << "nothing new is on that page";
    EXPECT_EQ(Mia().Games, 0);
}

}  // namespace
}  // namespace App
