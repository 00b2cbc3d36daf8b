#pragma once

#include <algorithm>
#include <string>

#include "app/shell/AppStartHook.h"
#include "app/shell/WallClock.h"
#include "engine/core/Loop.h"
#include "games/dance/Dance_BrusherProfile.h"
#include "games/frame/GameChildren.h"

namespace App {

// The children of the dance game, and what its scenes tell each other.
class Dance_GameData final : public GameChildren<Dance_BrusherProfile, MXAPI_GameDataModel::GlimmoraDance> {
public:
    Dance_GameData() : GameChildren({.Key = "Dance_GameData", .ListName = "BrivonDisco"}) {}

    static Dance_GameData* Instance() { return static_cast<Dance_GameData*>(ChildStore::Instance()); }

    // Whether one child dances, or two.
    static bool IsSinglePlayer() { return AppStartHook::Current().IsSinglePlayer(); }
    int currentLevel = 0;              // the stage of this round
    bool showPostGameRewards = false;  // which page the menu opens with
    bool showPostGameEditPage = false;

    const Prices& GetPrices() const { return prices; }

protected:
    void OnFirstCreated() override;
    void Write() override;

private:
    void KeepPhotos();
    int GetScore(const Dance_BrusherProfile& child) const override { return child.GetWeeklyScore(Now()); }
    void buildGameData(const Dance_BrusherProfile& child, Record& record) const override;
    void ConvertOnlineData(const Record& record, Dance_BrusherProfile& child) const override;
    void ForgetWeek(Record& record, const Record& other) const override {
        // Also a dance that was too short for a brushing has its points.
        const auto lastDay = [](const Record& of) {
            return std::max(FromServerDay(of.lastBrushDay), FromServerDate(of.lastInterval));
        };
        if (IsFromEarlierWeek(lastDay(record), lastDay(other))) record.WeeklyScore = 0;
    }
    void Merge(const ChangesSince<Record>& changes) const override;
    void CountReached(const Record& record, Milestones& reached) const override;
    void Limit(Dance_BrusherProfile& child) const override { child.Limit(); }
    void Begin(Dance_BrusherProfile& child) const override {
        child.RandomiseAppearance(Engine::Loop::Current().GetRandom());
    }

    const Prices prices = Prices::Read();
};

}  // namespace App
