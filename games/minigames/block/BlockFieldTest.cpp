/*
 * Plays the rules of the block field tick by tick, without pictures or sound. The fixture counts
 * how often groups are marked and notes the size of each burst, so that a test can compare both
 * after a given number of ticks. Its field has two full rows, and a block dropped into row 4 needs
 * two ticks to land on them in row 2.
 */
#include "games/minigames/block/BlockField.h"

#include <gtest/gtest.h>

namespace App {
namespace {

constexpr int Row = BlockField::ColumnCount;

// One row in the colours of up and down, and a row of left above it.
std::vector<Direction> TwoRows() {
    std::vector<Direction> sides;
    for (int i = 0; i < Row; ++i) sides.push_back(i % 2 == 0 ? Direction::UP : Direction::DOWN);
    // Appends the second row: the six sides already there stay as they are.
    sides.resize(2 * Row, Direction::LEFT);
    return sides;
}

class BlockFieldTest : public testing::Test {
protected:
    BlockFieldTest() {
        // Members are initialised before this body runs, so the handlers may use the counters
        // declared after the field.
        field.Marked.Add(&field, [this](const BlockField::Group&) { ++marked; });
        field.Bursting.Add(&field, [this](const BlockField::Group& group) { burst.push_back(group.size()); });
    }
    void Tick(int times) {
        for (int i = 0; i < times; ++i) field.Tick();
    }
    int Count(BlockLook look) const {
        int count = 0;
        field.ForEach([&](const Block& block) { count += block.Look == look; });
        return count;
    }

    // Has to stand before the field, which draws its first column from it while being built and
    // keeps a reference.
    Random random{3};
    BlockField field{8, TwoRows(), random};  // new blocks enter in row 4
    int marked = 0;
    std::vector<std::size_t> burst;
};

TEST_F(BlockFieldTest, WhatWasThereFromTheStartNeverGoesByItself) {
    Tick(10);
    EXPECT_EQ(Count(BlockLook::Pale), 2 * Row);
    EXPECT_EQ(marked, 0);
}

TEST_F(BlockFieldTest, ABrushedBlockFallsRowByRowAndTakesItsLikeWithIt) {
    const int column = field.GetNextColumn();
    ASSERT_TRUE(field.Drop(Direction::LEFT));
    Tick(1);
    ASSERT_NE(field.At(column, 3), nullptr);
    EXPECT_EQ(marked, 0);
    // Lands in row 2 on the row of left: the six pale blocks and the newcomer make one group of
    // seven.
    Tick(1);
    EXPECT_EQ(marked, 1);
    EXPECT_EQ(Count(BlockLook::Going), Row + 1);
    Tick(1);
    EXPECT_TRUE(burst.empty());
    Tick(1);
    EXPECT_EQ(burst, std::vector<std::size_t>{Row + 1});
    EXPECT_EQ(Count(BlockLook::Pale), Row);
}

TEST_F(BlockFieldTest, ANewcomerGivesTheGroupMoreTime) {
    field.Drop(Direction::LEFT);
    Tick(1);
    // Comes down in another column, since the first block still filled its entry cell when this
    // column was chosen. So it lands one tick later, in the third tick.
    field.Drop(Direction::LEFT);
    Tick(3);
    EXPECT_TRUE(burst.empty());
    EXPECT_EQ(marked, 1) << "one group, one token";
    // The fifth tick: the second block set the count back to 1 in the third, the fourth brought 0,
    // and this one -1.
    Tick(1);
    EXPECT_EQ(burst, std::vector<std::size_t>{Row + 2});
}

TEST_F(BlockFieldTest, TwoAreTooFewAndWhatLiesAboveFollows) {
    const int column = field.GetNextColumn();
    field.Drop(Direction::UP);
    Tick(5);
    EXPECT_EQ(Count(BlockLook::Bright), 1);
    field.Drop(Direction::LEFT);
    // Two ticks to land and two to burst; in the fifth the block of up sinks from row 2 to row 1.
    Tick(5);
    EXPECT_EQ(burst, std::vector<std::size_t>{Row + 1});
    Tick(2);
    ASSERT_NE(field.At(column, 1), nullptr) << "its ground has gone";
    EXPECT_EQ(field.At(column, 1)->Side, Direction::UP);
    field.ForEach([](const Block& block) { EXPECT_TRUE(block.IsResting); });
}

TEST_F(BlockFieldTest, ThreeAreEnough) {
    // In each column two of a kind, beside others.
    std::vector<Direction> pairs = TwoRows();
    // Row 1 becomes a copy of row 0, so that each column holds two of one side while its
    // neighbours hold the other.
    std::copy_n(pairs.begin(), Row, pairs.begin() + Row);
    BlockField paired(8, pairs, random);
    std::size_t size = 0;
    paired.Bursting.Add(&paired, [&size](const BlockField::Group& group) { size = group.size(); });
    // Even columns hold up and odd ones down, so the block makes a third whichever column was
    // drawn.
    paired.Drop(paired.GetNextColumn() % 2 == 0 ? Direction::UP : Direction::DOWN);
    for (int i = 0; i < 4; ++i) paired.Tick();
    EXPECT_EQ(size, 3u);
}

TEST_F(BlockFieldTest, AFullRowLetsNothingInUntilThereIsRoom) {
    for (int i = 0; i < Row; ++i) EXPECT_TRUE(field.Drop(Direction::UP));
    // The six drops took six different columns of the entry row, and no tick has moved them on.
    EXPECT_FALSE(field.Drop(Direction::UP));
    Tick(1);
    EXPECT_TRUE(field.Drop(Direction::UP));
}

TEST_F(BlockFieldTest, AFullFieldGetsRoomFromBelow) {
    for (int row = 2; row <= field.GetEntryRow(); ++row) {
        for (int i = 0; i < Row; ++i) {
            field.Drop((field.GetNextColumn() + row) % 2 == 0 ? Direction::UP : Direction::DOWN);
        }
        // Rows 2, 3 and 4 get 2, 1 and 0 ticks, so each comes to lie on the one before and the
        // last stays in the entry row.
        Tick(field.GetEntryRow() - row);
    }
    ASSERT_FALSE(field.Drop(Direction::UP));
    field.BurstLowestRow();
    EXPECT_EQ(burst, std::vector<std::size_t>{Row});
    field.BurstLowestRow();
    EXPECT_EQ(burst.size(), 1u) << "what is above has to fall first";
    // Everything moves down by one, which empties the entry row.
    Tick(1);
    EXPECT_TRUE(field.Drop(Direction::UP));
}

}  // namespace
}  // namespace App
