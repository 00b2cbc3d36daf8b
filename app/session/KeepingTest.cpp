#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/session/RecommendationSystem.h"

// What a child has won stays its own: on the phone, on the backend, and from one day to the next.

namespace App {
namespace {

struct KeepingTest : testing::Test {
    Sim::Child& Stored() { return *play.World.Backend.Kids.FindFamily("anna@example.com")->Find("Mia"); }
    void WaitUntil(std::chrono::year_month_day day) {
        play.World.Runtime.Loop.SetUtc(std::chrono::sys_days(day) + std::chrono::hours(9));
        tokens.VerifyDateAndCoinsCollected();
    }

    TestPlay play{{[](AppScenes& app) {
        app.Add(AppState::MainMenu, [](GameObject&) {});
        app.Add({.State = AppState::Game8,
                 .Name = "_Minigame_Game8_Name",
                 .Picture = "frog",
                 .Difficulty = DifficultyLevel::EASY});
    }}};
    MiniGameNuboTokenManagement& tokens = *MiniGameNuboTokenManagement::Instance();
};

TEST_F(KeepingTest, TokensBeginAnewEachDay) {
    using namespace std::chrono;
    WaitUntil(year(2026) / 6 / 10);
    for (int i = 0; i < 10; ++i) tokens.Collect();
    EXPECT_FALSE(tokens.CanCollect());
    EXPECT_TRUE(tokens.GrantBonus());
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_FALSE(tokens.CanCollect()) << "the next game of the same day";
    EXPECT_FALSE(tokens.GrantBonus());
    WaitUntil(year(2026) / 7 / 10);
    EXPECT_TRUE(tokens.CanCollect()) << "the same day of another month";
    EXPECT_TRUE(tokens.GrantBonus());
}

TEST_F(KeepingTest, EachChildHasItsOwnTokens) {
    tokens.VerifyDateAndCoinsCollected();
    tokens.Collect();
    UserAccount::Instance()->SetActiveProfile("");
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 0);
    UserAccount::Instance()->SetActiveProfile("Mia");
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 1);
}

TEST_F(KeepingTest, AnAnswerDoesNotUndoWhatHasHappenedSince) {
    GameSessionManager& session = *GameSessionManager::Instance();
    play.World.Line.Delay = 5s;
    play.Child().BH_CoinsCollected = 5;
    session.SaveDataToServerAndSync(1);
    play.World.Wait(1s);
    play.Child().BH_CoinsCollected = 8;  // and nobody says so
    play.World.Wait(9s);
    EXPECT_EQ(play.Child().BH_CoinsCollected, 8);
    EXPECT_THAT(Stored().scores["MiniGames"], testing::HasSubstr("\"BH_CoinsCollected\":5"));

    session.SaveDataToServerAndSync(1);
    play.World.Wait(1s);
    play.Child().BH_CoinsCollected = 9;
    session.SaveDataToServerAndSync(1);  // goes out with the next post
    play.World.Wait(20s);
    EXPECT_EQ(play.Child().BH_CoinsCollected, 9);
    EXPECT_THAT(Stored().scores["MiniGames"], testing::HasSubstr("\"BH_CoinsCollected\":9"));
}

TEST_F(KeepingTest, AChildSaysHowItLikedAGameAndHearsOfAnother) {
    const Engine::Visitor& visitor = play.World.Visitor;
    play.World.Open(AppState::MainMenu);
    RecommendationSystem::Instance()->ShowRecommendation({}, AppState::Game7, "Mia", 6);
    visitor.WaitFor("Send");
    visitor.Tap("Send");
    visitor.Wait(1s);
    EXPECT_TRUE(RecommendationSystem::IsOpen()) << "nothing is chosen yet";
    visitor.Tap("hard");
    visitor.Wait(1s);
    visitor.Tap("Send");
    visitor.Wait(1s);
    EXPECT_THAT(visitor.Texts(), testing::Contains(testing::HasSubstr("That was tricky. Next time try")));
    visitor.Tap("Continue");
    visitor.Wait(1s);
    EXPECT_FALSE(RecommendationSystem::IsOpen());
}

}  // namespace
}  // namespace App
