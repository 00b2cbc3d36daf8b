#include <fmt/format.h>
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/session/PlayTest.h"
#include "app/shell/Services.h"
#include "engine/storage/Settings.h"
#include "games/dance/Dance.h"
#include "games/dance/Dance_GameData.h"
#include "games/dance/Dance_GameSessionManager.h"
#include "games/frame/WorldGame.h"
#include "sim/world/EveryLanguage.h"

namespace App {
namespace {

using testing::AllOf;
using testing::Gt;
using testing::IsEmpty;
using testing::Lt;
using testing::SizeIs;

// Mia, whom her parents have signed in, and whoever dances with her.
class DanceTest : public testing::Test {
protected:
    void Enter(const char* players = "One player") {
        world.Open(AppState::Dance);
        world.TakeBrush(1);
        visitor.WaitFor(players, 20s);
        visitor.Tap(players);
    }
    void Tap(std::string_view what) {
        visitor.WaitFor(what, 20s);
        visitor.Tap(what);
        world.Wait(1s);
    }
    static bool IsIn(WorldScene scene) {
        return WorldGame::Instance() != nullptr && WorldGame::Instance()->GetCurrentScene() == scene;
    }
    Dance_GameSessionManager* Round() const {
        Dance_GameSessionManager* round = nullptr;
        world.Runtime.Scene.ForEachRoot([&round](const GameObject& root) {
            if (auto* found = root.Get<Dance_GameSessionManager>()) round = found;
        });
        return round;
    }
    void StartRound() {
        Tap("icons/play");
        world.Runtime.Loop.RunUntil(
            [this] { return Round() != nullptr && Round()->GetPhase() == RoundClock::Phase::Play; }, 60s);
    }
    // They brush the side that the arrow shows, or another.
    void Dance(Duration time, int players = 1, int shift = 0) {
        Direction brushed = Direction::NONE;
        for (; time > Duration() && Round() != nullptr && Round()->GetPhase() == RoundClock::Phase::Play;
             time -= 100ms) {
            const auto side = static_cast<Direction>((static_cast<int>(Round()->GetShownSide()) + shift) % 4);
            if (std::exchange(brushed, side) != side) {
                for (int player = 1; player <= players; ++player) Brush(player, side);
            }
            world.Wait(100ms);
        }
    }
    void Brush(int player, Direction side) {
        world.Brush(player).Hand().Stop().Brush(static_cast<Sim::Direction>(static_cast<int>(side) + 1), 1min);
    }
    // Taps on whatever leads on.
    void ReturnToMenu() {
        for (int i = 0; i < 20 && !IsIn(WorldScene::Menu); ++i) {
            for (const char* way : {"Not now", "Continue"}) {
                if (!visitor.Sees(way)) continue;
                visitor.Tap(way);
                break;
            }
            world.Wait(2s);
        }
        ASSERT_TRUE(IsIn(WorldScene::Menu));
        world.Wait(3s);
        if (!visitor.Sees("Send")) return;
        Tap("ok");
        Tap("Send");
    }
    static Dance_BrusherProfile& Child(int player = 1) { return *Dance_GameData::GetActiveProfile(player); }

