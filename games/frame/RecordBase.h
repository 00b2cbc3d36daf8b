#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "app/account/ChangesSince.h"
#include "app/account/MXAPI_GameDataModel.h"
#include "games/frame/GameChild.h"
#include "games/frame/LevelRules.h"

namespace App {

// What the backend's records of all games have in common.
void FillRecord(const GameChild& child, MXAPI_GameDataModel::GameDataStruct& record);
void TakeBase(const MXAPI_GameDataModel::GameDataStruct& record, GameChild& child);

// Records tell dates in universal time: "2021-10-13T09:00:00Z".
std::string ToServerDate(WallTime date);
// One that is missing or cannot be read has never been; one after today is today.
WallTime FromServerDate(std::string_view text);
// The day of a lastBrushDay. That travels as the midnight of wherever the phone was, and is the same
// day everywhere.
WallTime FromServerDay(std::string_view text);
// Puts today's midnight in place of a date to come: the clock of another phone was wrong. The text of a
// record may also be no date.
void EndToday(std::string& text);

// The way to the next level, as far as the records of all games with levels tell it alike.
template <typename Record>
void FillProgress(const LevelProgress& progress, Record& record) {
    record.level = progress.level;
    record.goodBrushDay = progress.goodDays;
    record.twiceBrushedDays = progress.twiceDays;
    record.checkBrushedTwice = progress.isSecondAwaited;
    record.nCompositeTimesThisLevel = progress.thoroughRounds;
    record.brushMonth = progress.brushDays;
    record.reward.assign(progress.rewards.begin(), progress.rewards.end());
    record.lastBrushDay = ToServerDate(progress.lastBrushDay);
    record.lastGoodBrushDay = ToServerDate(progress.lastGoodDay);
    record.firstBrushToday = ToServerDate(progress.firstToday);
}
template <typename Record>
void TakeProgress(const Record& record, LevelProgress& progress) {
    progress.level = record.level;
    progress.goodDays = record.goodBrushDay;
    progress.twiceDays = record.twiceBrushedDays;
    progress.isSecondAwaited = record.checkBrushedTwice;
    progress.thoroughRounds = record.nCompositeTimesThisLevel;
    progress.brushDays = record.brushMonth;
    progress.rewards.assign(record.reward.begin(), record.reward.end());
    progress.lastBrushDay = FromServerDay(record.lastBrushDay);
    progress.lastGoodDay = FromServerDate(record.lastGoodBrushDay);
    progress.firstToday = FromServerDate(record.firstBrushToday);
}

// Whether a day lies in an earlier week than another one.
bool IsFromEarlierWeek(WallTime day, WallTime other);

// Days on which a child has brushed, the last one being the date beside them: those of either list.
void JoinDays(const std::vector<int>& here, std::string_view lastHere, std::vector<int>& online,
              std::string& lastOnline);
template <typename Record>
void MergeDays(const ChangesSince<Record>& changes, auto days, auto lastDay) {
    const Record& here = changes.GetHere();
    Record& online = changes.GetOnline();
    JoinDays(here.*days, here.*lastDay, online.*days, online.*lastDay);
}
// Where days count within a level, and begin anew with the next one. Comes before MergeLevel.
template <typename Record>
void MergeDays(const ChangesSince<Record>& changes, auto level, auto days, auto lastDay) {
    const Record& here = changes.GetHere();
    Record& online = changes.GetOnline();
    if (here.*level > online.*level) (online.*days).clear();
    if (here.*level >= online.*level) MergeDays(changes, days, lastDay);
}

// A level with what a child has reached within it, which begins anew with the next one: that of the
// higher level. In the same one, counts add up and rewards of either stay.
template <typename Record>
void MergeLevel(const ChangesSince<Record>& changes, auto level, auto... ofLevel) {
    const Record& here = changes.GetHere();
    Record& online = changes.GetOnline();
    const Record* last = changes.GetLast();
    if (here.*level > online.*level) {
        online.*level = here.*level;
        ((online.*ofLevel = here.*ofLevel), ...);
    } else if (here.*level == online.*level) {
        const bool canAdd = last != nullptr && last->*level == here.*level;
        const auto merge = [&](auto field) {
            if constexpr (std::is_same_v<std::remove_cvref_t<decltype(online.*field)>, int>) {
                if (canAdd) return changes.Add(field);
            }
            changes.Raise(field);
        };
        (merge(ofLevel), ...);
    }
}

}  // namespace App
