/*
 * Plays the daily jigsaw and the pet's presents in the simulated world as a visitor would, by
 * tapping, dragging and waiting. The fixture puts one child, Tom, in front of the play page; the
 * tests then let time pass by setting the clock. To skip weeks of collecting pieces, some rewrite
 * the stored jigsaw and reset the app, so that the page comes up with the changed data.
 */
#include "app/menu/BonusGameData.h"
#include "app/menu/ResultsTest.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/WallClock.h"
#include "games/pet/MainMenu_DailyRewards.h"
#include "sim/world/SoundCount.h"

namespace App {
namespace {

class BonusTest : public ResultsTest {
protected:
    // Tom has an ID, so his jigsaws lie in the file by "tom-1"; the name alone would lead to
    // another file. The profile is saved and also made active in the account.
    BonusTest() : ResultsTest(MenuPage::PLAY) {
        BrusherProfile& child = GameData::Instance()->Profiles[0];
        child.Alive = true;
        child.displayName = "Tom";
        child.profileID = "tom-1";
        GameData::Instance()->ActiveProfileIndex = 0;
        GameData::Instance()->SAVE();
        account().SetActiveProfile("Tom");
    }
};

TEST_F(BonusTest, AnEggBringsAPieceAndTheLastPieceFinishesThePicture) {
    const Visitor& visitor = world.Visitor;
    OpenPage();
    visitor.WaitFor("Choose an egg!");
    world.Wait(1s);
    // Starts counting only here, so sounds from opening the page don't matter and the one tap must
    // give exactly one click.
    const Sim::SoundCount clicks(world.Runtime, "effects/Button");
    visitor.Tap("Close");  // by mistake: the eggs are still there
    world.Wait(100ms);
    EXPECT_EQ(clicks.Get(), 1);
    visitor.Tap("Jigsaw");
    visitor.WaitFor("Choose an egg!");
    world.Wait(1s);
    visitor.Tap("Egg 2");
    world.Wait(600ms);
    EXPECT_THAT(Engine::FindFaults(), testing::IsEmpty());  // the others have made room
    visitor.WaitFor("Pieces: 1/25");
    world.Wait(1s);
    visitor.Tap("Close");

    // Weeks later only one piece is missing.
    BonusGameData data = BonusGameDataHandler::LoadData("tom-1", "Tom");
    ASSERT_EQ(data.jigsaws.size(), 1U);
    JigsawData& jigsaw = data.jigsaws[0];
    EXPECT_EQ(jigsaw.CountUnlocked(), 1);
    // Which piece the egg brought is not fixed, so the test reads it and works with whichever it
    // is.
    const int last = jigsaw.lastPieceUnlocked;
    jigsaw.piecesUnlocked.assign(25, true);
    jigsaw.piecesInPuzzleArea.assign(25, true);
    // All pieces lie in the picture except this one, so a single drag finishes the puzzle.
    jigsaw.piecesInPuzzleArea[static_cast<std::size_t>(last)] = false;
    BonusGameDataHandler::SaveData(data, "tom-1", "Tom");
    // Mia gets the same unfinished jigsaw. When Tom's is complete, ReleasePicture finds hers in
    // her file and must leave the picture, as is checked below.
    BonusGameDataHandler::SaveData(data, "mia-1", "Mia");  // who is as far as her brother
    world.Hook.Reset();
    world.Wait(10s);
    visitor.WaitFor("Pieces: 25/25");
    const std::string piece = "Piece " + std::to_string(last);
    visitor.Drag(piece, {0, 60});  // not far enough: it goes back
    world.Wait(1s);
    // Pieces are numbered down the columns, five to each, 126 apart: the quotient gives the column
    // and the remainder the row. Piece 7 is in column 1 and row 2, so it is dragged by 92 and 442.
    visitor.Drag(piece, {static_cast<float>(last / 5) * 126 - 34, static_cast<float>(last % 5) * 126 + 190});
    visitor.WaitFor("What a beautiful picture!");
    EXPECT_FALSE(BonusGameDataHandler::LoadPicture(data.jigsaws[0].name).empty()) << "Mia needs it, also offline";
    std::string saved;
    world.Runtime.Phone.PictureSaved.Add(&world.Runtime.Phone, [&saved](const std::string& name) { saved = name; });
    visitor.Tap("Keep picture");
    EXPECT_EQ("/" + saved + ".png", data.jigsaws[0].name) << "a sibling's first one is another";
    visitor.Tap("The picture is in your photos now.");
    visitor.Tap("Continue");
    world.Wait(1s);
    // The finished puzzle must have reached the backend too, and be counted once.
    EXPECT_EQ(world.Backend.Kids.FindFamily("ada@example.org")->finishedPuzzles, 1);
    visitor.Tap("Jigsaw");
    visitor.WaitFor("The next puzzle comes in 1d 15h 59min.");
    EXPECT_TRUE(visitor.Sees("Your puzzle"));
    EXPECT_FALSE(visitor.Sees("A new piece for you!"));

    // 48 hours are more than the 39 hours and 59 minutes announced above, so the next puzzle is
    // due after the reset.
    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + std::chrono::hours(48));
    world.Hook.Reset();
    visitor.WaitFor("Choose an egg!", 30s);
}

TEST_F(BonusTest, ASeasonsPuzzleComesEachYear) {
    for (const int year : {2026, 2027}) {
        // The morning of 10 October, in one year and then in the next. The second round must start
        // at 4 pieces again, not go on from the first year's puzzle.
        world.Runtime.Loop.SetUtc(std::chrono::sys_days(std::chrono::year(year) / 10 / 10) + 8h);
        OpenPage();
        world.Visitor.WaitFor("Choose an egg!");
        world.Wait(1s);
        world.Visitor.Tap("Egg 2");
        // A season's puzzle shows 4 pieces after its first egg, where the ordinary one shows 1.
        world.Visitor.WaitFor("Pieces: 4/25");
        world.Hook.Reset();
    }
}

TEST_F(BonusTest, NeighboursDontLieSideBySideInTheTray) {
    OpenPage();
    world.Visitor.WaitFor("Choose an egg!");
    world.Wait(1s);
    world.Visitor.Tap("Close");
    BonusGameData data = BonusGameDataHandler::LoadData("tom-1", "Tom");
    ASSERT_EQ(data.jigsaws.size(), 1U);
    data.jigsaws[0].piecesUnlocked.assign(25, true);
    // With the eggs seen just now, the page goes on to the pieces instead of offering eggs again.
    data.eggzDateDisplayed = Now();
    BonusGameDataHandler::SaveData(data, "tom-1", "Tom");
    world.Hook.Reset();
    world.Visitor.WaitFor("Pieces: 25/25", 30s);
    int neighbours = 0;
    float before = 0;
    for (int piece = 0; piece < 25; ++piece) {
        const float place = world.Runtime.Scene.Find("Piece " + std::to_string(piece))->WorldPosition().X;
        // Compares each piece with the one numbered before it; less than 250 apart counts as side
        // by side. Piece 0 is measured from 0.
        if (std::abs(place - before) < 250) ++neighbours;
        before = place;
    }
    // The order in the tray may vary, so some close pairs are allowed, but fewer than half of the
    // 25 comparisons.
    EXPECT_LT(neighbours, 12);
}

TEST_F(BonusTest, APuzzleWaitsForItsChildAndForNobodyOfTheSameName) {
    OpenPage();
    world.Visitor.WaitFor("Choose an egg!");
    // The jigsaw is stored as soon as the eggs are shown. No egg is tapped in this test, and yet
    // one piece is counted below.
    const BonusGameData begun = BonusGameDataHandler::LoadData("tom-1", "Tom");
    ASSERT_EQ(begun.jigsaws.size(), 1U);
    const std::string& picture = begun.jigsaws[0].name;
    BrusherProfile& jo = GameData::Instance()->Profiles[1];
    jo.Alive = true;
    jo.displayName = "Jo";  // has never been on the backend
    // Without an ID the file goes by the name, which a child of the next family might have as
    // well.
    BonusGameDataHandler::SaveData(begun, "", "Jo");

    world.Hook.LogoutAndReset();
    world.Wait(10s);
    // The file by ID outlasts the logout, and so does its picture; Jo's file by name must be gone.
    EXPECT_EQ(BonusGameDataHandler::LoadData("tom-1", "Tom").jigsaws.at(0).CountUnlocked(), 1);
    EXPECT_FALSE(BonusGameDataHandler::LoadPicture(picture).empty());
    EXPECT_TRUE(BonusGameDataHandler::LoadData("", "Jo").jigsaws.empty());
}

TEST_F(BonusTest, APuzzleGoesWithItsChildAlsoFromAnotherPhone) {
    ProfileSync::Instance()->SyncAll();
    world.Wait(5s);
    OpenPage();
    world.Visitor.WaitFor("Choose an egg!");
    // Taken from the profile after syncing rather than assumed to be "tom-1", as the backend may
    // have given another.
    const std::string id = GameData::Instance()->GetProfileFromName("Tom")->profileID;
    const std::string picture = BonusGameDataHandler::LoadData(id, "Tom").jigsaws.at(0).name;
    // Deletes on the backend directly, as another phone would; this phone learns of it only by the
    // sync that follows.
    Ask<std::vector<ProfileInfo>>([&id](auto answer) { backend().DeleteProfile("Tom", id, answer); });
    ProfileSync::Instance()->SyncAll();
    world.Wait(5s);
    EXPECT_TRUE(BonusGameDataHandler::LoadData(id, "Tom").jigsaws.empty());
    EXPECT_TRUE(BonusGameDataHandler::LoadPicture(picture).empty());
}

// The pet gives a present a day, before the jigsaw comes.
TEST_F(BonusTest, ThePetsPresentsAreClaimedDayByDay) {
    const Visitor& visitor = world.Visitor;
    // Without this the tests above come straight to the eggs; with it the present is shown first.
    AppSystem::SetGameDownloadState(AppState::Game10, true);
    OpenPage();
    visitor.WaitFor("A present every day");
    EXPECT_TRUE(visitor.Sees("Day 1"));
    EXPECT_TRUE(visitor.Sees("Tomorrow"));
    EXPECT_TRUE(visitor.Sees("Day 7"));
    visitor.Tap("Open");
    visitor.WaitFor("1 Nubo token");
    visitor.Tap("Great!");
    visitor.WaitFor("Choose an egg!");

    world.Hook.Reset();  // claimed already: on to the jigsaw at once
    visitor.WaitFor("Choose an egg!", 30s);
    EXPECT_FALSE(visitor.Sees("A present every day"));

    // Offline, the page must still get as far as the eggs after a reset.
    world.Runtime.Phone.SetOnline(false);  // today's piece of the jigsaw is on the phone
    world.Hook.Reset();
    world.Wait(15s);
    EXPECT_TRUE(visitor.Sees("Choose an egg!"));
    world.Runtime.Phone.SetOnline(true);

    // Each round is one day later, so these are the presents of the second, third and fourth day.
    for (const char* present : {"1 apple", "2 Nubo tokens", "1 banana + 1 Nubo token"}) {
        world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + std::chrono::days(1));
        world.Hook.Reset();
        visitor.WaitFor("A present every day", 30s);
        visitor.Tap("Open");
        visitor.WaitFor(present);
    }

    // Beside the pet the week can be seen at any time.
    Canvas& room = world.Runtime.Scene.Build(nullptr, [](GameObject& root) -> Canvas& { return AddCanvas(root); });
    // Put on a canvas of its own, outside the menu, since the pet's game shows this widget too.
    room.Put<MainMenu_DailyRewards>(Fill(), MainMenu_DailyRewards::Home::PetGame);
    visitor.WaitFor("The next present comes in <b><color=#2bb573>15:59</color></b>");
}

}  // namespace
}  // namespace App