    TestPlay play{{AddDance}};
    Sim::World& world = play.World;
    const Engine::Visitor& visitor = world.Visitor;
};

TEST_F(DanceTest, AChildDancesAndTheNextStageOpens) {
    Enter();
    StartRound();
    Dance(3min);
    world.Wait(3s);
    EXPECT_EQ(Child().Games, 1);
    EXPECT_THAT(Child().HighScore, Gt(7000));
    EXPECT_EQ(Child().Progress.level, 2);
    const int coins = Child().coins;
    EXPECT_THAT(coins, Gt(50)) << "for the dance and the level";
    ReturnToMenu();
    EXPECT_EQ(Child().backGroundIndex, 1);

    const auto& settings = Services::Current().Settings;
    EXPECT_THAT(settings.Get("Dance_GameData", ""), testing::HasSubstr("None%^*AskUserHasMolarix%^*0"));
    EXPECT_EQ(settings.Get("Dance_MaxProfiles", 0), 6);

    WorldGame::Leave();
    world.Wait(15s);
    world.Line.IsDown = true;
    Enter();
    visitor.WaitFor("Wardrobe", 20s);
    EXPECT_EQ(Child().coins, coins) << "this phone keeps it";
    EXPECT_EQ(Child().Games, 1);
}

TEST_F(DanceTest, WhoEndsEarlyKeepsNothingAndLosesNothing) {
    Enter();
    StartRound();
    Dance(20s);
    const Dance_BrusherProfile before = Child();
    Tap("Quit");
    world.Runtime.Loop.RunUntil([] { return IsIn(WorldScene::Menu); }, 30s);
    EXPECT_EQ(Child().coins, before.coins);
    EXPECT_EQ(Child().HighScore, before.HighScore);
    EXPECT_EQ(Child().Games, before.Games);
}

TEST_F(DanceTest, TheSideThatIsShownCountsAndOthersHardly) {
    struct Case {
        const char* Who;
        int Shift;  // from the side that is shown
        int Least;
        int Most;
    };
    constexpr Case Good{"follows the arrow", 0, 140, 1000};
    constexpr Case Wrong{"brushes another side", 1, -1, 60};
    for (const Case& child : {Good, Wrong}) {
        Enter();
        StartRound();
        Dance(30s, 1, child.Shift);
        EXPECT_THAT(Round()->GetLogic(1).GetScore(), AllOf(Gt(child.Least), Lt(child.Most))) << child.Who;
        Tap("Quit");
        WorldGame::Leave();
        world.Wait(15s);
    }
}

TEST_F(DanceTest, TwoDanceAndTheBetterOneWins) {
    MolarixAPIHandler::Instance()->EditProfile("Tom", {.profile_birthday = "2019-05-01"},
                                               Receiver(UserAccount::Instance(), &UserAccount::ProfileInfoResponse));
    world.Wait(2s);
    Enter("Two players");
    world.TakeBrush(2);
    Tap("Mia");
    Tap("Tom");
    Tap("Play");
    visitor.WaitFor("Switch players", 20s);
    EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty());
    Tap("Switch players");
    EXPECT_EQ(Child(1).GetDisplayName(), "Tom");
    for (const int player : {1, 2}) world.Brush(player).Hand().SwitchOn();
    world.Wait(1s);
    StartRound();
    Dance(20s, 2);
    world.Brush(2).Hand().Stop();
    Dance(3min);
    world.Wait(3s);
    EXPECT_TRUE(Child(1).wonLastBattle);
    EXPECT_FALSE(Child(2).wonLastBattle);
    EXPECT_EQ(Child(1).multiplayerGames, 1);
    EXPECT_EQ(Child(2).multiplayerGames, 1);
    ReturnToMenu();
}

TEST_F(DanceTest, ThePrizeDrawIsJoinedEnteredAndPaysOnce) {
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
    Dance(3min);
    for (int i = 0; i < 20 && !visitor.Sees("Enter the draw"); ++i) {
        if (visitor.Sees("Not now")) {
            visitor.Tap("Not now");
        } else if (visitor.Sees("Continue")) {
            visitor.Tap("Continue");
        }
        world.Wait(2s);
    }
    Tap("Enter the draw");
    ReturnToMenu();
    const int coins = Child().coins;
    WorldGame::Leave();
    world.Wait(15s);

    tellDates(-48h, -1h);
    Enter();
    Tap("Collect the coins");
    world.Wait(3s);
    EXPECT_EQ(Child().coins, coins + 50);
    WorldGame::Leave();
    world.Wait(15s);
    Enter();
    world.Wait(10s);
    EXPECT_FALSE(visitor.Sees("Collect the coins"));
}

TEST_F(DanceTest, APhotoIsAFileAsLongAsItIsAFace) {
    const auto photos = [this] { return world.Data.List("GlimmoraDance/ProfileImages"); };
    Enter();
    Child().tutorialViewed.assign(20, 1);
    Tap("Wardrobe");
    Tap("_CAMERA");
    Tap("Take photo");
    Tap("Back");
    EXPECT_TRUE(Child().UsesPhoto());
    EXPECT_THAT(photos(), SizeIs(1));
    Tap("Wardrobe");
    Tap("_CAMERA");
    Tap("Remove photo");
    Tap("Yes");
    Tap("Back");
    EXPECT_FALSE(Child().UsesPhoto());
    EXPECT_THAT(photos(), IsEmpty());
}

}  // namespace
}  // namespace App
