#include "games/world/World.h"

#include "games/shooter/ShooterPlay.h"

namespace App {
namespace {

struct WorldTest : ShooterPlay {
    WorldTest() : ShooterPlay(AddWorld, AppState::Glimmora) {}
};

TEST_F(WorldTest, AGoodBrushingBeatsManyAndTheBestRoundCounts) {
    OpenMenu();
    Begin();
    BrushWell(120);
    const int kills = Level()->GetKills();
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

TEST_F(WorldTest, AShortRoundCountsForItsEnemiesOnly) {
    OpenMenu();
    Begin();
    BrushWell(20);
    const int kills = Level()->GetKills();
    visitor.Tap("Quit");
    world.Wait(1s);
    EXPECT_EQ(Mia().totalEnemiesKilled, kills);
    visitor.WaitFor("Your goals", 20s);
    EXPECT_EQ(Mia().Games, 0);
}

}  // namespace
}  // namespace App
