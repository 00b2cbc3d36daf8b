/*
 * Books a level that has ended and decides which picture comes next. Book adds the brushed time to
 * the child's totals and marks the current picture as finished, then lets the level rules work on
 * the child's progress. A risen level opens the first picture of the new chapter; otherwise enough
 * painting opens the following one. The mark has to come first, since opening a picture moves
 * currentImage.
 */
#include "games/paint/Paint_Reward.h"

#include <algorithm>
#include <numeric>
#include <optional>
#include <utility>

namespace App::Paint_Reward {

namespace {

// Of all that could be painted, what opens the next picture: one side.
constexpr float ShareForNext = 0.249f;

// A side counts as full one second early, and more than full adds nothing. With 30 seconds a side,
// 29 give 29 / 29 / 4 = 0.25, just over ShareForNext; four sides of 7.25 seconds add up to the
// same.
float PaintedShare(const Level& level) {
    const float whole = level.SidesTime - 1;
    float share = 0;
    for (const float side : level.Seconds) share += std::min(side / whole, 1.0f) / SideCount;
    return share;
}

// After the last picture of a chapter comes the next chapter. Where that is still closed, the pictures of this one
// come again, and after the last chapter all of them.
int NextPicture(const Paint_PlayerInfo& child) {
    // Chapters count from 0 and levels from 1: after picture 3 comes 4, in chapter 1, which is
    // open at level 2. At level 1 it is 4 - 4 = 0 again.
    const int next = child.currentImage + 1;
    const int chapter = next / PaintChapters::PicturesEach;
    if (next % PaintChapters::PicturesEach != 0 || chapter < child.Progress.level) return next;
    return chapter == PaintChapters::Count() ? 0 : next - PaintChapters::PicturesEach;
}

void OpenPicture(Paint_PlayerInfo& child, int number) {
    child.Images[static_cast<std::size_t>(number)].IsUnlocked = true;
    child.currentImage = number;
}

}  // namespace

const LevelRules& Rules() {
    static int chapters = 0;
    static std::optional<LevelRules> rules;
    // Built anew only when the number of chapters differs from that of the last call; exchange has
    // by then stored the number that TopLevel takes.
    if (std::exchange(chapters, PaintChapters::Count()) == PaintChapters::Count()) return *rules;
    rules.emplace(LevelRules::Setting{
        .Rewards = {RewardOf(LevelRules::Days), RewardOf(LevelRules::Rounds), RewardOf(LevelRules::Own)},
        .DaysNeeded{{1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5, 5}},
        .RoundsNeeded{{1, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 3, 4, 4, 4, 4, 5, 5, 5, 5}},
        .SecondsNeeded{{15, 15, 15, 15, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20, 20, 25, 25, 25, 25, 25}},
        .OwnNeeded{{PaintChapters::PicturesEach}},
        .TopLevel = chapters,
        .HasOneThoroughRoundADay = true});
    return *rules;
}

Outcome Book(Paint_PlayerInfo& child, const Level& level, WallTime now) {
    // The totals take capped seconds, the rules further down the uncapped ones.
    const std::array<int, SideCount> capped = SideTimes::Whole(SideTimes::Capped(level.Seconds, level.SidesTime));
    for (std::size_t side = 0; side < capped.size(); ++side) child.TotalSeconds[side] += capped[side];
    child.totalTimePlayed += level.Played;
    ++child.Games;
    child.Images[static_cast<std::size_t>(child.currentImage)].IsFinished = true;

    // Good days are counted by other games only.
    LevelProgress& progress = child.Progress;
    // The rules may change both values, so they are kept here and put back; only a risen level
    // leaves goodDays as booked.
    const int goodDays = progress.goodDays;
    const WallTime lastGoodDay = progress.lastGoodDay;
    const std::array<int, SideCount> whole = SideTimes::Whole(level.Seconds);
    const LevelRules::Outcome outcome =
        Rules().Book(progress,
                     {.SideSeconds = level.Seconds,
                      .AllSeconds = static_cast<float>(std::accumulate(whole.begin(), whole.end(), 0))},
                     now, child.FinishedInChapter());
    progress.lastGoodDay = lastGoodDay;
    if (!outcome.HasLevelRisen) progress.goodDays = goodDays;

    if (outcome.HasLevelRisen) {
        OpenPicture(child, (progress.level - 1) * PaintChapters::PicturesEach);
    } else if (PaintedShare(level) >= ShareForNext) {
        OpenPicture(child, NextPicture(child));
    }
    const int rewards = static_cast<int>(std::ranges::count_if(progress.rewards, [](int flag) { return flag > 0; }));
    return {outcome.HasLevelRisen, Rules().OfGoals(outcome.NewRewards), outcome.HasLevelRisen ? 9 : rewards};
}

}  // namespace App::Paint_Reward
