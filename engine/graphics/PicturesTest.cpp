/*
 * Checks how names find their files and how long pictures are kept, using small drawings in a
 * temporary folder. Each drawing has a width of its own, so the width of a picture tells which
 * file it came from. The loop runs on virtual time, and work done outside shows its results after
 * it has run.
 */
#include "engine/graphics/Pictures.h"

#include <gtest/gtest.h>

#include "engine/core/Loop.h"
#include "engine/graphics/Screen.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Resources.h"
#include "engine/storage/TemporaryFolder.h"

namespace Engine {
namespace {

constexpr std::string_view Square = R"(<svg xmlns="http://www.w3.org/2000/svg" width="WIDTH" height="4">
  <rect width="100" height="4" fill="#c80000"/></svg>)";

class PicturesTest : public testing::Test {
protected:
    // Puts the width in place of the word WIDTH, which is 5 letters long.
    void Draw(const std::string& name, const std::string& width) {
        std::string drawing(Square);
        folder.Write(name, drawing.replace(drawing.find("WIDTH"), 5, width));
    }
    static float WidthOf(std::string_view name) { return GetPicture(name)->Picture->Size().X; }

    Loop loop{{.VirtualTime = true, .Seed = 1}};
    TemporaryFolder temporary;
    DataFolder folder{temporary.Path()};
    Resources resources{temporary.Path() / "app"};
    // A hidden screen makes Load read without rendering or preparing anything.
    Screen screen{{.IsHidden = true}};
    Pictures pictures;
};

TEST_F(PicturesTest, GoByTheirNamesAndFollowThePacks) {
    Draw("app/pictures/icons/back.svg", "10");
    EXPECT_EQ(WidthOf("icons/back"), 10);
    EXPECT_EQ(GetPicture("icons/back"), GetPicture("icons/back")) << "read once";
    const Sprite standIn = GetPicture("cars/red");
    ASSERT_TRUE(standIn);

    Draw("pack/pictures/cars/red.svg", "20");
    resources.Mount(temporary.Path() / "pack");
    EXPECT_EQ(WidthOf("cars/red"), 20);
    const Sprite red = GetPicture("cars/red");
    resources.Unmount(temporary.Path() / "pack");
    EXPECT_EQ(WidthOf("cars/red"), standIn->Picture->Size().X);
    EXPECT_EQ(red->Picture->Size().X, 20) << "who has it keeps it";
}

TEST_F(PicturesTest, AGroupIsReadOutsideAndGoesWithTheLastWhoHoldsIt) {
    Draw("app/pictures/race/car.svg", "10");
    Draw("app/pictures/race/trees/oak.svg", "20");
    Task<PictureGroup> loading = LoadPictures("race");
    EXPECT_FALSE(loading.IsDone());
    loop.RunFor(100ms);
    ASSERT_TRUE(loading.IsDone());
    PictureGroup group = loading.TakeResult();
    // A copy shares the Hold, so that clearing one of the two must release nothing.
    PictureGroup other = group;
    // With the file gone, the width of 10 further down can come from the loaded picture alone.
    folder.Delete("app/pictures/race/car.svg");
    // Weak, so that the test itself does not keep the picture alive.
    const std::weak_ptr<const Picture> oak = GetPicture("race/trees/oak")->Picture;
    group = {};
    EXPECT_EQ(WidthOf("race/car"), 10) << "no file is needed any more";
    EXPECT_FALSE(oak.expired());
    other = {};
    // The released sprites are cleared in a job outside, which needs the loop to run.
    loop.RunFor(10ms);
    EXPECT_TRUE(oak.expired());
}

}  // namespace
}  // namespace Engine
