#pragma once

#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "app/account/ChangesSince.h"
#include "app/account/MXAPI_GameDataModel.h"
#include "app/shell/AppState.h"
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

// The same value as a child has it and as a record has it.
void Translate(const auto& from, auto& to) {
    to = from;
}
void Translate(WallTime from, std::string& to);
void Translate(const std::string& from, WallTime& to);
void Translate(int from, float& to);
void Translate(float from, int& to);  // a count, whatever the backend says
void Translate(const std::vector<int>& from, std::vector<bool>& to);
void Translate(const std::vector<bool>& from, std::vector<int>& to);

// A game says once which field of the record stands for which of the child, and copies them by either
// of these:
//
//     void ForEachPair(auto& child, auto& record, const auto& copy) {
//         copy(child.Star, record.Star);
//         copy.Day(child.lastBrushDay, record.lastBrushDay);
//     }
struct ToRecord {
    void operator()(const auto& ours, auto& theirs) const { Translate(ours, theirs); }
    void Day(WallTime ours, std::string& theirs) const { theirs = ToServerDate(ours); }
};
struct FromRecord {
    void operator()(auto& ours, const auto& theirs) const { Translate(theirs, ours); }
    void Day(WallTime& ours, std::string_view theirs) const { ours = FromServerDay(theirs); }
};

// Four values of a child, by Direction.
void CopySides(auto& ours, auto& up, auto& down, auto& left, auto& right, const auto& copy) {
    copy(ForSide(ours, Direction::UP), up);
    copy(ForSide(ours, Direction::DOWN), down);
    copy(ForSide(ours, Direction::LEFT), left);
    copy(ForSide(ours, Direction::RIGHT), right);
}

// The way to the next level, as far as the records of all games with levels tell it alike.
void CopyProgress(auto& progress, auto& record, const auto& copy) {
    copy(progress.level, record.level);
    copy(progress.goodDays, record.goodBrushDay);
    copy(progress.twiceDays, record.twiceBrushedDays);
    copy(progress.isSecondAwaited, record.checkBrushedTwice);
    copy(progress.thoroughRounds, record.nCompositeTimesThisLevel);
    copy(progress.brushDays, record.brushMonth);
    copy(progress.rewards, record.reward);
    copy.Day(progress.lastBrushDay, record.lastBrushDay);
    copy(progress.lastGoodDay, record.lastGoodBrushDay);
    copy(progress.firstToday, record.firstBrushToday);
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
