#pragma once

#include <memory>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/Event.h"
#include "engine/core/Random.h"

namespace App {

// There from the start; brushed, or touched by such; about to burst.
enum class BlockLook { Pale, Bright, Going };

// A block lies in a column and a row, 0 at the left and at the bottom.
struct Block {
    Direction Side = Direction::NONE;
    int Column = 0;
    int Row = 0;
    BlockLook Look = BlockLook::Pale;
    bool IsResting = true;  // otherwise it falls
    int TicksLeft = 0;      // until it bursts
};

// The rules of the block game. Blocks fall by one row in each tick and come to rest. Three or more
// of one side that touch each other burst, if brushing has brought at least one of them.
class BlockField : public Tracked {
public:
    static constexpr int ColumnCount = 6;
    static constexpr int RowsAboveEntry = 3;  // stay empty

    // Begins with some full rows, from the lower left on.
    BlockField(int rowCount, const std::vector<Direction>& first, Random& random);
    static std::vector<Direction> FourRows(Random& random);

    // Where the next block will appear; -1 while all columns are full.
    int GetNextColumn() const { return nextColumn; }
    int GetEntryRow() const { return rowCount - RowsAboveEntry - 1; }
    // False, and nothing happens, while there is no room.
    bool Drop(Direction side);
    // Makes room in a full field, where nothing else can burst any more.
    void BurstLowestRow();

    void Tick();

    // Nothing beside the field either.
    const Block* At(int column, int row) const {
        return column >= 0 && column < ColumnCount && row < rowCount ? Cell(column, row).get() : nullptr;
    }
    template <typename Visit>
    void ForEach(const Visit& visit) const {
        for (const auto& cell : cells) {
            if (cell != nullptr) visit(*cell);
        }
    }

    using Group = std::vector<const Block*>;
    Event<const Group&> Marked;    // begins to go; not when it only grows meanwhile
    Event<const Group&> Bursting;  // each of its blocks counts; they are gone afterwards

private:
    std::unique_ptr<Block>& Cell(int column, int row) { return cells[row * ColumnCount + column]; }
    const std::unique_ptr<Block>& Cell(int column, int row) const { return cells[row * ColumnCount + column]; }
    void Place(Direction side, int column, int row);
    void ChooseNextColumn();
    void Fall();
    std::vector<std::vector<Block*>> FindGroups() const;

    const int rowCount;
    Random& random;
    std::vector<std::unique_ptr<Block>> cells;
    int nextColumn = -1;
};

}  // namespace App
