/*
 * Keeps the blocks in a flat list of cells, row by row from the bottom, and moves them in ticks.
 * Drop puts a block into the entry row; a tick first lets blocks fall and settles which ones rest,
 * then gathers the resting ones into groups and marks, counts down or bursts these. Listeners hear
 * of a group through Marked and Bursting while its blocks still exist. A block keeps its address
 * from Drop until it bursts, even when it changes cells.
 */
#include "games/minigames/block/BlockField.h"

#include <algorithm>

namespace App {

namespace {

constexpr std::size_t SmallestGroup = 3;
constexpr int TicksToBurst = 2;

}  // namespace

std::vector<Direction> BlockField::FourRows(Random& random) {
    std::vector<Direction> sides(4 * ColumnCount);
    for (Direction& side : sides) side = static_cast<Direction>(random.Range(0, SideCount));
    return sides;
}

BlockField::BlockField(int rowCount, const std::vector<Direction>& first, Random& random)
    : rowCount(rowCount), random(random), cells(static_cast<std::size_t>(rowCount) * ColumnCount) {
    // The list fills rows from the left: index 7 goes to column 1 of row 1. It must not hold more
    // than rowCount rows, as Place checks no bounds.
    for (int i = 0; i < static_cast<int>(first.size()); ++i) Place(first[i], i % ColumnCount, i / ColumnCount);
    ChooseNextColumn();
}

void BlockField::Place(Direction side, int column, int row) {
    Cell(column, row) = std::make_unique<Block>(Block{.Side = side, .Column = column, .Row = row});
}

void BlockField::ChooseNextColumn() {
    std::vector<int> free;
    for (int column = 0; column < ColumnCount; ++column) {
        if (Cell(column, GetEntryRow()) == nullptr) free.push_back(column);
    }
    // The chosen cell stays free until the next Drop: the rows above the entry are empty, so
    // nothing can fall into it.
    nextColumn = free.empty() ? -1 : free[random.Range(0, static_cast<int>(free.size()))];
}

bool BlockField::Drop(Direction side) {
    // Ticks don't choose a column, so after a full entry row the choice is made up for here, once
    // blocks have fallen out of it.
    if (nextColumn < 0) ChooseNextColumn();
    if (nextColumn < 0) return false;
    Place(side, nextColumn, GetEntryRow());
    Block& block = *Cell(nextColumn, GetEntryRow());
    block.Look = BlockLook::Bright;
    // Holds until the next Fall decides anew; whoever looks at the block before then sees it as
    // falling.
    block.IsResting = false;
    ChooseNextColumn();
    return true;
}

void BlockField::BurstLowestRow() {
    Group row;
    for (int column = 0; column < ColumnCount; ++column) {
        if (const Block* block = At(column, 0)) row.push_back(block);
    }
    if (row.empty()) return;  // the others are about to fall
    // Raised before the cells are emptied, as the group holds plain pointers to their blocks.
    Bursting.Raise(row);
    for (const Block* block : row) Cell(block->Column, block->Row).reset();
}

void BlockField::Fall() {
    // From the bottom up, so that a whole stack moves at once: with row 1 empty, the block of row
    // 2 moves down and leaves its cell to that of row 3. No block moves twice, since it lands in a
    // row already passed.
    for (int row = 0; row < rowCount; ++row) {
        for (int column = 0; column < ColumnCount; ++column) {
            auto& cell = Cell(column, row);
            if (cell == nullptr) continue;
            if (row > 0 && Cell(column, row - 1) == nullptr) {
                cell->Row = row - 1;
                cell->Look = BlockLook::Bright;
                cell->TicksLeft = 0;
                // Only the pointer moves, so the block's address stays valid for those who
                // remember it.
                Cell(column, row - 1) = std::move(cell);
            }
        }
    }
    // Needs a pass of its own after all moves. Going upwards, the answer for the block below is
    // already known, so a gap anywhere in a column keeps everything above it from resting.
    for (int row = 0; row < rowCount; ++row) {
        for (int column = 0; column < ColumnCount; ++column) {
            if (Block* block = Cell(column, row).get()) {
                const Block* below = row > 0 ? At(column, row - 1) : nullptr;
                block->IsResting = row == 0 || (below != nullptr && below->IsResting);
            }
        }
    }
}

// Resting blocks of one side that hang together.
std::vector<std::vector<Block*>> BlockField::FindGroups() const {
    std::vector<std::vector<Block*>> groups;
    std::vector<bool> isFound(cells.size());
    const auto take = [&](std::vector<Block*>& group, int column, int row) {
        if (column < 0 || column >= ColumnCount || row < 0 || row >= rowCount) return;
        Block* block = Cell(column, row).get();
        const std::size_t index = static_cast<std::size_t>(row) * ColumnCount + column;
        if (block == nullptr || isFound[index] || !block->IsResting) return;
        if (!group.empty() && group.front()->Side != block->Side) return;
        isFound[index] = true;
        group.push_back(block);
    };
    for (int row = 0; row < rowCount; ++row) {
        for (int column = 0; column < ColumnCount; ++column) {
            std::vector<Block*> group;
            take(group, column, row);
            // The group is also the queue of the search: take appends neighbours while the loop
            // runs, hence the index and the size asked anew each time.
            for (std::size_t i = 0; i < group.size(); ++i) {
                const Block& block = *group[i];
                take(group, block.Column + 1, block.Row);
                take(group, block.Column, block.Row + 1);
                take(group, block.Column - 1, block.Row);
                take(group, block.Column, block.Row - 1);
            }
            if (!group.empty()) groups.push_back(std::move(group));
        }
    }
    return groups;
}

void BlockField::Tick() {
    Fall();
    // No block is in two groups, so bursting one leaves the pointers of the others valid. The gaps
    // close in the next tick.
    for (const std::vector<Block*>& group : FindGroups()) {
        const auto areAll = [&](BlockLook look) {
            return std::ranges::all_of(group, [look](const Block* block) { return block->Look == look; });
        };
        if (areAll(BlockLook::Pale)) continue;
        if (group.size() < SmallestGroup) {
            // This also wakes a pale block that touches a bright one, and calls back a group that
            // has shrunk while going.
            for (Block* block : group) block->Look = BlockLook::Bright;
            continue;
        }
        const Group shown(group.begin(), group.end());
        const int ticksLeft = std::ranges::max(group, {}, &Block::TicksLeft)->TicksLeft;
        // Taken before the looks change below; a single block that isn't going yet counts as
        // growth.
        const bool hasGrown = !areAll(BlockLook::Going);
        if (std::ranges::none_of(group, [](const Block* block) { return block->Look == BlockLook::Going; })) {
            Marked.Raise(shown);
        }
        // Whoever joins a group that is going gives it more time.
        for (Block* block : group) {
            block->Look = BlockLook::Going;
            // A new group gets 2 - 1 = 1, then 0 in the next tick and -1 in the one after, when it
            // bursts: two ticks after it was marked.
            block->TicksLeft = (hasGrown ? TicksToBurst : ticksLeft) - 1;
        }
        if (group.front()->TicksLeft >= 0) continue;
        Bursting.Raise(shown);
        for (const Block* block : group) Cell(block->Column, block->Row).reset();
    }
}

}  // namespace App
