/*
 * Plays the pet's home as a child would, by tapping and dragging what is on the screen, against a
 * simulated backend, clock and network. A test usually prepares the stored child, opens the game
 * and then compares what the screen shows, what the app believes (Player) and what the backend
 * holds (Stored). What is changed in the store after opening stands for another phone or for an
 * answer that got lost, and the app finds out when it next asks. Wait lets time run, while SetUtc
 * makes the clock jump to another day.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <algorithm>
#include <functional>
#include <numeric>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/PlayTest.h"
#include "app/shell/GGame_AssetLoader.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Localization.h"
#include "app/shell/ToolTipSystem.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "games/pet/Derizoduve_BacteriaScript.h"
#include "games/pet/Derizoduve_PlayerData.h"
#include "games/pet/Pet.h"
#include "games/pet/PetRoom.h"
#include "sim/world/EveryLanguage.h"
#include "sim/world/SoundCount.h"

namespace App {
namespace {

using std::chrono::days;
using std::chrono::hours;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;

constexpr std::string_view Shut = "The present won't open right now. Is the internet on?";

struct PetTest : testing::Test {
    PetTest() {
        // Somebody who has read all tips.
        std::vector<int>& viewed = GameData::Instance()->globalTutorialsViewed;
        // Numbers 0 to 119 count as read, so that no tip gets in the way of the taps. A test about
        // a tip takes its number out again or clears the list.
        viewed.resize(120);
        std::iota(viewed.begin(), viewed.end(), 0);
        GameData::Instance()->SAVE();
    }

    // This is the backend's own record, so writing to it changes what the app is told next. The
    // name has to exist, as the result of Find is used unchecked.
    Sim::Child& Stored(std::string_view name = "Mia") {
        return *world.Backend.Kids.FindFamily("anna@example.com")->Find(name);
    }
    // What the app believes, which may differ from Stored until an answer has come.
    static const Derizoduve_PlayerData& Player() { return *Derizoduve_PlayerData::Instance(); }
    // The wait leaves time for a quick answer and for what moves on the screen. Tests that look at
    // the moment right after a tap call the visitor directly.
    void Tap(std::string_view what) {
        world.Visitor.Tap(what);
        world.Wait(700ms);
    }
    // Meant for 1 to 3. The earlier forms get their dates too, all long past, so that brushings
    // done in a test come after the last of them.
    void Grow(int phase) {
        Stored().pet.evolution_phase = phase;
        Stored().pet.evolution_dates.phase_1 = "2020-01-01T08:00:00";
        if (phase > 1) Stored().pet.evolution_dates.phase_2 = "2020-02-01T08:00:00";
        if (phase > 2) Stored().pet.evolution_dates.phase_3 = "2020-03-01T08:00:00";
    }
    // One entry is one portion. The same name twice means two portions, which GetFood counts
    // together.
    void GiveFood(const char* name) { Stored().pet.items.push_back({.name = name, .type = "Food", .place = "Food"}); }
    void Open() {
        world.Open(AppState::Game10);
        world.Wait(3s);
    }
    void GoOut() {
        Tap("Quit");
        world.Wait(5s);
    }
    void Brush(int times) {
        // The number runs on through the whole test, so no two brushings share an id. They start
        // at the simulated time, so the clock must be moved between calls to spread them over
        // days.
        for (int i = 0; i < times; ++i) {
            world.Backend.Kids.Take({.id = std::to_string(++brushings),
                                     .user = UserAccount::Instance()->GetUserId(),
                                     .profile = "Mia",
                                     .start = Now(),
                                     .up = 120});
        }
    }
    // Asks the backend, not the screen: owning a thing is not enough, it must also be the active
    // one.
    bool IsShown(std::string_view item) {
        return std::ranges::any_of(Stored().pet.items,
                                   [item](const Sim::PetItem& own) { return own.name == item && own.is_active; });
    }
    // From one thing to another, in pixels.
    Vector2 Way(std::string_view from, std::string_view to) const {
        // Both ends are centres, so that something dragged by this way from its own centre lands
        // in the middle of the target.
        const auto middle = [this](std::string_view name) {
            return world.Runtime.Scene.Find(name)->Get<Box>()->AreaOnScreen().Center();
        };
        return middle(to) - middle(from);
    }
    bool AreStainsShown() const {
        const auto images = world.Runtime.Scene.Find("Mouth")->GetAbove<Canvas>()->Object().GetBelow<Image>();
        // The picture alone proves nothing, as its object may be switched off.
        return std::ranges::any_of(images, [](const Image* image) {
            return image->Sprite == GetPicture("pet/stains") && image->Object().IsActive();
        });
    }
    // The keys end with the child's name, here the one most tests play with. A need that was never
    // written reads as 0.
    float Need(const char* key) const { return world.Settings.Get(std::string(key) + "Mia", 0.0f); }

    // Must stand before world, which refers into it.
    TestPlay play{{AddPet, [](AppScenes& app) { app.Add(AppState::MainMenu, [](GameObject&) {}); }}};
    Sim::World& world = play.World;
    int brushings = 0;
};

TEST_F(PetTest, AnEggIsRubbedAndHatchesByBrushing) {
    std::erase(GameData::Instance()->globalTutorialsViewed, 118);
    Open();
    Tap("This is the living room. Stroke the egg!");
    EXPECT_EQ(world.Runtime.Phone.GetSleepTimeout(), world.Hook.GetDefaultScreenTimeout());
    EXPECT_TRUE(world.Visitor.Sees("0/10"));
    EXPECT_TRUE(IsShown("Red Rug")) << "nobody lives in a bare room";
    // An egg doesn't eat, so the kitchen stays closed until it has hatched.
    EXPECT_FALSE(world.Runtime.Scene.Find("Kitchen")->Get<Button>()->IsInteractable);
    world.Visitor.Drag("NuboEgg", {60, 10}, 1s);
    EXPECT_GT(Need("Derizoduve_Happy_Amount_"), 0.1f);
    GoOut();

    Brush(1);
    Open();
    EXPECT_TRUE(world.Visitor.Sees("1/10")) << "the first day counts";
    GoOut();
    // The first day gets two brushings on top of the earlier one but counts for two only. Five
    // days thus give exactly the 10 that an egg needs.
    for (int day = 0; day < 5; ++day) {
        Brush(2);
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + days(1));
    }
    Open();
    world.Visitor.WaitFor("Your egg has hatched! Hello, baby Nubo!");
    world.Wait(1s);
    Tap("Great!");
    EXPECT_TRUE(world.Visitor.Sees("0/20"));
    EXPECT_EQ(Stored().pet.evolution_phase, 1);
    // Walking through the rooms and coming back must neither repeat the feast nor bring back the
    // old count.
    Tap("Kitchen");
    Tap("Living room");
    GoOut();
    Open();
    EXPECT_TRUE(world.Visitor.Sees("0/20"));
}

TEST_F(PetTest, AHatIsBoughtWornAndTakenOff) {
    Grow(3);
    Stored().tokens = 12;
    Open();
    Tap("Market");
    Tap("Wardrobe");
    Tap("clothing_hat");
    Tap("Next thing");
    EXPECT_TRUE(world.Visitor.Sees("Crown"));
    Tap("Take thing");
    Tap("No, thanks");
    EXPECT_EQ(Stored().tokens, 12);
    Tap("clothing_hat");
    // The shelf begins at what is worn, here no hat, so the crown is one step away. It costs 10 of
    // the 12 tokens.
    Tap("Next thing");
    Tap("Take thing");
    Tap("Yes!");
    EXPECT_EQ(Stored().tokens, 2);
    EXPECT_TRUE(IsShown("Crown"));
    EXPECT_TRUE(world.Visitor.Sees("2"));
    Tap("clothing_hat");
    // Back to the free default, which is put on without a question about paying.
    Tap("Previous thing");
    Tap("Take thing");
    EXPECT_TRUE(IsShown("No Hat"));
    EXPECT_FALSE(IsShown("Crown"));
    Tap("clothing_hat");
    // Before the first hat comes the last one, as the shelf goes round. The 2 tokens left are not
    // enough for it.
    Tap("Previous thing");
    Tap("Take thing");  // the nightcap
    Tap("Yes!");
    EXPECT_TRUE(world.Visitor.Sees("You need a few more tokens. Play a game and get some!"));

    Tap("You need a few more tokens. Play a game and get some!");
    Tap("evolution");
    // From the third form the next one is the first again. The choice changes the looks, while the
    // date of the third form remains as proof that it was reached.
    Tap("Next thing");
    Tap("Take thing");
    EXPECT_EQ(Stored().pet.evolution_phase, 1) << "who is grown may be a baby again";
    EXPECT_NE(Stored().pet.evolution_dates.phase_3, "");
}

TEST_F(PetTest, FurnitureIsHeardWhenItIsBought) {
    Grow(1);
    Stored().tokens = 100;
    Open();
    Tap("Market");
    Tap("main_rug");
    Tap("Next thing");
    Tap("Take thing");
    // Counts from here on, so that sounds made while choosing don't matter.
    const Sim::SoundCount arrivals(world.Runtime, "pet/pop");
    Tap("Yes!");
    EXPECT_EQ(arrivals.Get(), 1);
}

TEST_F(PetTest, WhatIsBoughtStaysWhereItWasChosen) {
    Grow(1);
    Stored().tokens = 100;
    Open();
    Tap("Market");
    Tap("main_rug");
    Tap("Next thing");
    const Canvas& canvas = *world.Runtime.Scene.Find("main_rug")->GetAbove<Canvas>();
    const PetRoom& room = *canvas.Object().GetBelow<PetRoom>().front();
    const Image& rug = *room.GetArea(itemType::main_rug).Object().Get<Image>();
    // A copy, to compare with while the image itself may change.
    const Sprite chosen = rug.Sprite;
    Tap("Take thing");
    // Slow only from here, so that the purchase is still unanswered while the rug is watched.
    world.Line.Delay = 1s;
    world.Visitor.Tap("Yes!");
    // Three seconds in small steps cover the time before, during and after the answer. A short
    // return to the old rug would show up in one of them.
    for (int i = 0; i < 30; ++i) {
        world.Wait(100ms);
        ASSERT_EQ(rug.Sprite, chosen) << i;
    }
    EXPECT_NE(Player().GetShown(itemType::main_rug), Player().itemLibrary.DefaultOf(itemType::main_rug));
}

TEST_F(PetTest, ABabyIsExplainedInTwoVisits) {
    GameData::Instance()->globalTutorialsViewed.clear();
    Grow(1);
    const std::vector<std::vector<std::string>> visits{
        {"Here you can wash Nubo and brush its teeth.", "Keep brushing, and Nubo grows up!",
         "Is Nubo hungry? The food is in the kitchen."},
        {"This is the living room. Stroke your friend!", "These are your Nubo tokens. Every game brings you more.",
         "Here you get new things for the home."}};
    // A visit explains three things at most. After the third no tip is active, although three more
    // are waiting, and they come with the next visit.
    for (const auto& tips : visits) {
        Open();
        for (const std::string& tip : tips) {
            ASSERT_TRUE(world.Visitor.Sees(tip)) << tip;
            Tap(tip);
        }
        EXPECT_FALSE(ToolTipSystem::IsActive());
        GoOut();
    }
    Open();
    EXPECT_FALSE(ToolTipSystem::IsActive());
}

TEST_F(PetTest, APurchaseWithoutAnAnswerIsNeitherPaidTwiceNorLost) {
    Grow(1);
    Stored().tokens = 40;
    Open();
    Tap("Kitchen");
    Tap("Food store");
    // An error of this kind leaves open whether the purchase went through, so the app must neither
    // take it as paid nor forget it.
    world.Line.Answer = HttpResponse{.Status = 502};
    Tap("Stew");
    EXPECT_TRUE(world.Visitor.Sees("I can't reach the shop right now. Is the internet on? Nothing gets lost."));
    Tap("I can't reach the shop right now. Is the internet on? Nothing gets lost.");
    Tap("Stew");  // nothing is sold meanwhile
    Tap("I can't reach the shop right now. Is the internet on? Nothing gets lost.");
    world.Line.Answer.reset();
    // Now the backend looks as if the first stew had been sold after all: 40 - 2 = 38.
    GiveFood("Stew");  // the first one had arrived
    Stored().tokens = 38;
    world.Wait(1s);
    // With a purchase still in doubt, a tap first fetches the true state and buys nothing. The
    // next one buys again, which makes 36 and two portions.
    Tap("Stew");
    EXPECT_EQ(Player().GetOwnedCoins(), 38) << "it has only looked what there is";
    world.Wait(1s);
    Tap("Stew");
    EXPECT_EQ(Player().GetOwnedCoins(), 36);
    EXPECT_EQ(Stored().tokens, 36);
    EXPECT_THAT(Player().GetFood(), Contains(testing::Pair(testing::_, 2)));

    world.Wait(1s);
    world.Line.IsDown = true;
    Tap("Stew");
    // Long enough for the app to give up on a line that doesn't answer at all.
    world.Wait(21s);
    Tap("I can't reach the shop right now. Is the internet on? Nothing gets lost.");
    world.Line.IsDown = false;
    // Here the app has time to clear up the doubt by itself, so the following tap is a purchase
    // and not just another look.
    world.Wait(20s);
    Tap("Stew");
    EXPECT_EQ(Stored().tokens, 34) << "the first tap after an outage counts";

    // The app still believes in 34 tokens. A clear refusal, unlike silence, allows it to say that
    // nothing was paid, and it takes over the backend's 0.
    Stored().tokens = 0;  // spent on another phone
    world.Wait(1s);
    Tap("Stew");
    EXPECT_TRUE(world.Visitor.Sees("That didn't work. You have not paid anything."));
    EXPECT_EQ(Player().GetOwnedCoins(), 0);
}

TEST_F(PetTest, WhatIsLateOrMissedHappensOnce) {
    constexpr std::string_view offline = "I can't reach the shop right now. Is the internet on? Nothing gets lost.";
    Grow(3);
    Stored().tokens = 20;
    GiveFood("Apple");
    Stored().pet.items.push_back({.name = "Striped Shirt", .type = "skin", .place = "Veste"});
    Open();

    // A gift that stays shut at first.
    Tap("Gift");
    world.Line.Answer = HttpResponse{.Status = 502};
    Tap("Open");
    Tap(Shut);
    world.Line.Answer.reset();
    // Trying again after the error brings the gift once: 20 + 1 = 21.
    Tap("Open");
    world.Visitor.WaitFor("1 Nubo token");
    Tap("Great!");
    EXPECT_EQ(Player().GetOwnedCoins(), 21);

    // A meal that may have been eaten.
    Tap("Kitchen");
    world.Line.Answer = HttpResponse{.Status = 502};
    world.Visitor.Drag("Apple", Way("Apple", "Mouth"), 700ms);
    world.Wait(3s);
    Tap(offline);
    // The backend did take the apple, although the app was told of an error. Until it looks again,
    // the apple may still lie on the table.
    std::erase_if(Stored().pet.items, [](const Sim::PetItem& item) { return item.name == "Apple"; });
    world.Line.Answer.reset();
    world.Visitor.Drag("Apple", {0, 40});  // which makes it look again
    world.Wait(2s);
    EXPECT_FALSE(world.Visitor.Sees("Apple"));

    // A finger that doesn't wait for a slow answer.
    Tap("Food store");
    world.Line.Delay = 3s;
    world.Visitor.Tap("Stew");
    // These taps fall into the three seconds of the purchase. They must not buy anything: 21 - 2 =
    // 19.
    for (int i = 0; i < 5; ++i) world.Visitor.TapAt({600, 480});
    world.Wait(5s);
    world.Line.Delay = 50ms;
    EXPECT_EQ(Stored().tokens, 19);
    EXPECT_EQ(Player().GetOwnedCoins(), 19);
    Tap("Leave store");

    // Clothes that are no longer there.
    Tap("Market");
    Tap("Wardrobe");
    Tap("clothing_vest");
    // Taken away behind the app's back, after the wardrobe was opened. The app still offers the
    // shirt as owned, and only the refusal tells it otherwise.
    std::erase_if(Stored().pet.items, [](const Sim::PetItem& item) { return item.name == "Striped Shirt"; });
    while (!world.Visitor.Sees("Striped shirt")) Tap("Next thing");
    Tap("Take thing");
    Tap("That didn't work. You have not paid anything.");
    EXPECT_EQ(Stored().tokens, 19);
    EXPECT_FALSE(Player().Owns(*Player().itemLibrary.Find("Striped Shirt")));
    EXPECT_TRUE(Player().Owns(*Player().itemLibrary.Find("No Clothes"))) << "to take off what else there is";
}

TEST_F(PetTest, APurchaseWaitsForTokensThatAreOnTheirWay) {
    Grow(1);
    Stored().tokens = 20;
    Open();
    Tap("Kitchen");
    Tap("Food store");
    world.Line.Delay = 1s;
    // The backend books the 5 tokens, but the app doesn't hear of it and has to send them again,
    // which must not count twice.
    world.Line.Losses = {{Sim::Loss::Answer, "nubo_tokens"}};
    RewardPost::Instance()->AddTokens(5);
    world.Wait(500ms);
    // The delay is a second, so the tokens are still on their way here. The purchase has to come
    // after them: 20 + 5 - 2 = 23.
    Tap("Stew");  // for two
    world.Wait(20s);
    EXPECT_EQ(Stored().tokens, 23);
    EXPECT_EQ(Player().GetOwnedCoins(), 23);
    EXPECT_THAT(Player().GetFood(), ElementsAre(testing::Pair(testing::_, 1)));
}

TEST_F(PetTest, TokensThatCameInMeanwhileCount) {
    Grow(3);
    Open();
    // The app believes in 0 tokens. It has to ask the backend before it turns the child away, both
    // for food and later for the crown.
    Stored().tokens = 2;  // earned on another phone
    Tap("Kitchen");
    Tap("Food store");
    Tap("Stew");
    EXPECT_EQ(Stored().tokens, 0);
    Tap("Leave store");
    Stored().tokens = 10;
    Tap("Market");
    Tap("Wardrobe");
    Tap("clothing_hat");
    Tap("Next thing");
    Tap("Take thing");
    Tap("Yes!");
    world.Wait(1s);
    EXPECT_TRUE(IsShown("Crown"));
    EXPECT_EQ(Stored().tokens, 0);
}

TEST_F(PetTest, AMealLeavesTheTableInOrderAndThePageBright) {
    Grow(2);
    Stored().tokens = 2;
    for (const char* food : {"Stew", "Apple", "Stew"}) GiveFood(food);
    Open();
    // Nobody has washed this pet yet, so its stains show in the living room.
    EXPECT_TRUE(AreStainsShown());
    Tap("Kitchen");
    EXPECT_FALSE(AreStainsShown()) << "who eats is clean";
    world.Line.Delay = 1500ms;
    world.Visitor.Drag("Stew", Way("Stew", "Mouth"), 700ms);
    // The answer is still out, but a meal goes on without a cover over the page.
    world.Wait(500ms);
    EXPECT_FALSE(LoadingOverlay::IsShown());
    world.Wait(4s);
    // Taking the first stew out of the list would leave the apple in front. The table keeps its
    // order of kinds instead.
    EXPECT_EQ(Player().GetFood().front().first->name, "Stew") << "the rest stays where it was";
    Tap("Food store");
    // The cover comes late on purpose. It is absent after one second, present after three and gone
    // once the answer has arrived after four.
    world.Line.Delay = 4s;
    world.Visitor.Tap("Stew");
    world.Wait(1s);
    EXPECT_FALSE(LoadingOverlay::IsShown());
    world.Wait(2s);
    EXPECT_TRUE(LoadingOverlay::IsShown()) << "nobody is left to wonder";
    world.Wait(3s);
    EXPECT_FALSE(LoadingOverlay::IsShown());
}

// However often the line breaks, it grows once, and every brushing since then counts.
TEST_F(PetTest, GrowthThatWasNotHeardOfIsToldAgain) {
    // First the backend never hears of the growth, then it grows the pet but the app isn't told.
    // Both look the same to the app, which has to report again without growing the pet twice.
    for (const Sim::Loss::What lost : {Sim::Loss::Request, Sim::Loss::Answer}) {
        const int phase = Stored().pet.evolution_phase;
        // Twenty brushings are more than the egg of the first round needs and just enough for the
        // baby of the second.
        for (int day = 0; day < 10; ++day) {
            Brush(2);
            world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + days(1));
        }
        world.Line.Losses.assign(3, {lost, "derizoduve/evolution"});
        Open();
        Tap("Great!");
        GoOut();
        // The app starts anew while a report may still be open, so the report has to outlive the
        // running app.
        world.Hook.Reset();
        world.Wait(30s);
        EXPECT_EQ(Stored().pet.evolution_phase, phase + 1);
        // Brushings count from the day after the last form. Two on the next day must therefore
        // show as 2.
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + days(1));
        Brush(2);
        Open();
        EXPECT_TRUE(world.Visitor.Sees("2/20"));
        GoOut();
    }
}

TEST_F(PetTest, AFormIsChosenOnlyOnceTheBackendKnowsIt) {
    Grow(2);
    for (int day = 0; day < 10; ++day) {
        Brush(2);
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + days(1));
    }
    // The backend still holds the second form when the child picks the first one. Sent too early,
    // the choice could be overwritten by the growth that follows it.
    world.Line.Losses.assign(2, {Sim::Loss::Request, "derizoduve/evolution"});
    Open();
    Tap("Great!");
    Tap("Market");
    Tap("Wardrobe");
    Tap("evolution");
    Tap("Next thing");
    Tap("Take thing");
    world.Wait(20s);
    EXPECT_EQ(Stored().pet.evolution_phase, 1);
    // Both have arrived in the right order: the growth left its date, and the choice made
    // afterwards decides the looks.
    EXPECT_NE(Stored().pet.evolution_dates.phase_3, "");
    EXPECT_EQ(Player().GetPhase(), 1);
}

TEST_F(PetTest, APresentWithoutAnAnswerSaysSoAndIsOpenedOnce) {
    Open();
    Tap("Gift");
    // The present is opened and booked, but the app only sees silence. Opening it again must show
    // the same content and not give a second token.
    world.Line.Losses = {{Sim::Loss::Answer, "rewards"}};
    Tap("Open");
    Tap(Shut);
    Tap("Open");
    world.Visitor.WaitFor("1 Nubo token");  // it was opened after all
    // The present is already known, so the outage must not bring it back as unopened.
    world.Line.IsDown = true;
    Tap("Great!");
    world.Wait(20s);
    Tap("I can't reach the shop right now. Is the internet on? Nothing gets lost.");
    EXPECT_FALSE(world.Visitor.Sees("Open me!"));
    world.Line.IsDown = false;
    EXPECT_EQ(Stored().tokens, 1);
}

// The backend does what it was asked for, but the app never hears of it.
TEST_F(PetTest, AnAppThatIsKilledLosesNothing) {
    Grow(1);
    Stored().tokens = 20;
    const auto killAfter = [this](const std::function<void()>& act) {
        world.Line.LosesAnswers = true;
        act();
        world.Wait(300ms);
        // Reads the saved data apart from the running app. What the act changed has to be written
        // by now, as an app that is killed gets no chance to save.
        const Engine::Settings written(world.Data);
        EXPECT_EQ(written.Get("Derizoduve_Belly_Amount_Mia", 0.0f), Need("Derizoduve_Belly_Amount_"));
        world.Hook.Reset();
        world.Line.LosesAnswers = false;
        world.Wait(5s);
        Open();
        // After the new start both sides must agree, whatever was under way.
        EXPECT_EQ(Player().GetOwnedCoins(), Stored().tokens);
    };
    Open();
    Tap("Kitchen");
    Tap("Food store");
    killAfter([this] { world.Visitor.Tap("Stew"); });
    EXPECT_EQ(Stored().tokens, 18);
    EXPECT_THAT(Player().GetFood(), ElementsAre(testing::Pair(testing::_, 1)));

    Tap("Kitchen");
    // The portion is gone at the backend, so the filled belly has to survive as well, or the food
    // would be lost.
    killAfter([this] { world.Visitor.Drag("Stew", Way("Stew", "Mouth"), 700ms); });
    EXPECT_THAT(Player().GetFood(), IsEmpty());
    EXPECT_GT(Need("Derizoduve_Belly_Amount_"), 30) << "what was eaten fills";

    Tap("Gift");
    killAfter([this] { world.Visitor.Tap("Open"); });
    // 18 were left after the stew, and the present adds one.
    EXPECT_EQ(Stored().tokens, 19);
    EXPECT_FALSE(world.Visitor.Sees("Open me!"));
}

TEST_F(PetTest, NeitherAnotherLanguageNorAnotherDownloadChangesThePet) {
    Grow(2);
    GiveFood("Apple");
    GiveFood("Stew");
    Open();
    Tap("Kitchen");
    world.Visitor.Drag("Stew", Way("Stew", "Mouth"), 700ms);
    world.Wait(3s);
    const float belly = Need("Derizoduve_Belly_Amount_");
    ASSERT_GT(belly, 30);
    GoOut();
    for (const ELanguage language : {ELanguage::ja, ELanguage::de, ELanguage::en}) {
        Localization::Instance()->SwitchLanguage(language);
        Open();
        // The belly loses 10 an hour, so a tolerance of 1 stands for six minutes. The visits take
        // far less, while a reset would be noticed.
        EXPECT_NEAR(Need("Derizoduve_Belly_Amount_"), belly, 1);
        GoOut();
    }

    // Deletes what was downloaded for the game, after a question that the next tap answers. The
    // needs lie in the settings and must stay.
    GGame_AssetLoader::Instance()->DeleteGameAssets(AppState::Game10);
    world.Wait(1s);
    Tap("Delete");
    ASSERT_FALSE(AppSystem::GetDownloadedGames().contains(AppState::Game10));
    Open();
    EXPECT_EQ(Player().GetPhase(), 2);
    EXPECT_NEAR(Need("Derizoduve_Belly_Amount_"), belly, 1);
    Tap("Kitchen");
    EXPECT_TRUE(world.Visitor.Sees("Apple"));
}

TEST_F(PetTest, AHungryPetEatsAndAFullOneDoesNot) {
    Grow(2);
    for (const char* food : {"Stew", "Stew", "Apple"}) GiveFood(food);
    Open();
    Tap("Kitchen");
    const auto feed = [this](const char* food) {
        world.Visitor.Drag(food, Way(food, "Mouth"), 700ms);
        world.Wait(3s);
    };
    // Let go beside the mouth, the food isn't eaten. The backend still has the three portions
    // besides the free things of the home.
    world.Visitor.Drag("Stew", {0, -60});
    world.Wait(1s);
    EXPECT_EQ(Stored().pet.items.size(), 3 + Player().itemLibrary.Defaults().size()) << "it went back to the table";
    feed("Stew");
    EXPECT_NEAR(Need("Derizoduve_Belly_Amount_"), 70, 1);
    // A stew costs 2 tokens and so fills at least 50, by the rule that a full meal costs no more
    // than 4. On top of 70 that would exceed 100, where the belly stops.
    feed("Stew");
    EXPECT_NEAR(Need("Derizoduve_Belly_Amount_"), 100, 1);
    EXPECT_FALSE(world.Visitor.Sees("Stew"));
    // A full pet refuses, and the apple must stay on the table instead of being used up.
    world.Visitor.Drag("Apple", Way("Apple", "Mouth"), 700ms);
    EXPECT_TRUE(world.Visitor.Sees("I'm full!"));
    world.Wait(3s);
    EXPECT_FALSE(world.Visitor.Sees("I'm full!"));
    EXPECT_TRUE(world.Visitor.Sees("Apple"));
}

TEST_F(PetTest, NobodySleepsThroughTheFeastOfItsNewForm) {
    Grow(1);
    Open();
    // The first visit shows the baby before it is due to grow, so the feast belongs to the second
    // one.
    GoOut();
    for (int day = 0; day < 10; ++day) {
        Brush(2);
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + days(1));
    }
    // Set up before opening, as the pet could start to snore on arrival.
    const Sim::SoundCount snores(world.Runtime, "pet/snore");
    Open();
    Tap("Great!");
    EXPECT_EQ(snores.Get(), 0);
}

TEST_F(PetTest, StrokingPlaysTheWholeTune) {
    Grow(3);
    Open();
    const Sim::SoundCount tunes(world.Runtime, "pet/hearts");
    world.Visitor.Drag("Nubo", {60, 10}, 5s);
    // Two starts in five seconds: the tune begins again after it has ended, not with each movement
    // of the finger.
    EXPECT_EQ(tunes.Get(), 2);
}

TEST_F(PetTest, ThePlaceToTouchIsWhatTheTipTalksAbout) {
    std::erase(GameData::Instance()->globalTutorialsViewed, 26);
    Grow(2);
    Open();
    Tap("Kitchen");
    // This pet owns no food, so the hand has to point at the store, where some can be had.
    const Vector2 store = world.Runtime.Scene.Find("Food store")->Get<Box>()->AreaOnScreen().Center();
    const Box& hand = world.Runtime.Scene.Find("ToolTips")->GetBelow<Image>().back()->GetBox();
    EXPECT_LT((hand.AreaOnScreen().Center() - store).Length(), 150) << "there is nothing on the plate";
    Tap("Pull the food into Nubo's mouth. There is more in the basket.");

    Tap("Bathroom");
    Tap("Tub");
    world.Visitor.WaitFor("Scrub the mud off!");
}

TEST_F(PetTest, ABathLeadsBackToTheBathroomOnce) {
    Grow(2);
    Open();
    Tap("Bathroom");
    Tap("Bath");
    world.Wait(6s);
    const auto rub = [this](Duration time) {
        // To and fro over the whole pet.
        for (; time > Duration(); time -= 2s) {
            for (const float height : {590.0f, 530.0f, 460.0f, 420.0f}) {
                world.Visitor.DragFrom({270, height}, {180, 0}, 500ms);
            }
        }
    };
    // The limit ends the test with a failure if the water never becomes available, instead of
    // rubbing forever.
    for (int i = 0; i < 30 && !world.Visitor.Sees("Tap"); ++i) rub(2s);
    // Read before the water runs. The water then adds 10 and the finished bath another 10, and
    // each must be credited once.
    const float scrubbed = Need("Derizoduve_Hygiene_Amount_");
    Tap("Tap");
    world.Wait(7s);
    EXPECT_FLOAT_EQ(Need("Derizoduve_Hygiene_Amount_"), scrubbed + 10);
    for (int i = 0; i < 20 && !world.Visitor.Sees("All clean!"); ++i) rub(2s);
    world.Wait(5s);
    EXPECT_FLOAT_EQ(Need("Derizoduve_Hygiene_Amount_"), scrubbed + 20);
    world.Visitor.Tap("All clean!");
    // Looks early, while the cover that leads back to the home is still up.
    world.Wait(300ms);
    EXPECT_THAT(world.Visitor.Texts(), Contains("Your game is coming!"));
    world.Visitor.WaitFor("Bath");
    EXPECT_TRUE(world.Visitor.Sees("Nubo")) << "nobody sleeps after a bath";
    GoOut();
    Open();
    EXPECT_FALSE(world.Visitor.Sees("Bath")) << "later visits begin in the living room";
}

// It taps where the hand points, and scrubs each spot only as long as there is something to be seen.
TEST_F(PetTest, AChildThatCannotReadFindsItsWayThroughTheBath) {
    std::erase(GameData::Instance()->globalTutorialsViewed, 29);
    Grow(1);
    Open();
    Tap("Bathroom");
    ASSERT_TRUE(world.Visitor.Sees("Nubo loves the bath! Tap the tub."));
    // Taps the place and not the name, like a child that follows the hand.
    world.Visitor.TapAt(world.Runtime.Scene.Find("Bath")->Get<Box>()->AreaOnScreen().Center());
    world.Visitor.WaitFor("Scrub the mud off!");
    world.Wait(3s);
    std::vector<Image*> mud = world.Runtime.Scene.Find("Leave bath")->GetAbove<Canvas>()->Object().GetBelow<Image>();
    // The canvas holds many images, and the mud is told apart by its picture.
    std::erase_if(mud, [](const Image* image) { return image->Sprite != GetPicture("pet/things/dirt"); });
    ASSERT_EQ(mud.size(), 5);
    for (const Image* spot : mud) {
        const Vector2 place = spot->GetBox().AreaOnScreen().Center();
        // Stops as soon as a spot has nearly faded. If more scrubbing were needed after that, a
        // child would find nothing left to aim at, and the water would not be offered.
        for (int i = 0; i < 20 && spot->Tint.A > 0.1f; ++i) world.Visitor.DragFrom(place, {5, 0}, 200ms);
    }
    EXPECT_TRUE(world.Visitor.Sees("Turn on the water!"));
}

TEST_F(PetTest, TenBacteriaAreBrushedAway) {
    Grow(3);
    Open();
    Tap("Bathroom");
    Tap("Teeth");
    world.Wait(6s);
    Tap("Start");
    world.Wait(1s);
    // This message may or may not come, and it would stand in the way of the brush.
    if (world.Visitor.Sees("OK")) Tap("OK");
    world.Wait(3s);
    const Sim::SoundCount scrubbings(world.Runtime, "pet/scrub");
    world.Visitor.DragFrom({270, 100}, {20, 0}, 1s);
    // One stroke of a second makes one sound, however many frames it lasts.
    EXPECT_EQ(scrubbings.Get(), 1);
    const Canvas& canvas = *world.Runtime.Scene.Find("Leave teeth")->GetAbove<Canvas>();
    for (Derizoduve_BacteriaScript* each : canvas.Object().GetBelow<Derizoduve_BacteriaScript>()) {
        const Vector2 place = each->GetBox().AreaOnScreen().Center();
        // Strokes of 20 around the centre keep the brush on its target. The limit stops the
        // attempt if it doesn't come clean.
        for (int i = 0; i < 40 && !each->IsClean(); ++i) world.Visitor.DragFrom(place - Vector2(10, 0), {20, 0}, 500ms);
        // The game has ended, and there is nothing left to brush.
        if (world.Visitor.Sees("Again")) break;
    }
    world.Wait(2s);
    EXPECT_GE(Need("Derizoduve_Hygiene_Amount_"), 50);
    Tap("Home");
    world.Wait(6s);
    EXPECT_TRUE(world.Visitor.Sees("Teeth"));
}

TEST_F(PetTest, TheGiftOfTheDayLandsInTheKitchen) {
    Stored().giftStreak = 1;
    // Yesterday's gift makes today's the next of the streak, which brings an apple and not a
    // token.
    Stored().lastGift = std::chrono::floor<days>(world.Runtime.Loop.LocalNow().Wall()) - days(1);
    Grow(1);
    Open();
    world.Wait(1s);
    EXPECT_TRUE(world.Visitor.Sees("Open me!"));
    Tap("Gift");
    const Sim::SoundCount clicks(world.Runtime, "effects/Button");
    Tap("Open");
    world.Visitor.WaitFor("1 apple");
    Tap("Great!");
    world.Wait(1s);
    // One click for opening and one for the thanks. The tap on the gift came before the counter.
    EXPECT_EQ(clicks.Get(), 2);
    EXPECT_FALSE(world.Visitor.Sees("Open me!"));
    Tap("Kitchen");
    EXPECT_TRUE(world.Visitor.Sees("Apple"));
    Tap("Living room");
    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + days(1));  // midnight has passed
    world.Wait(2s);
    EXPECT_TRUE(world.Visitor.Sees("Open me!"));
    // The app still offers the gift. It learns the truth when the gift is looked at, and must then
    // stop offering it.
    Stored().lastGift += days(1);  // claimed on another phone
    Tap("Gift");
    Tap("Close");
    world.Wait(1s);
    EXPECT_FALSE(world.Visitor.Sees("Open me!"));
}

TEST_F(PetTest, OpensWithAClockThatWasNeverSet) {
    // The clock stands at the very beginning of its count, which must not upset the reckoning of
    // days.
    world.Runtime.Loop.SetUtc({});
    Open();
    EXPECT_TRUE(world.Visitor.Sees("0/10"));
}

TEST_F(PetTest, EachChildHasAPetOfItsOwn) {
    Grow(3);
    Stored().tokens = 7;
    Open();
    EXPECT_TRUE(world.Visitor.Sees("7"));
    GoOut();
    // Editing a name that doesn't exist yet creates the second child, who starts with an egg and
    // without tokens.
    MolarixAPIHandler::Instance()->EditProfile("Tom", {.profile_birthday = "2021-05-01"},
                                               Receiver(UserAccount::Instance(), &UserAccount::ProfileInfoResponse));
    world.Wait(2s);
    UserAccount::Instance()->SetActiveProfile("Tom");
    Open();
    EXPECT_TRUE(world.Visitor.Sees("0/10"));
    EXPECT_EQ(Player().GetOwnedCoins(), 0);
}

TEST_F(PetTest, ARenamedChildKeepsItsPetAndItsTokensOfTheDay) {
    world.Settings.Set("Derizoduve_Belly_Amount_Mia", 70.0f);
    MiniGameNuboTokenManagement& tokens = *MiniGameNuboTokenManagement::Instance();
    // Settles which day the count belongs to before anything is collected.
    tokens.VerifyDateAndCoinsCollected();
    for (int i = 0; i < 3; ++i) tokens.Collect();

    // The former name tells the app that this is the same child and not a new one.
    MolarixAPIHandler::Instance()->EditProfile("Mimi", {.previous_names = {"Mia"}},
                                               Receiver(UserAccount::Instance(), &UserAccount::ProfileInfoResponse));
    world.Wait(2s);
    UserAccount::Instance()->SetActiveProfile("Mimi");
    TestPlay::Child().displayName = "Mimi";
    GameData::Instance()->SAVE();
    // The same day under a new name must not start the count again, or renaming would allow more
    // tokens in a day.
    tokens.VerifyDateAndCoinsCollected();
    EXPECT_EQ(tokens.GetCoinsCollected(), 3);
    EXPECT_EQ(world.Settings.Get("Derizoduve_Belly_Amount_Mimi", 0.0f), 70);
    // Moved and not copied, so nothing is left behind under the old name.
    EXPECT_FALSE(world.Settings.Has("Derizoduve_Belly_Amount_Mia")) << "another child may get the name";
}

// A child that brushes twice a day, but not every day, looks after its pet for forty days.
TEST_F(PetTest, ItGrowsUpInFortyDays) {
    const Instant start = world.Runtime.Loop.UtcNow();
    int earned = 0;
    int spent = 0;
    std::vector<int> grewOn;
    for (int day = 0; day < 40; ++day) {
        // Reckoned from the start and not from the last visit, so the time spent in the game
        // doesn't add up over the weeks.
        world.Runtime.Loop.SetUtc(start + days(day));
        // Leaves out days 4, 10, 16 and so on. On the others one brushing comes before the visit
        // and one after it.
        const bool hasBrushed = day % 6 != 4;
        if (hasBrushed) {
            Brush(1);
            Stored().tokens += 2;
            earned += 2;
        }
        // Now and then the app starts anew, so that the long game also depends on what was saved.
        if (day % 5 == 0) {
            world.Hook.Reset();
            world.Wait(5s);
        }
        const int known = Stored().pet.evolution_phase;
        Open();
        if (Player().GetPhase() > known) {
            grewOn.push_back(day);
            Tap("Great!");
        } else if (hasBrushed && known < 3) {
            EXPECT_GT(Player().GetValidBrushings(), 0) << "right after brushing, on day " << day;
        }
        if (day > 0) EXPECT_LT(Need("Derizoduve_Belly_Amount_"), 40) << "a night makes hungry";
        // Gifts differ from day to day, so the gain is measured at the backend and added to what
        // was earned.
        const int tokens = Stored().tokens;
        Tap("Gift");
        Tap("Open");
        world.Visitor.WaitFor("Great!");
        Tap("Great!");
        earned += Stored().tokens - tokens;
        if (Player().GetPhase() > 0 && day % 4 == 0) {
            Tap("Kitchen");
            Tap("Food store");
            Tap("Apple");
            Tap("Leave store");
            spent += 1;
            while (!world.Visitor.Sees("Apple")) Tap("Next food");
            world.Visitor.Drag("Apple", Way("Apple", "Mouth"), 700ms);
            world.Wait(3s);
            EXPECT_GT(Need("Derizoduve_Belly_Amount_"), 20);
        }
        GoOut();
        if (hasBrushed) Brush(1);
    }
    // The egg has 8 after days 0 to 3 and 10 after the evening of day 5, so it hatches on day 6.
    // Counting starts again on day 7: 20 are full on the evening of day 18, and it grows on day
    // 19. The third form follows in the same way on day 32.
    EXPECT_THAT(grewOn, ElementsAre(6, 19, 32));
    EXPECT_EQ(Stored().tokens, earned - spent);
    Open();
    EXPECT_EQ(Player().GetOwnedCoins(), earned - spent);
    // Whatever was bought or not, no area of the home may be left without an active thing at the
    // backend.
    for (const Derizoduve_itemDetails* item : Player().itemLibrary.Defaults()) {
        EXPECT_TRUE(IsShown(Player().GetShown(item->type)->name)) << item->name;
    }
}

TEST_F(PetTest, WithoutTheNetworkTheCoverOffersTheWayOut) {
    Open();
    GoOut();
    AppSystem::ChangeState(AppState::Game10);
    // The line breaks after the start, while the cover is up and the game is loading.
    world.Line.IsDown = true;
    world.Wait(20s);
    EXPECT_TRUE(GameLoaderSplash::IsShown());
    const std::vector<std::string> explained = world.Visitor.Texts();
    // Further attempts in the background must not replace the explanation that the child or a
    // parent is reading.
    world.Wait(1min);
    EXPECT_EQ(world.Visitor.Texts(), explained) << "what went wrong stays";
    Tap("Cancel");
    world.Wait(6s);
    EXPECT_EQ(AppSystem::GetCurrentState(), AppState::MainMenu);
}

TEST_F(PetTest, ALostAnswerDoesNotMakeTheEggNewAgain) {
    Brush(2);
    Open();
    ASSERT_TRUE(world.Visitor.Sees("2/10"));
    GoOut();
    // Hits just the fetching of the brushings. Missing data must not be taken for an empty
    // history, which would show as 0/10.
    world.Line.Losses = {{Sim::Loss::Answer, "brush_data", HttpRequest::Kind::Get}};
    AppSystem::ChangeState(AppState::Game10);
    world.Wait(10s);
    EXPECT_FALSE(world.Visitor.Sees("0/10"));
    Tap("Cancel");
    world.Wait(6s);
    Open();
    EXPECT_TRUE(world.Visitor.Sees("2/10"));
}

TEST_F(PetTest, EveryTextHasItsPlaceInEveryLanguage) {
    Grow(3);
    Stored().tokens = 500;
    for (const char* food : {"Apple", "Bread", "Pizza", "Stew"}) GiveFood(food);  // more than the table holds
    Open();
    // A common tall screen, a wide one and a very narrow one. Texts run out of room in different
    // places on each.
    for (const auto& [width, height] : {std::pair(720, 1280), std::pair(768, 1024), std::pair(590, 1280)}) {
        world.Runtime.Screen.Resize(width, height);
        world.Wait(100ms);
        for (const char* room : {"Living room", "Bathroom", "Kitchen"}) {
            Tap(room);
            EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << room << width;
        }
        Tap("Food store");
        EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << "store" << width;
        Tap("Leave store");
        Tap("Market");
        for (const char* page : {"Living room things", "Bathroom things", "Kitchen things", "Wardrobe"}) {
            Tap(page);
            EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << page << width;
        }
        Tap("clothing_hat");
        // Goes through the hats one after another, as their names differ in length and the buttons
        // differ with what is owned.
        for (int i = 0; i < 11; ++i) {
            EXPECT_THAT(Sim::FaultsInEveryLanguage(), IsEmpty()) << "hat " << i << width;
            Tap("Next thing");
        }
        // Back to the home, where the next screen size begins again with the rooms.
        Tap("Leave market");
    }
}

}  // namespace
}  // namespace App
