#pragma once

#include "games/frame/GameChildren.h"
#include "games/sky/Sky_BrusherProfile.h"

namespace App {

// The children that fly.
class Sky_GameData final : public GameChildren<Sky_BrusherProfile, MXAPI_GameDataModel::GlimmoraSky> {
public:
    Sky_GameData() : GameChildren({.Key = "Sky_GameData", .ListName = "GlimmoraSky"}) {}
    static Sky_GameData* Instance() { return static_cast<Sky_GameData*>(ChildStore::Instance()); }

    // The rewards whose tier rose in the last flight, until the child has seen them.
    std::array<bool, Sky_BrusherProfile::RewardCount> NewUnlockedRewards{};
    // The menu opens with them.
    bool GoToRewards = false;
    // A flight has been booked since the menu was seen.
    bool IfAfterLevel = false;

private:
    bool Load() override;
    void Write() override;
    StoredRecord* FindRecord(std::string_view name);
    void SetRecord(std::string name, std::string value);

    int GetScore(const Sky_BrusherProfile& child) const override { return child.Distance; }
    void buildGameData(const Sky_BrusherProfile& child, Record& record) const override;
    void ConvertOnlineData(const Record& record, Sky_BrusherProfile& child) const override;
    void ForgetWeek(Record& record, const Record& other) const override {
        if (IsFromEarlierWeek(FromServerDay(record.lastBrushDay), FromServerDay(other.lastBrushDay)))
            record.WeeklyDistance = 0;
    }
    void Merge(const ChangesSince<Record>& changes) const override;
    void CountReached(const Record& record, Milestones& reached) const override;
    void Limit(Sky_BrusherProfile& child) const override;
    void Resemble(Sky_BrusherProfile& child, int avatar) const override;
};

}  // namespace App
