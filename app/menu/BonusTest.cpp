#include "app/menu/BonusGameData.h"
#include "app/menu/ResultsTest.h"
#include "app/profiles/GameData.h"

namespace App {
namespace {

class BonusTest : public ResultsTest {
protected:
    BonusTest() : ResultsTest(MenuPage::PLAY) {
        BrusherProfile& child = GameData::Instance()->Profiles[0];
        child.Alive = true;
        child.displayName = "Tom";
        child.profileID = "tom-1";
        GameData::Instance()->ActiveProfileIndex = 0;
        GameData::Instance()->SAVE();
    }
};

TEST_F(BonusTest, AnEggBringsAPieceAndTheLastPieceFinishesThePicture) {
    const Visitor& visitor = world.Visitor;
    OpenPage();
    visitor.WaitFor("Choose an egg!");
    world.Wait(1s);
    visitor.Tap("Egg 2");
    visitor.WaitFor("Pieces: 1/25");
    world.Wait(1s);
    visitor.Tap("Close");

    // Weeks later only one piece is missing.
    BonusGameData data = BonusGameDataHandler::LoadData("tom-1", "Tom");
    ASSERT_EQ(data.jigsaws.size(), 1U);
    JigsawData& jigsaw = data.jigsaws[0];
    EXPECT_EQ(jigsaw.CountUnlocked(), 1);
    const int last = jigsaw.lastPieceUnlocked;
    jigsaw.piecesUnlocked.assign(25, true);
    jigsaw.piecesInPuzzleArea.assign(25, true);
    jigsaw.piecesInPuzzleArea[static_cast<std::size_t>(last)] = false;
    BonusGameDataHandler::SaveData(data, "tom-1", "Tom");
    world.Hook.Reset();
    world.Wait(10s);
    visitor.WaitFor("Pieces: 25/25");
    const std::string piece = "Piece " + std::to_string(last);
    visitor.Drag(piece, {0, 60});  // not far enough: it goes back
    world.Wait(1s);
    visitor.Drag(piece, {static_cast<float>(last / 5) * 126 - 34, static_cast<float>(last % 5) * 126 + 190});
    visitor.WaitFor("What a beautiful picture!");
    std::string saved;
    world.Runtime.Phone.PictureSaved.Add(&world.Runtime.Phone, [&saved](const std::string& name) { saved = name; });
    visitor.Tap("Keep picture");
    EXPECT_EQ(saved, "Jigsaw 1");
    visitor.Tap("The picture is among your photos now.");
    visitor.Tap("Continue");
    world.Wait(1s);
    EXPECT_EQ(world.Backend.Kids.FindFamily("ada@example.org")->finishedPuzzles, 1);
    visitor.Tap("Jigsaw");
    visitor.WaitFor("The next puzzle comes in 1d 15h 59min.");

    world.Runtime.Loop.SetUtc(world.Runtime.Loop.UtcNow() + std::chrono::hours(48));
    world.Hook.Reset();
    visitor.WaitFor("Choose an egg!", 30s);
}

}  // namespace
}  // namespace App
