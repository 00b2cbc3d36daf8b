#include "games/sky/Sky_GameData.h"

#include <algorithm>
#include <array>

#include "app/shell/AppSystem.h"
#include "app/shell/Localization.h"
#include "engine/core/Text.h"
#include "games/frame/RecordBase.h"

namespace App {

namespace {

constexpr std::string_view OwnType = "None";
constexpr std::string_view ShownNames = "DISPLAYNAMES";  // of the children, in their order

constexpr auto Up = static_cast<std::size_t>(Direction::UP);
constexpr auto Down = static_cast<std::size_t>(Direction::DOWN);
constexpr auto Left = static_cast<std::size_t>(Direction::LEFT);
constexpr auto Right = static_cast<std::size_t>(Direction::RIGHT);

// By hair and skin, for each of the children's pictures in the app.
constexpr std::array<int, AppSystem::AvatarCount> PilotsLike{0, 1, 2, 1, 4, 5, 0, 3, 2, 1, 0, 3, 0, 3, 0, 1, 2, 1};

}  // namespace

void Sky_GameData::Resemble(Sky_BrusherProfile& child, int avatar) const {
    child.CharacterNum = PilotsLike[static_cast<std::size_t>(std::clamp(avatar, 0, AppSystem::AvatarCount - 1))];
}

bool Sky_GameData::Load() {
    if (!GameChildren::Load()) return false;
    const StoredRecord* names = FindRecord(ShownNames);
    if (names == nullptr) return true;
    int slot = 0;
    for (const std::string_view name : Split(names->Value, ProfileSigns().EntryEnd)) {
        if (slot < Count()) Get(slot++).m_displayName = name;
    }
    return true;
}

void Sky_GameData::Write() {
    std::string names;
    for (int slot = 0; slot < Count(); ++slot) {
        if (slot > 0) names += ProfileSigns().EntryEnd;
        names += WithoutSeparators(Get(slot).m_displayName, {.Substitute = '-'});
    }
    if (FindRecord("AskUserHasMolarix") == nullptr) SetRecord("AskUserHasMolarix", "0");
    SetRecord("LANGUAGE", std::to_string(static_cast<int>(Localization::Instance()->GetLanguage())));
    SetRecord(std::string(ShownNames), std::move(names));
    GameChildren::Write();
}

StoredRecord* Sky_GameData::FindRecord(std::string_view name) {
    const auto isIt = [&](const StoredRecord& record) { return record.Type == OwnType && record.Name == name; };
    const auto found = std::ranges::find_if(otherRecords, isIt);
    return found == otherRecords.end() ? nullptr : &*found;
}

void Sky_GameData::SetRecord(std::string name, std::string value) {
    if (StoredRecord* record = FindRecord(name)) {
        record->Value = std::move(value);
    } else {
        otherRecords.push_back({std::string(OwnType), std::move(name), std::move(value)});
    }
}

void Sky_GameData::buildGameData(const Sky_BrusherProfile& child, Record& record) const {
    record.CharacterNum = child.CharacterNum;
    record.HelmetNum = child.HelmetNum;
    record.VehicleNum = child.VehicleNum;
    record.Distance = child.Distance;
    record.WeeklyDistance = child.WeeklyDistance;
    record.Star = child.Star;
    record.ValidUpTime = child.BrushTimes[Up];
    record.ValidDownTime = child.BrushTimes[Down];
    record.ValidLeftTime = child.BrushTimes[Left];
    record.ValidRightTime = child.BrushTimes[Right];
    record.brushArray = child.brushArray;
    record.twiceBrushedDays = child.twiceBrushedDays;
    record.lastBrushDay = ToServerDate(child.lastBrushDay);
    record.firstBrushToday = ToServerDate(child.firstBrushToday);
    record.checkBrushedTwice = child.checkBrushedTwice;
    record.reward = child.rewardArray;
    record.numLeftBrush = child.numSideBrush[Left];
    record.numRightBrush = child.numSideBrush[Right];
    record.numTopBrush = child.numSideBrush[Up];
    record.numBottomBrush = child.numSideBrush[Down];
    record.numAllBrush = child.numAllBrush;
    record.QuitNum = child.QuitNum;
    record.QuitTime = child.QuitTime;
    record.FriendsList = child.FriendsList;
    record.BlackList = child.Blacklist;
    record.InviteCode = child.FriendCode;
}

void Sky_GameData::ConvertOnlineData(const Record& record, Sky_BrusherProfile& child) const {
    if (record.brushArray.empty()) return;  // it has never flown
    child.CharacterNum = record.CharacterNum;
    child.HelmetNum = record.HelmetNum;
    child.VehicleNum = record.VehicleNum;
    child.Distance = record.Distance;
    child.WeeklyDistance = record.WeeklyDistance;
    child.Star = record.Star;
    child.BrushTimes[Up] = record.ValidUpTime;
    child.BrushTimes[Down] = record.ValidDownTime;
    child.BrushTimes[Left] = record.ValidLeftTime;
    child.BrushTimes[Right] = record.ValidRightTime;
    child.brushArray = record.brushArray;
    child.twiceBrushedDays = record.twiceBrushedDays;
    child.lastBrushDay = FromServerDay(record.lastBrushDay);
    child.firstBrushToday = FromServerDate(record.firstBrushToday);
    child.checkBrushedTwice = record.checkBrushedTwice;
    child.rewardArray = record.reward;
    child.numSideBrush[Left] = record.numLeftBrush;
    child.numSideBrush[Right] = record.numRightBrush;
    child.numSideBrush[Up] = record.numTopBrush;
    child.numSideBrush[Down] = record.numBottomBrush;
    child.numAllBrush = record.numAllBrush;
    child.QuitNum = record.QuitNum;
    child.QuitTime = record.QuitTime;
    child.FriendsList = record.FriendsList;
    child.Blacklist = record.BlackList;
    child.FriendCode = record.InviteCode;
}

void Sky_GameData::Merge(const ChangesSince<Record>& changes) const {
    changes.Add(&Record::Distance, &Record::WeeklyDistance, &Record::Star, &Record::ValidUpTime, &Record::ValidDownTime,
                &Record::ValidLeftTime, &Record::ValidRightTime, &Record::twiceBrushedDays, &Record::numLeftBrush,
                &Record::numRightBrush, &Record::numTopBrush, &Record::numBottomBrush, &Record::numAllBrush,
                &Record::QuitNum, &Record::QuitTime);
    MergeDays(changes, &Record::brushArray, &Record::lastBrushDay);
    changes.Raise(&Record::reward, &Record::firstBrushToday);
    changes.Choose(&Record::CharacterNum, &Record::HelmetNum, &Record::VehicleNum, &Record::checkBrushedTwice);
}

void Sky_GameData::CountReached(const Record& record, Milestones& reached) const {
    for (const int total : {record.Distance, record.Star, record.ValidUpTime, record.ValidDownTime,
                            record.ValidLeftTime, record.ValidRightTime}) {
        reached.Totals.push_back(total);
    }
}

void Sky_GameData::Limit(Sky_BrusherProfile& child) const {
    child.CharacterNum = std::clamp(child.CharacterNum, 0, Outfit::CharacterCount - 1);
    child.HelmetNum = std::clamp(child.HelmetNum, 0, Outfit::HelmetCount - 1);
    child.VehicleNum = std::clamp(child.VehicleNum, 0, Outfit::VehicleCount - 1);
    child.brushArray.resize(Sky_BrusherProfile::DayCount);
    child.rewardArray.resize(Sky_BrusherProfile::RewardCount);
    for (int& tier : child.rewardArray) tier = std::clamp(tier, 0, Sky_BrusherProfile::TopTier);
    for (int* count : {&child.Distance, &child.WeeklyDistance, &child.Star}) *count = std::max(*count, 0);
    if (child.Age <= 0) child.Age = 3;  // of saves that don't tell it
    child.BeginWeek();
}

}  // namespace App
