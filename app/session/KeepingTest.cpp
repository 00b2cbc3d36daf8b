/*
 * Plays in a simulated world with a backend, a network line, brushes and a clock, and checks that
 * tokens, rewards, records and recordings are neither lost nor counted twice. The tests disturb
 * the line, the clock or the child's profile, let simulated time run, and then read what the phone
 * shows or the backend holds. Those that look at the count of the day call
 * VerifyDateAndCoinsCollected themselves after they have changed the day or the child.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>

#include "app/session/BonusCoinsPage.h"
#include "app/session/LocalNotificationController.h"
#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/session/RecommendationSystem.h"
#include "app/session/RewardPost.h"
#include "app/session/ScorePage.h"
#include "app/session/ScoreStarSystem.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/FullDisk.h"
#include "sim/world/SoundCount.h"

// What a child has won stays its own: on the phone, on the backend, and from one day to the next.

namespace App {
namespace {

struct KeepingTest : testing::Test {
    // Looks the child up by name at each call, so it serves only as long as the backend still
    // calls her Mia; tests that rename her search for the new name.
    Sim::Child& Stored() { return *play.World.Backend.Kids.FindFamily("anna@example.com")->Find("Mia"); }
    // Sets the clock to nine in the morning, UTC, and has the day checked at once.
    void WaitUntil(std::chrono::year_month_day day) {
        play.World.Runtime.Loop.SetUtc(std::chrono::sys_days(day) + std::chrono::hours(9));
        tokens.VerifyDateAndCoinsCollected();
    }

    TestPlay play{{[](AppScenes& app) {
        app.Add(AppState::MainMenu, [](GameObject&) {});
        app.Add({.State = AppState::Game8,
                 .Scene = {.Build = [](GameObject&) {}},
                 .Name = "_Minigame_Game8_Name",
                 .Picture = "frog",
                 .Difficulty = DifficultyLevel::EASY});
    }}};
    // Stands after play because members are initialised in this order: the instance is looked up
    // only when the world has been built.
    MiniGameNuboTokenManagement& tokens = *MiniGameNuboTokenManagement::Instance();
};

TEST_F(KeepingTest, TokensBeginAnewEachDay) {
    using namespace std::chrono;
    WaitUntil(year(2026) / 6 / 10);
    // Ten tokens are all that a day allows, and the bonus is granted apart from them, even when
    // the ten are used up.
    for (int i = 0; i < 10; ++i) tokens.Collect();
    EXPECT_FALSE(tokens.CanCollect());
    EXPECT_TRUE(tokens.GrantBonus());
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_FALSE(tokens.CanCollect()) << "the next game of the same day";
    EXPECT_FALSE(tokens.GrantBonus());
    // Both dates fall on a 10th, so a check that compared the day of the month alone would keep
    // June's full count.
    WaitUntil(year(2026) / 7 / 10);
    EXPECT_TRUE(tokens.CanCollect()) << "the same day of another month";
    EXPECT_TRUE(tokens.GrantBonus());
}

TEST_F(KeepingTest, ThePointsAreCountedOnceThePresentIsOpened) {
    play.World.Open(AppState::MainMenu);
    auto& page = AddCanvas(tokens.Object().AddChild()).Put<ScoreStarSystem>(Fill());
    page.InputGameData({.SecondsBrushed = {30, 30, 30, 30}, .Score = 9000});
    // Five seconds would be ample for the counting, so the number would be there already if it did
    // not wait for the present.
    play.World.Wait(5s);
    page.TakeBonus();
    // At 200 ms the counting may have begun but must not have reached 9000; three seconds later it
    // must have.
    play.World.Wait(200ms);
    EXPECT_THAT(play.World.Visitor.Texts(), testing::Not(testing::Contains("9000")));
    play.World.Wait(3s);
    EXPECT_THAT(play.World.Visitor.Texts(), testing::Contains("9000"));
}

TEST_F(KeepingTest, AGoodRoundBringsUpToThreeStars) {
    play.World.Open(AppState::MainMenu);
    tokens.GrantBonus();  // no present hides the page
    auto& page = AddCanvas(tokens.Object().AddChild()).Put<ScoreStarSystem>(Fill());
    // The scores lie in pairs around each step: the first star comes between 1900 and 2100, the
    // second between 4900 and 5100, the third between 7900 and 8100.
    for (const auto& [score, stars] : {std::pair(1900, 0), {2100, 1}, {4900, 1}, {5100, 2}, {7900, 2}, {8100, 3}}) {
        page.InputGameData({.SecondsBrushed = {30, 30, 30, 30}, .Score = score});
        play.World.Wait(3s);
        const auto isStar = [](const Image* image) {
            return image->Sprite == GetPicture("icons/star") && image->Object().IsActive();
        };
        // Only active star images count, since a page may hold stars that are not won and
        // therefore hidden.
        EXPECT_EQ(std::ranges::count_if(page.Object().GetBelow<Image>(), isStar), stars) << score;
    }
}

TEST_F(KeepingTest, EachChildHasItsOwnTokens) {
    tokens.VerifyDateAndCoinsCollected();
    tokens.Collect();
    // The check after each switch brings up the count of the child who is active now: Tom starts
    // at 0, and Mia finds her 1 again.
    UserAccount::Instance()->SetActiveProfile("Tom");
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 0);
    UserAccount::Instance()->SetActiveProfile("Mia");
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 1);
}

TEST_F(KeepingTest, TheCountOfTheDayGoesWithTheChildAndNotWithItsName) {
    BrusherProfile& mia = play.Child();
    mia.profileID = "";  // she was made without the backend
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_TRUE(tokens.GrantBonus());
    // The id comes after the bonus was taken without one. The day's record must move over to it:
    // the token collected now makes 1, and the bonus stays taken.
    mia.profileID = "id-1";
    tokens.Collect();
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 1);
    EXPECT_FALSE(tokens.GrantBonus());
    mia.displayName = "Maria";
    UserAccount::Instance()->SetActiveProfile("Maria");
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 1) << "after she was renamed";
    EXPECT_FALSE(tokens.GrantBonus());
    // The name is still Maria, but another id means another child, so both the count and the bonus
    // start afresh.
    mia.profileID = "id-2";
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 0) << "of a new child that is called like one who has gone";
    EXPECT_TRUE(tokens.GrantBonus());
}

TEST_F(KeepingTest, TokensArriveOnceWhateverHappensOnTheWay) {
    tokens.VerifyDateAndCoinsCollected();
    // The first token meets two failures in turn, no line at all and then a backend that answers
    // 503. It has to outlast both and arrive along with the second, which makes 2.
    play.World.Line.IsDown = true;
    tokens.Collect();
    play.World.Wait(5s);
    play.World.Line.IsDown = false;
    play.World.Line.Answer = Engine::HttpResponse{.Status = 503};
    play.World.Wait(2min);
    play.World.Line.Answer.reset();
    tokens.Collect();
    play.World.Wait(2min);
    EXPECT_EQ(Stored().tokens, 2);

    // Here the request gets through and just its answer is lost. The backend has already added the
    // bonus of 10 to the 2, so sending it again blindly would end at 22 instead of 12.
    play.World.Line.Losses = {{Sim::Loss::Answer, "nubo_tokens"}};
    EXPECT_TRUE(tokens.GrantBonus());
    play.World.Runtime.Loop.RunUntil([this] { return play.World.Line.Losses.empty(); }, 1min);
    EXPECT_EQ(Stored().tokens, 12);
    play.World.Hook.Reset();
    play.World.Wait(2min);
    EXPECT_EQ(Stored().tokens, 12);
}

TEST_F(KeepingTest, TokensThatNeverArrivedAreSentAgainThoughOthersCameMeanwhile) {
    Stored().tokens = 10;
    play.World.Line.Delay = 2s;
    // This time the request itself is lost, so the backend has added nothing and the bonus must be
    // sent again.
    play.World.Line.Losses = {{Sim::Loss::Request, "nubo_tokens"}};
    EXPECT_TRUE(tokens.GrantBonus());
    play.World.Runtime.Loop.RunUntil([this] { return play.World.Line.Losses.empty(); }, 1min);
    // The total moves from 10 to 11 through somebody else. A sender that took any change for the
    // arrival of its own tokens would stop here; the right end is 10 + 1 + 10 = 21.
    Stored().tokens += 1;  // on the other phone
    play.World.Wait(20s);
    EXPECT_EQ(Stored().tokens, 21);
}

TEST_F(KeepingTest, TokensOfAChildThatTheAccountsListLacksAreItsOwn) {
    BrusherProfile& mia = play.Child();
    mia.displayName = "Maria";  // as another phone has renamed her
    Stored().name = "Maria";
    UserAccount::Instance()->SetActiveProfile("Maria");
    // Makes sure of the premise: if the account did know Maria, the test would go down the
    // ordinary path and prove nothing.
    ASSERT_EQ(UserAccount::Instance()->GetActiveProfile(), "");
    tokens.Collect();
    play.World.Wait(2min);
    EXPECT_EQ(play.World.Backend.Kids.FindFamily("anna@example.com")->Find("Maria")->tokens, 1);
    // The token must not be booked as something of the family's either.
    EXPECT_EQ(play.World.Backend.Kids.FindFamily("anna@example.com")->finishedPuzzles, 0);
}

TEST_F(KeepingTest, TokensFollowAChildOfAnotherEditionToItsNewName) {
    Sim::Family& family = *play.World.Backend.Kids.FindFamily("anna@example.com");
    play.Child() = {};  // only a game knows her
    // The id goes along with the old name, and it is the id that leads to the child once the
    // backend calls her Maria.
    UserAccount::Instance()->SetActiveProfile("Mia", Stored().id);
    Stored().name = "Maria";
    tokens.Collect();
    play.World.Wait(10s);
    EXPECT_EQ(family.Find("Maria")->tokens, 1);
    // With no child left under that id the token can never be delivered, so it must be given up
    // and not stay among the unsent things for good.
    family.children.clear();
    tokens.Collect();
    play.World.Wait(10s);
    EXPECT_THAT(AppStartHook::Current().FindUnsent(), testing::Not(testing::Contains("_Unsent_Tokens")));
}

TEST_F(KeepingTest, TokensWaitForTheirChildAndGoToNobodyElse) {
    Sim::Family& family = *play.World.Backend.Kids.FindFamily("anna@example.com");
    UserAccount::Instance()->SetActiveProfile("Tom");  // a game has made him, and could not send him yet
    tokens.Collect();
    play.World.Wait(10s);
    // So far Tom had no id and the backend no Tom, so the token had to wait. As it was collected
    // without an id, the name is enough to find him now.
    family.children.push_back({.id = "tom", .name = "Tom"});
    play.World.Wait(2min);
    EXPECT_EQ(family.Find("Tom")->tokens, 1);

    // From here on Tom has an id, and the token collected offline belongs to that id. By the time
    // the phone is online again, another child of the same name has taken his place: it must get
    // nothing, and the token is dropped.
    UserAccount::Instance()->SetActiveProfile("Tom", "tom");
    play.World.Runtime.Phone.SetOnline(false);
    tokens.Collect();
    *family.Find("Tom") = {.id = "another", .name = "Tom"};
    play.World.Runtime.Phone.SetOnline(true);
    play.World.Wait(2min);
    EXPECT_EQ(family.Find("Tom")->tokens, 0);
    EXPECT_THAT(AppStartHook::Current().FindUnsent(), testing::Not(testing::Contains("_Unsent_Tokens")));
}

TEST_F(KeepingTest, TheLostAnswerOfAJigsawIsNoSecondReward) {
    const Sim::Family& family = *play.World.Backend.Kids.FindFamily("anna@example.com");
    play.World.Runtime.Phone.SetOnline(false);
    RewardPost::Instance()->AddJigsaw();
    play.World.Wait(5s);
    EXPECT_EQ(family.finishedPuzzles, 0);
    // The reward was kept while offline. Once the phone is back, the first answer to this GET gets
    // lost, and three minutes leave time for a second try that could count the jigsaw twice.
    play.World.Line.Losses = {{Sim::Loss::Answer, "puzzle_reward", HttpRequest::Kind::Get}};
    play.World.Runtime.Phone.SetOnline(true);
    play.World.Wait(3min);
    // Shows that the loss has really taken place; otherwise the count of 1 would say nothing about
    // lost answers.
    EXPECT_THAT(play.World.Line.Losses, testing::IsEmpty());
    EXPECT_EQ(family.finishedPuzzles, 1);
    EXPECT_THAT(AppStartHook::Current().FindUnsent(), testing::Not(testing::Contains("_Unsent_Jigsaw")));
}

TEST_F(KeepingTest, ABrushThatIsLateIsRecordedFromThenOn) {
    Sim::World& world = play.World;
    // Keeps the second brush away, so that the session can only be recorded with the first.
    world.Brush(2).Rssi = Sim::Peripheral::OutOfReach;
    world.TakeBrush();
    GameSessionManager& session = *GameSessionManager::Instance();
    for (const Duration late : {0s, 1s, 3s}) {  // on its way, linked, about to be ready
        const std::size_t before = world.Backend.Sdk.Sessions().size();
        world.Brush().Restart();
        // After the restart the old connection may still count as ready for a moment. Waiting
        // until it has dropped keeps the session from starting with a brush that is not late at
        // all.
        ASSERT_TRUE(world.Runtime.Loop.RunUntil(
            [&] { return world.Sdk.GetConnectionState(1) < UIKit::ConnectionState::Ready; }, 10s));
        world.Wait(late);
        session.StartNewSession(60);
        const auto isReady = [&] { return session.IsBrushReady(); };
        ASSERT_TRUE(world.Runtime.Loop.RunUntil(isReady, 10s)) << late.count();
        world.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min);
        // Longer than the session's 60 seconds, so that it has ended and its recording can have
        // reached the backend.
        world.Wait(70s);
        // The count was taken anew in this round, so exactly one more means that the late start
        // made neither no recording nor two.
        EXPECT_EQ(world.Backend.Sdk.Sessions().size(), before + 1) << late.count();
    }
}

TEST_F(KeepingTest, ASessionEndsWithItsGameAlsoWithoutTheBrush) {
    play.World.TakeBrush();
    GameSessionManager& session = *GameSessionManager::Instance();
    session.StartNewSession(60);
    play.World.Brush().Hand().Brush(Sim::Direction::Up, 50s);
    play.World.Wait(50s);
    // The link goes 10 seconds before the end. After 70 seconds in all, the game's clock and the
    // SDK's session must both be over, though the brush can no longer take part.
    play.World.Nearby.SwitchOff();
    play.World.Wait(20s);
    EXPECT_TRUE(session.IsGameFinished());
    EXPECT_FALSE(play.World.Sdk.IsInGameplay());
}

TEST_F(KeepingTest, AnAnswerDoesNotUndoWhatHasHappenedSince) {
    GameSessionManager& session = *GameSessionManager::Instance();
    play.World.Line.Delay = 5s;
    play.Child().BH_CoinsCollected = 5;
    session.SaveDataToServerAndSync();
    play.World.Wait(7s);                 // the backend's record has been read, and ours is on its way
    play.Child().BH_CoinsCollected = 8;  // and nobody says so
    play.World.Wait(9s);
    // The answer belongs to the record with 5. Taking it over would wipe out the 8, while the
    // backend rightly holds 5, as nobody has saved since.
    EXPECT_EQ(play.Child().BH_CoinsCollected, 8);
    EXPECT_THAT(Stored().scores["MiniGames"], testing::HasSubstr("\"BH_CoinsCollected\":5"));

    // Now the change to 9 is saved while the sync before it is still running. That second call
    // must not get lost: a further sync has to carry the 9 to the backend.
    session.SaveDataToServerAndSync();
    play.World.Wait(7s);
    play.Child().BH_CoinsCollected = 9;
    session.SaveDataToServerAndSync();  // goes out with the next sync
    play.World.Wait(30s);
    EXPECT_EQ(play.Child().BH_CoinsCollected, 9);
    EXPECT_THAT(Stored().scores["MiniGames"], testing::HasSubstr("\"BH_CoinsCollected\":9"));
}

TEST_F(KeepingTest, AFullPhoneIsToldOnceUntilThereIsRoom) {
    const char* message = "Your phone is full. Make some room, then try again!";
    play.World.Open(AppState::Game8);
    play.World.TakeBrush();
    const auto isToldAfterRound = [&] {
        GameSessionManager::Instance()->StartNewSession(60);
        play.World.Brush().Hand().SwitchOn().Brush(Sim::Direction::Up, 1min);
        play.World.Wait(62s);
        return play.World.Visitor.Sees(message);
    };
    // With the line down nothing can be handed to the backend, so what is recorded has to find
    // room on the phone.
    play.World.Line.IsDown = true;
    for (const std::size_t roomLeft : {0, 5'000}) {  // for nothing at all, or not for the recording
        {
            // The disk is full only within this block. In it the first round brings the message,
            // and after a tap on it the second round must stay silent.
            const Engine::FullDisk disk(roomLeft);
            EXPECT_TRUE(isToldAfterRound()) << roomLeft;
            play.World.Visitor.Tap(message);
            play.World.Wait(1s);
            EXPECT_FALSE(isToldAfterRound()) << roomLeft;
        }
        // There is room again, so no message may come. The next pass of the loop fills the disk
        // once more and expects to be told anew, so the silence must not last for ever.
        play.World.Wait(1min);
        EXPECT_FALSE(isToldAfterRound()) << roomLeft;
    }
}

TEST_F(KeepingTest, AChildSaysHowItLikedAGameAndHearsOfAnother) {
    const Engine::Visitor& visitor = play.World.Visitor;
    play.World.Open(AppState::MainMenu);
    RecommendationSystem::Instance()->ShowRecommendation({}, AppState::Game7, "Mia", 6);
    visitor.WaitFor("Send");
    // Both counters are made when the page is already open, so they count just the taps that
    // follow.
    const Sim::SoundCount refusals(play.World.Runtime, "effects/Alert");
    const Sim::SoundCount clicks(play.World.Runtime, "effects/Button");
    visitor.Tap("Send");
    visitor.Wait(1s);
    EXPECT_TRUE(RecommendationSystem::IsOpen()) << "nothing is chosen yet";
    EXPECT_EQ(refusals.Get(), 1);
    visitor.Tap("hard");
    visitor.Wait(1s);
    visitor.Tap("Send");
    visitor.Wait(1s);
    // These are the tap on "hard" and the second "Send"; the refused one gave the alert instead of
    // a click.
    EXPECT_EQ(clicks.Get(), 2);
    EXPECT_THAT(visitor.Texts(), testing::Contains(testing::HasSubstr("That was tricky. Next time try")));
    visitor.Tap("Continue");
    visitor.Wait(1s);
    EXPECT_FALSE(RecommendationSystem::IsOpen());
}

TEST_F(KeepingTest, WhoFindsPaintingTooHardHearsOfSomethingEasier) {
    const Engine::Visitor& visitor = play.World.Visitor;
    play.World.Open(AppState::MainMenu);
    RecommendationSystem::Instance()->ShowRecommendation({}, AppState::Paint, "Mia", 7);
    visitor.Tap("hard");
    visitor.Tap("Send");
    visitor.Wait(1s);
    // Game8 is the one game that the fixture adds with a difficulty, and it is EASY, so it is what
    // can be offered here.
    EXPECT_THAT(visitor.Texts(),
                testing::Contains(testing::HasSubstr("That was tricky. Next time try <b>Hungry Frog</b>")));
}

TEST_F(KeepingTest, WhoBrushesEveryDayIsNotCalledBack) {
    struct : Tracked {
        int Count = 0;
    } messages;
    play.World.Runtime.Phone.Notified.Add(&messages, [&] { ++messages.Count; });
    const auto brushThenPause = [&] {
        play.World.Open(AppState::Game8);
        GameSessionManager::Instance()->StartNewSession(1);
        play.World.Wait(2s);
        Loop& loop = play.World.Runtime.Loop;
        // 22 hours stay just below the 23 after which the first reminder is due; the two minutes
        // that follow leave room for the look at the clock once a minute.
        loop.SetUtc(loop.UtcNow() + duration_cast<Ticks>(22h));
        play.World.Wait(2min);
        return messages.Count;
    };
    for (int day = 0; day < 2; ++day) EXPECT_EQ(brushThenPause(), 0) << "nobody has asked for reminders";
    LocalNotificationController::SetPostGameNotifications();
    // Without being put off by the rounds, the reminder would be due on the second day: 22 + 22 =
    // 44 hours is past 23.
    for (int day = 0; day < 2; ++day) EXPECT_EQ(brushThenPause(), 0);
    Loop& loop = play.World.Runtime.Loop;
    // With no round in between, the last pause grows to 24 hours. That passes the first reminder
    // alone, as the next one waits for 72, hence exactly one message.
    loop.SetUtc(loop.UtcNow() + duration_cast<Ticks>(2h));
    play.World.Wait(2min);
    EXPECT_EQ(messages.Count, 1) << "it has stopped";
}

TEST_F(KeepingTest, TheBackKeyLeadsOnFromTheScore) {
    const auto pressBack = [this] {
        play.World.Visitor.Press(Engine::KeyCode::Back);
        play.World.Wait(2s);
    };
    play.World.Open(AppState::Game8);
    const Canvas& canvas = AddCanvas(tokens.Object().AddChild(), Cover::Hud);
    canvas.Put<ScorePage>(Fill()).Show();
    auto& present = canvas.Put<BonusCoinsPage>(Fill());
    present.ShowIfEarned();
    // Each press takes one step only: the first closes the present, the second leads from the
    // score to the recommendation, the third closes that and ends in the main menu.
    pressBack();
    EXPECT_FALSE(present.Object().IsActive());
    EXPECT_FALSE(RecommendationSystem::IsOpen());
    pressBack();
    EXPECT_TRUE(RecommendationSystem::IsOpen()) << "it was the child's first game";
    pressBack();
    EXPECT_FALSE(RecommendationSystem::IsOpen());
    EXPECT_EQ(AppSystem::GetCurrentState(), AppState::MainMenu);
}

}  // namespace
}  // namespace App
