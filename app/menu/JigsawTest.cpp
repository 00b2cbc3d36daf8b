#include <gmock/gmock.h>

#include <numeric>

#include "app/menu/JigsawCutter.h"
#include "app/menu/JigsawSchedule.h"
#include "app/shell/ServicesTest.h"
#include "engine/graphics/Bitmap.h"

namespace App {
namespace {

using namespace std::chrono;
using testing::ElementsAre;

TEST(JigsawCutter, CutsSquareCells) {
    const JigsawGrid square({1000, 1000}, 25);
    EXPECT_EQ(std::tuple(square.PieceResolution, square.Columns, square.Rows), std::tuple(200, 5, 5));
    const JigsawGrid wide({1200, 800}, 24);
    EXPECT_EQ(std::tuple(wide.PieceResolution, wide.Columns, wide.Rows), std::tuple(200, 6, 4));
    EXPECT_EQ(JigsawGrid({4000, 10}, 5).Rows, 1) << "also of a picture that nobody can cut";
    EXPECT_EQ(wide.CentreOf(5), Vector2(-300, -100));
    EXPECT_EQ(wide.SnapPointFor({-300 + 200 * 0.3f, -100}), Vector2(-300, -100));
    EXPECT_EQ(wide.SnapPointFor({-500 - 200 * 0.69f, -300}), Vector2(-500, -300));
    EXPECT_EQ(wide.SnapPointFor({-500 - 200 * 0.71f, -300}), std::nullopt);
}

TEST(JigsawCutter, KnowsTheSizesThatGiveTwentyFivePieces) {
    const std::string sizes = CalculateAgain();
    EXPECT_THAT(sizes, testing::StartsWith("x: 260 y: 260 gives 25 pieces\nx: 265 y: 265 gives 25 pieces\n"));
    EXPECT_THAT(sizes, testing::EndsWith("x: 1200 y: 1200 gives 25 pieces\n"));
}

TEST(JigsawCutter, LetsNeighboursFitIntoEachOther) {
    Random random(3);
    const JigsawGrid grid({1200, 800}, 24);
    const std::vector<std::string> edges = CutEdges(grid, random);
    const auto fits = [](char a, char b) { return (a == 'M' && b == 'F') || (a == 'F' && b == 'M'); };
    for (std::size_t piece = 0; piece < edges.size(); ++piece) {
        const std::size_t row = piece % 4;
        const std::size_t column = piece / 4;
        EXPECT_EQ(edges[piece][0] == 'E', row == 0);
        EXPECT_EQ(edges[piece][3] == 'E', column == 5);
        if (row < 3) EXPECT_TRUE(fits(edges[piece][2], edges[piece + 1][0]));
        if (column < 5) EXPECT_TRUE(fits(edges[piece][3], edges[piece + 4][1]));
    }
    for (const char* code : {"EMMM", "MMMM", "FFFF"}) {
        EXPECT_EQ(OutlineFor(code).QuarterTurns, 0) << code;
        EXPECT_FALSE(OutlineFor(code).IsMirrored) << code;
    }
    EXPECT_EQ(OutlineFor("MEEM").Picture, "corner-2");
    EXPECT_EQ(OutlineFor("EEFM").Picture, "corner-1");
    EXPECT_TRUE(OutlineFor("EEFM").IsMirrored);
}

struct ScheduleTest : testing::Test {
    static JigsawData Puzzle(std::string name, int pieces) {
        Random random(1);
        JigsawData puzzle =
            NewJigsaw(std::move(name), JigsawGrid({static_cast<float>(pieces) * 10, 10}, pieces), Day(1), random);
        return puzzle;
    }
    static WallTime Day(int day) { return local_days(2026y / December / day); }
    static int UnlockedAfter(JigsawData& puzzle, int day) {
        std::vector<int> tray(static_cast<std::size_t>(puzzle.numOfPieces));
        std::iota(tray.begin(), tray.end(), 0);
        JigsawSchedule::UnlockAdditionalPieces(puzzle, tray, Day(day) + 9h);
        return puzzle.CountUnlocked();
    }
};

TEST_F(ScheduleTest, GivesAPieceEachDay) {
    JigsawData ordinary = Puzzle("/farm.png", 3);
    EXPECT_EQ(UnlockedAfter(ordinary, 1), 1);
    EXPECT_EQ(UnlockedAfter(ordinary, 1), 1);
    EXPECT_EQ(UnlockedAfter(ordinary, 9), 2);

    JigsawData seasonal = Puzzle("/tree.png", 10);
    seasonal.isSeasonal = true;
    seasonal.endDate = Day(24);
    EXPECT_EQ(UnlockedAfter(seasonal, 15), 1);
    EXPECT_EQ(UnlockedAfter(seasonal, 19), 5) << "missed days are caught up";
    EXPECT_EQ(UnlockedAfter(seasonal, 24), 10);
}

TEST_F(ScheduleTest, ChoosesSeasonalPuzzlesFirst) {
    const JigsawPuzzlesJSON offers{"", {{10, "farm.png", "", ""}, {10, "tree.png", "2026-12-24", "2026-11-25"}}};
    BonusGameData data;
    const auto choose = [&](int day, bool isOnline = true) {
        const auto choice = JigsawSchedule::Choose(data, isOnline ? &offers : nullptr, floor<days>(Day(day)));
        return choice ? choice->Name : "none";
    };
    EXPECT_EQ(choose(14), "/farm.png") << "11 days are too long for 10 pieces";
    EXPECT_EQ(choose(15), "/tree.png");
    EXPECT_EQ(choose(15, false), "none");
    data.jigsaws = {Puzzle("/farm.png", 10), Puzzle("/tree.png", 10)};
    data.jigsaws[1].isSeasonal = true;
    data.jigsaws[1].endDate = Day(24);
    EXPECT_EQ(choose(20), "/tree.png");
    EXPECT_THAT(JigsawSchedule::EndSeasons(data, floor<days>(Day(24))), ElementsAre());
    EXPECT_THAT(JigsawSchedule::EndSeasons(data, floor<days>(Day(25))), ElementsAre("/tree.png"));
    EXPECT_EQ(choose(25), "/farm.png");
}

TEST(BonusGameDataHandler, KeepsWhatEachChildHasAndNothingThatIsNoPicture) {
    using namespace BonusGameDataHandler;
    TestServices services;
    Random random(1);
    BonusGameData data{.eggzDateDisplayed = WallTime(24h)};
    data.jigsaws.push_back(NewJigsaw("/farm.png", JigsawGrid({100, 100}, 4), WallTime(48h), random));
    SaveData(data, "", "Tom/..");
    EXPECT_EQ(LoadData("", "Tom/.."), data);
    EXPECT_EQ(LoadData("id-1", "Tom/.."), data) << "the backend knows the child by now";
    EXPECT_TRUE(LoadData("id-2", "Mia").jigsaws.empty());
    services.Data.Write("BonusJigsawGameid-1.json", "{\"jigsaws\":[{\"numOfPieces\":99}]}");
    EXPECT_TRUE(LoadData("id-1", "Tom").jigsaws.empty()) << "damaged puzzles are forgotten";

    const Bytes picture = EncodePng(Bitmap(2, 2));
    EXPECT_TRUE(SavePicture("/farm.png", picture));
    EXPECT_EQ(LoadPicture("/farm.png"), picture);
    for (const char* name : {"", "/", "/../a.png", "/a/b.png", "/a\\b.png"})
        EXPECT_FALSE(SavePicture(name, picture)) << name;
    services.Data.Write("settings", "mine");
    EXPECT_FALSE(SavePicture("/settings", picture));
    DeletePicture("/settings");
    EXPECT_EQ(services.Data.ReadText("settings"), "mine");
    DeletePicture("/farm.png");
    EXPECT_TRUE(LoadPicture("/farm.png").empty());
}

}  // namespace
}  // namespace App
