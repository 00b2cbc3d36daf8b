/*
 * Keeps what a child has reached: adds finished rounds, brings numbers and lists into their
 * limits, and copies them to and from the online record. One list of field pairs serves both
 * directions of that copy. The week's score depends on the times in Progress, so it has to be
 * checked for a new week before those times move on.
 */
#include "games/shooter/ShooterChild.h"

#include <algorithm>

#include "app/shell/DateTimeExtensions.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/storage/Settings.h"
#include "games/frame/DayWindow.h"

namespace App {

namespace {

constexpr int RewardCount = 9;

// The last mark stays the last one.
void KeepNewest(std::vector<int>& marks, int count) {
    const auto wanted = static_cast<std::size_t>(count);
    // The oldest marks stand in front and go first: {1, 0, 1, 1} cut to three becomes {0, 1, 1}.
    if (marks.size() > wanted) marks.erase(marks.begin(), marks.end() - count);
    // A short list is filled up in front, so {1, 1} becomes {0, 0, 1, 1} for a count of four.
    // After a cut nothing is missing and this adds nothing.
    marks.insert(marks.begin(), wanted - marks.size(), 0);
    for (int& mark : marks) mark = mark > 0 ? 1 : 0;
}

// The direction lies in copy: ToRecord fills the record from the child, FromRecord the child from
// the record. A pair added here therefore travels both ways.
void ForEachPair(auto& child, auto& record, const auto& copy) {
    CopyProgress(child.Progress, record, copy);
    copy(child.Image, record.Image);
    copy(child.Score, record.HighScore);
    copy(child.WeeklyScore, record.WeeklyHighScore);
    CopySides(child.TotalTime, record.TotalUpTime, record.TotalDownTime, record.TotalLeftTime, record.TotalRightTime,
              copy);
    CopySides(child.ValidTime, record.ValidUpTime, record.ValidDownTime, record.ValidLeftTime, record.ValidRightTime,
              copy);
    copy(child.TotalGameTime, record.TotalGameTime);
    copy(child.totalEnemiesKilled, record.totalEnemiesKilled);
    copy(child.Progress.lastTwiceDay, record.lastBrushedTwiceDay);
}

}  // namespace

ShooterChild::ShooterChild(const SaveForm& form) : Form(&form) {
    Progress.rewards.resize(RewardCount);
    Progress.brushDays.resize(static_cast<std::size_t>(form.Days));
    Progress.lastBrushDay = Progress.lastGoodDay = Progress.lastTwiceDay = Progress.firstToday = Never;
}

void ShooterChild::ForgetLastWeek() {
    // Also a round that was too short for a brushing has its score.
    const WallTime last = std::max(Progress.lastBrushDay, Progress.firstToday);
    if (DateTimeExtensions::Vestrin_IsDateFromLastWeek(Today(), DayOf(last))) WeeklyScore = 0;
}

void ShooterChild::RegisterBrushSession(int score, int weekScore, const SideTimes::Seconds& brushed,
                                        const SideTimes::Seconds& valid, float gameTime) {
    ++Games;
    Score = std::max(Score, score);
    // Has to come before both steps below. Else a 900 from last week would beat this week's 400,
    // and the new firstToday would make the old score look like one of this week.
    ForgetLastWeek();
    WeeklyScore = std::max(WeeklyScore, weekScore);
    // Later rounds of the same day leave the time of the first one alone.
    if (DayOf(Progress.firstToday) != Today()) Progress.firstToday = Now();
    for (std::size_t side = 0; side < TotalTime.size(); ++side) {
        TotalTime[side] += brushed[side];
        ValidTime[side] += valid[side];
    }
    TotalGameTime += gameTime;
}

void ShooterChild::Limit(int secondsOfAGame) {
    for (int* count : {&Games, &Score, &WeeklyScore, &totalEnemiesKilled}) *count = std::max(*count, 0);
    Image = std::clamp(Image, 0, 1);
    Progress.level = std::max(Progress.level, 1);
    // Rewards keep their places from the front, as their numbers are their positions; the days
    // below keep their end instead.
    Progress.rewards.resize(RewardCount);
    KeepNewest(Progress.brushDays, Form->Days);
    // Where no time was kept it is estimated from the rounds: 10 rounds of 120 s make 1200 s.
    if (TotalGameTime <= 0) TotalGameTime = static_cast<float>(Games * secondsOfAGame);
    ForgetLastWeek();
}

void StoreLanguage(const std::string& key) {
    Services::Current().Settings.Set(key, static_cast<int>(Localization::Instance()->GetLanguage()) + 1);
}

void FillShooterRecord(const ShooterChild& child, MXAPI_GameDataModel::Glimmora& record) {
    ForEachPair(child, record, ToRecord());
}

void TakeShooterRecord(const MXAPI_GameDataModel::Glimmora& record, ShooterChild& child) {
    if (!record.brushMonth.empty()) ForEachPair(child, record, FromRecord());  // else it is a bare child
}

}  // namespace App
