#pragma once

#include <array>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/core/Random.h"

namespace App {

// The endless track of four lanes, one for each side of the mouth, laid row by row.
//
// Lanes whose side still has to be brushed have gaps that stop the runner until it changes lane;
// there is always a way around them. Lanes whose side is done are grey and slow.
class RunnerTrack {
public:
    struct Tile {
        bool IsGrey = false;
        bool IsGap = false;
        bool BeginsGap = false;  // the rows before it are solid
    };
    // By lane, from left to right.
    using Row = std::array<Tile, SideCount>;

    explicit RunnerTrack(Random& random) : random(random) {}

    const Row& LayRow(const std::array<bool, SideCount>& laneIsDone);
    // Bridges all that have been laid: the ways around them may lead over lanes that are done now.
    void CloseGaps();
    int RowCount() const { return static_cast<int>(rows.size()); }

    // How fast a runner gets on there: 1, slower on grey ground, 0 before a gap. A place is counted
    // in rows; row n lies from n - 0.5 to n + 0.5.
    float GetSpeedFactor(int lane, float place) const;
    bool IsWater(int lane, float place) const { return rows[static_cast<std::size_t>(place + 0.5f)][lane].IsGap; }
    // Whether no gap lies on the way from one place to the other.
    bool IsOpen(int lane, float from, float to) const;

private:
    // A row of gaps in one lane.
    struct Gaps {
        int Length = 0;
        float Chance = 0;
    };

    bool HasWayBeside(const Row& next, int lane) const;
    bool DrawGap(const Row& next, int lane);

    Random& random;
    std::vector<Row> rows;
    std::array<Gaps, SideCount> gaps;
};

}  // namespace App
