/*
 * Translates flying children between the profile, the save and the online record. Display names,
 * the language and a flag are kept as extra records beside the children, which the base class
 * loads and writes. ForEachPair holds the field list for both online directions. Merge joins two
 * states of a record, and Limit brings a child's values into range and works out its tiers.
 */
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

// By hair and skin, for each of the children's pictures in the app.
constexpr std::array<int, AppSystem::AvatarCount> PilotsLike{0, 1, 2, 1, 4, 5, 0, 3, 2, 1, 0, 3, 0, 3, 0, 1, 2, 1};

// One list for both ways: the copy that is passed in decides whether the record or the child is
// written. A field added here travels in both directions, but Merge needs its own rule for it.
void ForEachPair(auto& child, auto& record, const auto& copy) {
    copy(child.CharacterNum, record.CharacterNum);
    copy(child.HelmetNum, record.HelmetNum);
    copy(child.VehicleNum, record.VehicleNum);
    copy(child.Distance, record.Distance);
    copy(child.WeeklyDistance, record.WeeklyDistance);
    copy(child.Star, record.Star);
    // The record has a field for each side where the child has an array. The order is up, down,
    // left, right, here and for the rounds below.
    CopySides(child.BrushTimes, record.ValidUpTime, record.ValidDownTime, record.ValidLeftTime, record.ValidRightTime,
              copy);
    copy(child.brushArray, record.brushArray);
    copy(child.twiceBrushedDays, record.twiceBrushedDays);
    copy.Day(child.lastBrushDay, record.lastBrushDay);
    copy(child.firstBrushToday, record.firstBrushToday);
    copy(child.checkBrushedTwice, record.checkBrushedTwice);
    copy(child.rewardArray, record.reward);
    CopySides(child.numSideBrush, record.numTopBrush, record.numBottomBrush, record.numLeftBrush, record.numRightBrush,
              copy);
    copy(child.numAllBrush, record.numAllBrush);
    copy(child.QuitNum, record.QuitNum);
    copy(child.QuitTime, record.QuitTime);
    copy(child.FriendsList, record.FriendsList);
    copy(child.Blacklist, record.BlackList);
    copy(child.FriendCode, record.InviteCode);
}

}  // namespace

void Sky_GameData::Resemble(Sky_BrusherProfile& child, int avatar) const {
    // A number outside the table takes its first or last entry.
    child.CharacterNum = PilotsLike[static_cast<std::size_t>(std::clamp(avatar, 0, AppSystem::AvatarCount - 1))];
}

bool Sky_GameData::Load() {
    // Has to come first: the names below are given to children that are already there.
    if (!GameChildren::Load()) return false;
    const StoredRecord* names = FindRecord(ShownNames);
    // A save without names is still a good one; the children just keep the names they have.
    if (names == nullptr) return true;
    int slot = 0;
    for (const std::string_view name : Split(names->Value, ProfileSigns().EntryEnd)) {
        // Names belong to slots by position alone, and any beyond the last child are dropped.
        if (slot < Count()) Get(slot++).m_displayName = name;
    }
    return true;
}

void Sky_GameData::Write() {
    std::string names;
    for (int slot = 0; slot < Count(); ++slot) {
        if (slot > 0) names += ProfileSigns().EntryEnd;
        // A separator within a name would split it on loading and shift the names of all children
        // after it, so it becomes a dash.
        names += WithoutSeparators(Get(slot).m_displayName, {.Substitute = '-'});
    }
    // Written only where it is missing, so an answer already stored survives. The language and the
    // names are replaced on every save.
    if (FindRecord("AskUserHasMolarix") == nullptr) SetRecord("AskUserHasMolarix", "0");
    SetRecord("LANGUAGE", std::to_string(static_cast<int>(Localization::Instance()->GetLanguage())));
    SetRecord(std::string(ShownNames), std::move(names));
    // Comes last, so that the records set above go into this save.
    GameChildren::Write();
}

// The pointer leads into otherRecords, where adding a record may move the others. Don't keep it
// across SetRecord. A record of the same name but another type isn't found.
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
    ForEachPair(child, record, ToRecord());
}

void Sky_GameData::ConvertOnlineData(const Record& record, Sky_BrusherProfile& child) const {
    // In that case the child is left untouched, with whatever it held before.
    if (!record.brushArray.empty()) ForEachPair(child, record, FromRecord());  // else it has never flown
}

void Sky_GameData::Merge(const ChangesSince<Record>& changes) const {
    // Every number that only grows belongs in this list. The tiers are left out, since they follow
    // from the counts: two states with 150 stars each are both at tier 1, yet 300 stars make tier
    // 3.
    changes.Add(&Record::Distance, &Record::WeeklyDistance, &Record::Star, &Record::ValidUpTime, &Record::ValidDownTime,
                &Record::ValidLeftTime, &Record::ValidRightTime, &Record::twiceBrushedDays, &Record::numLeftBrush,
                &Record::numRightBrush, &Record::numTopBrush, &Record::numBottomBrush, &Record::numAllBrush,
                &Record::QuitNum, &Record::QuitTime);
    MergeDays(changes, &Record::brushArray, &Record::lastBrushDay);
    changes.Raise(&Record::firstBrushToday);
    changes.Choose(&Record::CharacterNum, &Record::HelmetNum, &Record::VehicleNum, &Record::checkBrushedTwice);
    // Works the tiers out from the joined counts, by way of a child of its own. Only they are
    // written back; what Limit corrects in the other fields stays in this copy. Without brushed
    // days online the child stays empty and every tier is 0.
    Sky_BrusherProfile merged;
    ConvertOnlineData(changes.GetOnline(), merged);
    Limit(merged);
    changes.GetOnline().reward = merged.rewardArray;
}

void Sky_GameData::CountReached(const Record& record, Milestones& reached) const {
    for (const int total : {record.Distance, record.Star, record.ValidUpTime, record.ValidDownTime,
                            record.ValidLeftTime, record.ValidRightTime}) {
        reached.Totals.push_back(total);
    }
}

// Order matters: the lists get their full length and the counts lose negative values before
// WorkOutTiers, which writes nine tiers by index and counts the days.
void Sky_GameData::Limit(Sky_BrusherProfile& child) const {
    child.CharacterNum = std::clamp(child.CharacterNum, 0, Outfit::CharacterCount - 1);
    child.HelmetNum = std::clamp(child.HelmetNum, 0, Outfit::HelmetCount - 1);
    child.VehicleNum = std::clamp(child.VehicleNum, 0, Outfit::VehicleCount - 1);
    // Missing days are filled with 0, and entries beyond the hundredth are cut off.
    child.brushArray.resize(Sky_BrusherProfile::DayCount);
    child.rewardArray.resize(Sky_BrusherProfile::RewardCount);
    for (int* count : {&child.Distance, &child.WeeklyDistance, &child.Star}) *count = std::max(*count, 0);
    child.WorkOutTiers();
    if (child.Age <= 0) child.Age = 3;  // of saves that don't tell it
    // Clears the metres of a week that has passed even if the child hasn't flown since.
    child.BeginWeek();
}

}  // namespace App
