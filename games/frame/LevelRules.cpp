/*
 * Turns finished rounds into progress within a level, and progress into rewards and the next
 * level. Book counts the day first, then the thorough round, and only then lets Review hand out
 * what those fresh counts have earned; Review also works by itself. The rules keep nothing but
 * their setting, so all that changes lives in the LevelProgress of the caller. GetProgress is the
 * one measure of a goal, for rewards as well as for pages.
 */
#include "games/frame/LevelRules.h"

#include <algorithm>

#include "games/frame/DayWindow.h"

namespace App {

namespace {

// A day counts once it has seen a brushing of nearly two minutes, and is a good one after one.
constexpr float SecondsOfABrushDay = 105;
constexpr float SecondsOfAGoodDay = 60;

}  // namespace

// With the values 3 and 5, level 0 gives 3 and level 7 gives 5. The table needs at least one
// value, as the index is the clamped level less one.
int LevelTable::At(int level) const {
    return values[std::min(static_cast<std::size_t>(std::max(level, 1)), values.size()) - 1];
}

float GoalProgress::Share() const {
    return std::clamp(static_cast<float>(Reached) / static_cast<float>(std::max(Needed, 1)), 0.0f, 1.0f);
}

std::string GoalProgress::Text() const {
    return std::to_string(Reached) + " / " + std::to_string(Needed);
}

LevelRules::Outcome LevelRules::Book(LevelProgress& progress, const Round& round, WallTime now, int own) const {
    CountDays(progress, round, now);
    CountThoroughRound(progress, round, now);
    return Review(progress, own);
}

void LevelRules::CountDays(LevelProgress& progress, const Round& round, WallTime now) const {
    if (setting.CountsTwiceDays && IsSecondBrushing(progress.firstToday, progress.isSecondAwaited, now)) {
        ++progress.twiceDays;
        progress.lastTwiceDay = now;
    }
    if (round.AllSeconds > SecondsOfABrushDay) {
        DayWindow(progress.brushDays, setting.Window).Mark(progress.lastBrushDay, DayOf(now));
    }
    // A day that is already good stays so: a short round later that day returns here, before it
    // could set goodDays back to 0.
    if (DayOf(progress.lastGoodDay) >= DayOf(now)) return;
    if (SideTimes::Sum(round.SideSeconds) >= SecondsOfAGoodDay) {
        progress.lastGoodDay = now;
        ++progress.goodDays;
    } else if (setting.DoesGoodnessBreak) {
        progress.goodDays = 0;
    }
}

void LevelRules::CountThoroughRound(LevelProgress& progress, const Round& round, WallTime now) const {
    const auto least = static_cast<float>(setting.SecondsNeeded.At(progress.level));
    // The side brushed least decides: with 10 seconds needed, sides of 20, 20, 20 and 9 do not
    // count.
    if (std::ranges::min(round.SideSeconds) < least) return;
    if (GetProgress(Rounds, progress).IsReached()) return;
    if (setting.HasOneThoroughRoundADay && DayOf(progress.lastThoroughDay) >= DayOf(now)) return;
    progress.lastThoroughDay = now;
    ++progress.thoroughRounds;
}

LevelRules::Outcome LevelRules::Review(LevelProgress& progress, int own) const {
    // A new record has no flags yet; those added here are 0, so not given.
    progress.rewards.resize(static_cast<std::size_t>(setting.RewardCount));
    Outcome outcome;
    for (int reward = 0; reward < setting.RewardCount; ++reward) {
        int& flag = progress.rewards[static_cast<std::size_t>(reward)];
        // The place of a reward in setting.Rewards is its Goal. With 2, 5 and 8 there, reward 5
        // waits for Rounds, while reward 0 is not found and is due at once.
        const auto goal = std::ranges::find(setting.Rewards, reward);
        const bool isDue = goal == setting.Rewards.end() ||
                           GetProgress(static_cast<Goal>(goal - setting.Rewards.begin()), progress, own).IsReached();
        if (flag > 0 || !isDue) continue;
        flag = 1;
        outcome.NewRewards.push_back(reward);
    }
    // At the top level flags and counts stay as they are. Below it, a single flag of 0 holds the
    // level back.
    if (progress.level >= setting.TopLevel || std::ranges::count(progress.rewards, 0) > 0) return outcome;
    outcome.HasLevelRisen = true;
    ++progress.level;
    // The dates stay, so a good day that counted for the old level does not count again in the new
    // one.
    progress.goodDays = progress.twiceDays = progress.thoroughRounds = 0;
    std::ranges::fill(progress.brushDays, 0);
    std::ranges::fill(progress.rewards, 0);
    return outcome;
}

std::vector<int> LevelRules::OfGoals(std::vector<int> rewards) const {
    std::erase_if(rewards,
                  [this](int reward) { return std::ranges::find(setting.Rewards, reward) == setting.Rewards.end(); });
    return rewards;
}

GoalProgress LevelRules::GetProgress(Goal goal, const LevelProgress& progress, int own) const {
    const auto show = [&](int reached, const LevelTable& table) -> GoalProgress {
        const int needed = table.At(progress.level);
        return {setting.ShowsMoreThanNeeded ? reached : std::min(reached, needed), needed};
    };
    if (goal == Days) {
        // Counted on a copy, since DayWindow is given a vector it may change and progress is const
        // here.
        std::vector<int> days = progress.brushDays;
        return show(DayWindow(days, setting.Window).Count(), setting.DaysNeeded);
    }
    if (goal == Rounds) return show(progress.thoroughRounds, setting.RoundsNeeded);
    // An own count of 0 is a real count; a negative one stands for none.
    return show(own < 0 ? progress.goodDays : own, setting.OwnNeeded);
}

}  // namespace App
