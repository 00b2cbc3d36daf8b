/*
 * Checks the rules of the paint game without its scenes: the catalogue of pictures, the save file
 * in its old and new forms, the booking of a brushing and the words that a child hears.
 * PaintRulesTest sets the loop to a fixed evening, and its tests pass times on from there.
 * PaintPromptsTest needs no such surroundings: its Brush feeds PaintPrompts frame by frame and
 * notes each word with its second. Expected numbers depend on a catalogue of 24 pictures, that is
 * 6 chapters, and on a target of 29 seconds a side.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <bit>

#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/storage/Resources.h"
#include "games/paint/PaintPrompts.h"
#include "games/paint/Paint_Reward.h"
#include "games/paint/Paint_SaveFile.h"

namespace App {
namespace {

using testing::Each;
using testing::ElementsAre;
using testing::SizeIs;

const WallTime Monday = std::chrono::local_days(std::chrono::June / 1 / 2026) + std::chrono::hours(19);

// Rules and files know how many pictures there are.
struct PaintRulesTest : testing::Test {
    Loop loop{{.VirtualTime = true, .Seed = 1, .Start = Instant(Monday.time_since_epoch())}};
    Resources resources;
    Pictures pictures;
    Paint_PlayerInfo child;
};

TEST_F(PaintRulesTest, EveryPictureHasEnoughToPaintForEachSide) {
    // The chapter tests further down count on this number too, so a larger catalogue changes their
    // expectations.
    ASSERT_EQ(PaintChapters::PictureCount(), 24);
    for (int number = 0; number < PaintChapters::PictureCount(); ++number) {
        std::array<int, SideCount> shapes{};
        std::array<float, SideCount> areas{};
        for (const PaintImage::Shape& shape : PaintImage::Find(number).Shapes) {
            // The distance of the centre plus half the width is the farthest edge, which may lie
            // at most 4.45 units from the middle; upwards and downwards it is 6.7.
            EXPECT_LE(std::abs(shape.Area.Center().X) + shape.Area.Size.X / 2, PaintImage::Size.X / 2 + 0.2f) << number;
            EXPECT_LE(std::abs(shape.Area.Center().Y) + shape.Area.Size.Y / 2, PaintImage::Size.Y / 2 + 0.2f) << number;
            // Eyes and lines belong to no side and have no place in the arrays.
            if (shape.Side == Direction::NONE) continue;
            ++shapes[static_cast<std::size_t>(shape.Side)];
            areas[static_cast<std::size_t>(shape.Side)] += shape.Area.Size.X * shape.Area.Size.Y;
        }
        EXPECT_THAT(shapes, Each(testing::AllOf(testing::Ge(3), testing::Le(5)))) << "picture " << number + 1;
        // Sums of the shapes' frames, not of their outlines, so overlaps count twice.
        EXPECT_THAT(areas, Each(testing::Ge(5.0f))) << "picture " << number + 1;
    }
    // Numbers start at 0, so 24 is the first one past the catalogue.
    EXPECT_TRUE(PaintImage::Find(24).Shapes.empty());
}

// A child that has painted three pictures, kept one and named it.
std::unique_ptr<Paint_PlayerInfo> MakeMia() {
    // The values differ from field to field, so that two fields swapped in the file would be
    // noticed. Only the third picture, at index 2, is saved.
    auto mia = std::make_unique<Paint_PlayerInfo>();
    mia->Name = "Mia";
    mia->m_displayName = "Mía";
    mia->parseID = "7f";
    mia->Age = 6;
    mia->Games = 3;
    mia->currentImage = 3;
    mia->TotalSeconds = {90, 80, 70, 60};
    mia->DeviceIDs = {"MX1", "MX2"};
    mia->Progress.thoroughRounds = 1;
    mia->Progress.lastThoroughDay = std::chrono::floor<std::chrono::days>(Monday);
    mia->Progress.brushDays[99] = 1;
    mia->Progress.rewards[2] = 1;
    mia->Images[2] = {.IsUnlocked = true,
                      .IsFinished = true,
                      .IsSaved = true,
                      .Colours = {Color::Rgb(0xf25c54), {}, {}, Color::Rgb(0x4a7fe0)},
                      .Name = "Taxi"};
    return mia;
}

TEST_F(PaintRulesTest, TheSaveFileBringsEverythingBack) {
    const auto mia = MakeMia();
    // The second child has no name. It is written along with Mia, but reading leaves it out.
    const Bytes written = Paint_SaveFile{.currentPlayerNum = 1, .isTutorialOff = true}.Write({mia.get(), &child});
    // The file begins with its version, lowest byte first.
    EXPECT_EQ(written[0], 7);
    // The size is a power of two because the whole buffer is written, so unused bytes follow the
    // content and the last is 0.
    EXPECT_TRUE(std::has_single_bit(written.size())) << "the buffer doubles";
    EXPECT_EQ(written.back(), 0);

    const std::optional<Paint_SaveFile> read = Paint_SaveFile::Read(written);
    ASSERT_TRUE(read);
    EXPECT_TRUE(read->isTutorialOff);
    EXPECT_EQ(read->currentPlayerNum, 1);
    ASSERT_THAT(read->Children, SizeIs(1)) << "a child without a name is a free place";
    const Paint_PlayerInfo& again = *read->Children[0];
    EXPECT_EQ(again.GetDisplayName(), "Mía");
    EXPECT_EQ(again.Age, 6);
    EXPECT_EQ(again.TotalSeconds, mia->TotalSeconds);
    EXPECT_THAT(again.DeviceIDs, ElementsAre("MX1", "MX2"));
    EXPECT_EQ(again.Progress.lastThoroughDay, mia->Progress.lastThoroughDay);
    EXPECT_EQ(again.Progress.brushDays, mia->Progress.brushDays);
    EXPECT_EQ(again.Images[2].Name, "Taxi");
    EXPECT_EQ(again.Images[2].Colours, mia->Images[2].Colours);
    // From before the first picture, one step forward leads to index 2, the only picture kept.
    EXPECT_EQ(again.NextSaved(-1, 1), 2);
}

// A file as earlier versions have written it, with a catalogue of that many pictures.
Bytes WriteOldFile(int version, int pictures) {
    // Writes the fields in the order of the old format: numbers as four bytes, flags as one, and
    // texts as a length byte followed by their characters. A text can therefore have 255 bytes at
    // most.
    ByteWriter file;
    const auto number = [&](int value) { file.Little<std::int32_t>(value); };
    const auto flag = [&](bool value) { file.Little<std::uint8_t>(value); };
    const auto text = [&](std::string_view value) {
        file.Little(static_cast<std::uint8_t>(value.size()));
        file.Append(ToBytes(value));
    };
    for (const int value : {version, 1, 0, 0}) number(value);
    flag(false);
    flag(false);
    number(12);
    text("anna@example.com");
    for (int i = 0; i < 3; ++i) flag(false);
    // There are always six places for children; only the first has a name, so a reader should
    // return one child.
    for (int slot = 0; slot < 6; ++slot) {
        text(slot == 0 ? "Mia" : "");
        for (const int value : {1, 2, 30, 31, 32, 33, 4, 5}) number(value);
        for (int i = 0; i < 4; ++i) text("12/24/2019");
        flag(true);
        number(99);  // a level beyond the last
        number(1);
        number(1);  // one day
        number(9);
        for (int i = 0; i < 9; ++i) flag(i == 2);
        // Floats are stored by their bits, so they go through the same four bytes as whole
        // numbers.
        number(std::bit_cast<int>(150.5f));
        number(pictures);
        for (int i = 0; i < pictures; ++i) flag(i < 2);
        number(pictures);
        // Sixteen floats a picture: four colours with four parts each. With 4 pictures that makes
        // 64.
        for (int i = 0; i < pictures * 16; ++i) number(std::bit_cast<int>(0.5f));
        number(1);
        text("MX9");
        number(pictures);
        for (int i = 0; i < pictures; ++i) text(i == 0 ? "Sun" : "default");
        for (int i = 0; i < pictures; ++i) flag(i == 0);
        for (int i = 0; i < pictures; ++i) flag(i == 0);
        // Later versions add fields at the end of a child, so an older file is simply shorter
        // here. The order of these lines is the order in the file.
        if (version > 4) text("id");
        if (version > 5) text("Mimi");
        if (version > 6) number(8);
    }
    if (version > 3) flag(true);
    return file.Take();
}

TEST_F(PaintRulesTest, FilesOfAllVersionsAreRead) {
    for (const int version : {1, 3, 4, 5, 6, 7}) {
        // One catalogue is smaller than today's 24 pictures and one is larger. Both have to end up
        // with 24 images.
        for (const int pictures : {4, 80}) {
            const std::optional<Paint_SaveFile> read = Paint_SaveFile::Read(WriteOldFile(version, pictures));
            ASSERT_TRUE(read) << version << " with " << pictures;
            ASSERT_THAT(read->Children, SizeIs(1));
            const Paint_PlayerInfo& mia = *read->Children[0];
            EXPECT_EQ(mia.GetDisplayName(), version > 5 ? "Mimi" : "Mia");
            EXPECT_EQ(mia.parseID, version > 4 ? "id" : "");
            EXPECT_EQ(mia.Age, version > 6 ? 8 : 0);
            // The file says level 99, which has to come down to the last chapter, 6.
            EXPECT_EQ(mia.Progress.level, PaintChapters::Count());
            EXPECT_EQ(mia.Progress.lastThoroughDay, WallTime(std::chrono::local_days(std::chrono::January / 1 / 2014)));
            EXPECT_THAT(mia.Images, SizeIs(24));
            EXPECT_EQ(mia.Images[0].Name, "Sun");
            EXPECT_EQ(mia.Images[0].Colours[3], Color(0.5f, 0.5f, 0.5f, 0.5f));
            EXPECT_EQ(read->isParentAppShowed, version > 3);
        }
    }
}

TEST_F(PaintRulesTest, ADamagedFileIsRefused) {
    const Bytes whole = WriteOldFile(7, 4);
    // Cuts the file at 0, 97, 194 bytes and so on. The bound leaves out the cut that takes just
    // the last byte, which is the closing flag.
    for (std::size_t length = 0; length + 1 < whole.size(); length += 97) {
        EXPECT_FALSE(Paint_SaveFile::Read(ByteView(whole).first(length))) << length;
    }
    Bytes endless = whole;
    // The first 127 bytes end right behind the first child's level: 42 for the head, then 4 for
    // the name, 32 for eight numbers, 44 for four texts, 1 for a flag and 4 for the level. From
    // there each count reads as -1 and each text length as 255.
    std::ranges::fill(endless.begin() + 127, endless.end(), Byte{0xff});  // all lists
    EXPECT_FALSE(Paint_SaveFile::Read(endless));
}

TEST_F(PaintRulesTest, ABrushingOpensTheNextPictureAndFourPicturesTheNextChapter) {
    // Five seconds a side finish the picture and earn rewards, yet the child stays on it. The loop
    // below therefore starts with picture 0 again.
    EXPECT_EQ(Paint_Reward::Book(child, {.Seconds = {5, 5, 5, 5}, .Played = 35}, Monday).Rewards, 6);
    EXPECT_EQ(child.currentImage, 0) << "too little to go on";
    EXPECT_TRUE(child.Images[0].IsFinished);

    WallTime now = Monday;
    for (int picture = 0; picture < 3; ++picture) {
        // The first side has 47.9 seconds, but only 30 are booked, so three rounds and the first 5
        // seconds make 95.
        EXPECT_FALSE(Paint_Reward::Book(child, {.Seconds = {47.9f, 30, 30, 30}, .Played = 130}, now).HasNewChapter);
        EXPECT_EQ(child.currentImage, picture + 1);
        now += std::chrono::hours(12);
    }
    EXPECT_EQ(child.TotalSeconds[0], 5 + 3 * 30) << "no side counts for more than its time";
    EXPECT_EQ(child.Progress.thoroughRounds, 1) << "no more than the chapter asks for";

    // This is the fourth picture, index 3. It completes the chapter, which raises the level and
    // unlocks index 4 but not the one after it.
    const Paint_Reward::Outcome outcome = Paint_Reward::Book(child, {.Seconds = {30, 30, 30, 30}, .Played = 120}, now);
    EXPECT_TRUE(outcome.HasNewChapter);
    EXPECT_EQ(outcome.Rewards, 9);
    EXPECT_EQ(child.Progress.level, 2);
    EXPECT_EQ(child.currentImage, 4);
    EXPECT_TRUE(child.Images[4].IsUnlocked);
    EXPECT_FALSE(child.Images[5].IsUnlocked);
}

TEST_F(PaintRulesTest, OneWholeSideOpensTheNextPicture) {
    // The other sides stay at 0 in both brushings, so the step from 28 to 30 seconds on one side
    // makes the difference.
    Paint_Reward::Book(child, {.Seconds = {0, 0, 28, 0}, .Played = 35}, Monday);
    EXPECT_EQ(child.currentImage, 0);
    Paint_Reward::Book(child, {.Seconds = {0, 0, 30, 0}, .Played = 35}, Monday);
    EXPECT_EQ(child.currentImage, 1);
}

TEST_F(PaintRulesTest, AtTheEndItBeginsAnew) {
    struct Case {
        int Level;
        int Painted;
        int Next;
    };
    // The next picture follows as long as an open chapter holds it: in chapter 2, picture 3 leads
    // to 4. Past the end it goes back to the start of the current chapter, so 7 leads to 4, but
    // after the very last picture, 23, it goes back to 0.
    for (const Case& each :
         {Case{1, 3, 0}, Case{2, 3, 4}, Case{2, 7, 4}, Case{3, 7, 8}, Case{6, 22, 23}, Case{6, 23, 0}, Case{6, 3, 4}}) {
        // A fresh child each time, so that no case inherits progress which could open a chapter.
        child = {};
        child.Progress.level = each.Level;
        child.currentImage = each.Painted;
        Paint_Reward::Book(child, {.Seconds = {30, 30, 30, 30}, .Played = 120}, Monday);
        EXPECT_EQ(child.currentImage, each.Next) << "in chapter " << each.Level << " after " << each.Painted;
        EXPECT_EQ(child.Progress.level, each.Level);
    }
}

// What a child hears in so many seconds, each word by its first frame.
struct PaintPromptsTest : testing::Test {
    void Brush(Direction side, float time, bool isTooFast = false, bool isTooHard = false) {
        // An eighth of a second is exact in binary, so the sums don't drift and full seconds are
        // met precisely.
        constexpr float frame = 0.125f;
        for (; time > 0; time -= frame) {
            second += frame;
            // Time brushed too fast doesn't count for the side, though it does for the clock.
            if (side != Direction::NONE && !isTooFast) ForSide(seconds, side) += frame;
            const PaintPrompts::Prompt prompt = prompts.Step({.Side = side,
                                                              .IsTooFast = isTooFast,
                                                              .IsTooHard = isTooHard,
                                                              .Seconds = seconds,
                                                              .IsBeforeTarget = isBeforeTarget},
                                                             frame);
            // A word is noted only in the frame that returns it, with the second cut to a whole
            // number: 35.125 becomes 35.
            if (prompt.Alert != BrushAlert::None) heard.emplace_back(static_cast<int>(second), prompt.Alert);
        }
    }

    PaintPrompts prompts{29};
    std::array<float, SideCount> seconds{};
    float second = 0;
    bool isBeforeTarget = true;
    std::vector<std::pair<int, BrushAlert>> heard;
};

TEST_F(PaintPromptsTest, PraisesASideAndSaysWhenItIsDone) {
    Brush(Direction::UP, 33);
    using enum BrushAlert;
    // The other sides are at 0, so both marks give the lesser praise. The word at 29 holds the box
    // for two seconds, which puts the advice to change at 31.
    EXPECT_THAT(heard, ElementsAre(std::pair(10, GoodBrush), std::pair(20, GoodBrush), std::pair(29, SideComplete),
                                   std::pair(31, ChangeSide)));
}

TEST_F(PaintPromptsTest, SendsOnWhoStaysOnASideThatIsDone) {
    Brush(Direction::LEFT, 30);
    heard.clear();
    Brush(Direction::UP, 5);
    EXPECT_THAT(heard, testing::IsEmpty()) << "that is where the child was to go";
    // The advice comes at 35.125 and, after its pause of five seconds, at 40.125. Its box would
    // last until 42.125, but two frames on another side close it.
    Brush(Direction::LEFT, 6);
    Brush(Direction::UP, 0.25f);
    EXPECT_FALSE(prompts.IsBoxShown()) << "as soon as it goes";
    // Turns off praise and completion only; the advice to change still comes, at 45.125.
    isBeforeTarget = false;
    Brush(Direction::LEFT, 6);
    using enum BrushAlert;
    EXPECT_THAT(heard, ElementsAre(std::pair(35, ChangeSide), std::pair(40, ChangeSide), std::pair(45, ChangeSide)));
    Brush(Direction::NONE, 1);
    heard.clear();
    seconds.fill(29);
    // Six seconds outlast what is left of the pause, so the silence is due to all sides being
    // done.
    Brush(Direction::LEFT, 6);
    EXPECT_THAT(heard, testing::IsEmpty()) << "no side is left";
}

TEST_F(PaintPromptsTest, HelpsWhoStopsHurriesOrPressesTooHard) {
    // Idleness has to exceed three seconds, which happens at 3.125. The remaining time brings no
    // second reminder.
    Brush(Direction::NONE, 8);
    Brush(Direction::LEFT, 12, true);
    EXPECT_TRUE(prompts.IsBoxShown()) << "as long as it goes on";
    // The box outlives the excess by one second, so it is closed after one and a half.
    Brush(Direction::LEFT, 1.5f);
    EXPECT_FALSE(prompts.IsBoxShown());
    // Pressure has its own pause: its word comes at 21.625, although the one for speed, begun at
    // 18.125, runs until 23.125.
    Brush(Direction::LEFT, 2, false, true);
    using enum BrushAlert;
    EXPECT_THAT(heard, ElementsAre(std::pair(3, KeepBrushing), std::pair(8, SlowDown), std::pair(13, SlowDown),
                                   std::pair(18, SlowDown), std::pair(21, TooHard)));
}

}  // namespace
}  // namespace App
