#include "games/minigames/runner/RunnerTrack.h"

#include <algorithm>
#include <cmath>

namespace App {

namespace {

constexpr int FreeRows = 5;  // two behind the runner, and those where it begins
constexpr float FirstChance = 0.25f;
constexpr int LongestGap = 6;
// The runner covers part of the next row already.
constexpr float Reach = 0.3f;

}  // namespace

const RunnerTrack::Row& RunnerTrack::LayRow(const std::array<bool, SideCount>& laneIsDone) {
    Row row;
    const auto lanesLeft = static_cast<int>(std::ranges::count(laneIsDone, false));
    int gapsInRow = 0;
    for (int lane = 0; lane < SideCount; ++lane) {
        Tile& tile = row[lane];
        tile.IsGrey = laneIsDone[lane];
        if (tile.IsGrey || !DrawGap(lane, gapsInRow, lanesLeft)) continue;
        ++gapsInRow;
        tile.IsGap = true;
        tile.BeginsGap = gaps[lane].Length == 1;
    }
    return rows.emplace_back(row);
}

void RunnerTrack::CloseGaps() {
    for (Row& row : rows) {
        for (Tile& tile : row) tile.IsGap = tile.BeginsGap = false;
    }
}

bool RunnerTrack::DrawGap(int lane, int gapsInRow, int lanesLeft) {
    const int row = RowCount();
    const auto hadGap = [&](int neighbour, int rowsBack) {
        return neighbour >= 0 && neighbour < SideCount &&
               rows[static_cast<std::size_t>(row - rowsBack)][neighbour].IsGap;
    };
    const int mostGaps = std::min(lanesLeft - 1, 2);
    if (row < FreeRows || gapsInRow >= mostGaps) return false;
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
