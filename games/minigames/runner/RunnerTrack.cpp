#include "games/minigames/runner/RunnerTrack.h"

#include <algorithm>
#include <cmath>

namespace App {

namespace {

constexpr int FreeRows = 5;  // two behind the runner, and those where it begins
constexpr int MostGaps = 2;  // in a row
constexpr float FirstChance = 0.25f;
constexpr int LongestGap = 6;
// The runner covers part of the next row already.
constexpr float Reach = 0.3f;

}  // namespace

const RunnerTrack::Row& RunnerTrack::LayRow(const std::array<bool, SideCount>& laneIsDone) {
    Row row;
    for (int lane = 0; lane < SideCount; ++lane) row[lane].IsGrey = laneIsDone[lane];
    for (int lane = 0; lane < SideCount; ++lane) {
        if (row[lane].IsGrey || !DrawGap(row, lane)) continue;
        row[lane].IsGap = true;
        row[lane].BeginsGap = gaps[lane].Length == 1;
    }
    return rows.emplace_back(row);
}

void RunnerTrack::CloseGaps() {
    for (Row& row : rows) {
        for (Tile& tile : row) tile.IsGap = tile.BeginsGap = false;
    }
}

// Who stands on the last row and this one finds another lane that is free on both.
bool RunnerTrack::HasWayBeside(const Row& next, int lane) const {
    for (int other = 0; other < SideCount; ++other) {
        if (other != lane && !next[other].IsGrey && !next[other].IsGap && !rows.back()[other].IsGap) return true;
    }
    return false;
}

bool RunnerTrack::DrawGap(const Row& next, int lane) {
    const int row = RowCount();
    const auto hadGap = [&](int neighbour, int rowsBack) {
        return neighbour >= 0 && neighbour < SideCount &&
               rows[static_cast<std::size_t>(row - rowsBack)][neighbour].IsGap;
    };
    if (row < FreeRows || std::ranges::count(next, true, &Tile::IsGap) >= MostGaps || !HasWayBeside(next, lane)) {
        return false;
    }
    // A gap beside the end of another one would close the way across, and so would a single row between two.
    const bool goesOn = hadGap(lane, 1);
    if (hadGap(lane - 1, 1) || hadGap(lane + 1, 1) || (!goesOn && hadGap(lane, 2))) return false;
    Gaps& gap = gaps[lane];
    if (!goesOn) {
        gap.Length = 0;
        gap.Chance = FirstChance;
    } else {
        gap.Chance = gap.Length < LongestGap ? gap.Chance + 0.05f : 0;
    }
    if (gap.Chance == 0 || random.Unit() > gap.Chance) return false;
    ++gap.Length;
    return true;
}

bool RunnerTrack::IsOpen(int lane, float from, float to) const {
    for (; from <= to; ++from) {
        if (IsWater(lane, from)) return false;
    }
    return !IsWater(lane, to);
}

float RunnerTrack::GetSpeedFactor(int lane, float place) const {
    float factor = 1;
    for (const float edge : {place - Reach, place + Reach}) {
        const auto index = static_cast<std::size_t>(std::max(0.0f, std::round(edge)));
        if (index >= rows.size()) continue;
        const Tile& tile = rows[index][lane];
        if (tile.IsGap) return 0;
        if (tile.IsGrey) factor = 0.25f;
    }
    return factor;
}

}  // namespace App
