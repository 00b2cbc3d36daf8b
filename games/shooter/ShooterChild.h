#pragma once

#include <algorithm>
#include <chrono>
#include <string>

#include "app/account/MXAPI_GameDataModel.h"
#include "games/frame/GameChildren.h"
#include "games/frame/LevelRules.h"
#include "games/frame/SideTimes.h"

namespace App {

// What a child has reached in one of the two shooting games. They differ in how
// many days their window of brushing has, and in one old field.
struct ShooterChild : GameChild {
    struct SaveForm {
        int Days;
        bool HasModel;  // a field that nobody fills any longer
        int UnknownAge;
    };

    explicit ShooterChild(const SaveForm& form);

    const SaveForm* Form;

    std::string CreateTime = "30000000000000";  // year to second; nobody has ever set it
    int Image = 0;                              // 0 boy, 1 girl
    int Score = 0;
    int WeeklyScore = 0;
    SideTimes::Seconds TotalTime{};  // over all rounds, by side: at any speed, and well brushed
    SideTimes::Seconds ValidTime{};
    float TotalGameTime = 0;
    int totalEnemiesKilled = 0;
    LevelProgress Progress;
    std::string BrushingModel;

    // The week ends on Saturday, and with it the week's score.
    void ForgetLastWeek();
    void RegisterBrushSession(int score, int weekScore, const SideTimes::Seconds& brushed,
                              const SideTimes::Seconds& valid, float gameTime);
    // Lists get their length, and numbers sense.
    void Limit(int secondsOfAGame);

    static void ForEachField(auto& child, const auto& visit) {
        visit(Capitals(child.Alive));
        visit(child.CreateTime);
        visit(child.DeviceIDs);
        visit(child.Name);
        visit(child.Image);
        visit(child.Games);
        visit(child.Score);
        for (const Direction side : {Direction::LEFT, Direction::RIGHT, Direction::UP, Direction::DOWN}) {
            visit(ForSide(child.TotalTime, side));
            visit(ForSide(child.ValidTime, side));
        }
        auto& progress = child.Progress;
        visit(progress.goodDays);
        visit(progress.twiceDays);
        visit(progress.lastBrushDay);
        visit(progress.lastGoodDay);
        visit(progress.lastTwiceDay);
        visit(progress.firstToday);
        visit(progress.isSecondAwaited);
        visit(progress.level);
        visit(Digits(progress.brushDays));
        visit(Digits(progress.rewards));
        visit(child.totalEnemiesKilled);
        visit(child.TotalGameTime);
        if (child.Form->HasModel) visit(child.BrushingModel);
        visit(child.WeeklyScore);
        visit(child.parseID);
        VisitName(child, visit);
        // Old saves end before it.
        if constexpr (requires { visit.Count(); }) {
            if (visit.Count() < 31u + (child.Form->HasModel ? 1 : 0)) child.Age = child.Form->UnknownAge;
        }
        visit(child.Age);
        visit(progress.thoroughRounds);
    }

private:
    static void VisitName(ShooterChild& child, const auto& visit) { visit(child.m_displayName); }
    static void VisitName(const ShooterChild& child, const auto& visit) { visit(child.GetDisplayName()); }
};

void FillShooterRecord(const ShooterChild& child, MXAPI_GameDataModel::Glimmora& record);
void TakeShooterRecord(const MXAPI_GameDataModel::Glimmora& record, ShooterChild& child);
// Counted from 1, as these games have always kept it beside their children.
void StoreLanguage(const std::string& key);

// The store of either game.
template <typename Child, typename OnlineRecord>
class ShooterChildren : public GameChildren<Child, OnlineRecord> {
public:
    using Record = OnlineRecord;
    using GameChildren<Child, OnlineRecord>::GameChildren;

private:
    void Write() override {
        ChildStore::Write();
        StoreLanguage(this->KeyOf("LanguageSetting"));
    }
    int GetScore(const Child& child) const override { return child.Score; }
    void buildGameData(const Child& child, Record& record) const override { FillShooterRecord(child, record); }
    void ConvertOnlineData(const Record& record, Child& child) const override { TakeShooterRecord(record, child); }
    // Among those pictures girls and boys take turns.
    void Resemble(Child& child, int avatar) const override { child.Image = avatar % 2 == 0 ? 1 : 0; }
    void Limit(Child& child) const override { child.Limit(Child::SecondsOfAGame()); }
    void ForgetWeek(Record& record, const Record& other) const override {
        const auto lastDay = [](const Record& of) {
            return std::max(FromServerDay(of.lastBrushDay), FromServerDate(of.firstBrushToday));
        };
        if (IsFromEarlierWeek(lastDay(record), lastDay(other))) record.WeeklyHighScore = 0;
    }
    // A round that is too short to be one can still bring enemies, and begin the day. On another phone it would
    // look as if a round of this one were missing.
    void CountReached(const Record& record, Milestones& reached) const override {
        reached.Totals = {record.TotalLeftTime, record.TotalRightTime, record.TotalUpTime,
                          record.TotalDownTime, record.ValidLeftTime,  record.ValidRightTime,
                          record.ValidUpTime,   record.ValidDownTime,  record.TotalGameTime};
        reached.Best = {record.HighScore};
        reached.FirstToday = {};
    }
    void Merge(const ChangesSince<Record>& changes) const override {
        changes.Add(&Record::TotalLeftTime, &Record::TotalRightTime, &Record::TotalUpTime, &Record::TotalDownTime,
                    &Record::ValidLeftTime, &Record::ValidRightTime, &Record::ValidUpTime, &Record::ValidDownTime,
                    &Record::TotalGameTime, &Record::totalEnemiesKilled);
        changes.Choose(&Record::Image, &Record::checkBrushedTwice);
        changes.Raise(&Record::HighScore, &Record::WeeklyHighScore);
        MergeDays(changes, &Record::level, &Record::brushMonth, &Record::lastBrushDay);
        MergeLevel(changes, &Record::level, &Record::reward, &Record::nCompositeTimesThisLevel, &Record::goodBrushDay,
                   &Record::twiceBrushedDays, &Record::lastGoodBrushDay, &Record::lastBrushedTwiceDay,
                   &Record::firstBrushToday);
    }
};

}  // namespace App
