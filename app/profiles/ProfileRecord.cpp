/*
 * Translates a child between the phone's BrusherProfile and the backend's record, and merges the
 * two when they differ. ForEachPair lists the fields that both have, and BuildGameData and
 * ConvertOnlineData walk it in opposite directions, so a field added there is both sent and read.
 * MergeProgress starts from the backend's state and lays on top what changed here since the last
 * answer, with a rule for each kind of field. HasSameProgress, MilestonesOf and NewOnBoth supply
 * the comparisons that a sync needs for this.
 */
#include "app/profiles/ProfileRecord.h"

#include <algorithm>
#include <array>

#include "app/account/ChangesSince.h"
#include "app/account/UserAccount.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"

namespace App {

namespace {

// What can be owned in the race.
constexpr std::array OwnedLists{&BrusherProfile::BH_CarsUnlocked, &BrusherProfile::BH_WheelsUnlocked,
                                &BrusherProfile::BH_StickersUnlocked, &BrusherProfile::BH_ColorsUnlocked,
                                &BrusherProfile::BH_LevelsUnlocked};

// What the record calls the fields of a child.
void ForEachPair(auto& profile, auto& record, const auto& copy) {
    // The profile's field comes first and the record's second; the copy handed in decides which
    // way the value flows. Some names differ between the two: profileID is _id there, and
    // DeviceIDs is MolarixID.
    copy(profile.Name, record.Name);
    copy(profile.userID, record.userID);
    copy(profile.profileID, record._id);
    copy(profile.DeviceIDs, record.MolarixID);
    copy(profile.avatarIndex, record.avatarIndex);
    copy(profile.highScores, record.highScores);
    copy(profile.miniGame_PlayCount, record.MiniGame_PlayCount);
    copy(profile.tutorialViewed, record.tutorialViewed);
    copy(profile.GamesPlayed, record.GamesPlayed);
    copy(profile.TotalLeftTime, record.TotalLeftTime);
    copy(profile.TotalRightTime, record.TotalRightTime);
    copy(profile.TotalUpTime, record.TotalUpTime);
    copy(profile.TotalDownTime, record.TotalDownTime);
    copy(profile.BH_CarLoadout, record.BH_CarLoadout);
    copy(profile.BH_CoinsCollected, record.BH_CoinsCollected);
    copy(profile.BH_CarsUnlocked, record.BH_CarsUnlocked);
    copy(profile.BH_WheelsUnlocked, record.BH_WheelsUnlocked);
    copy(profile.BH_StickersUnlocked, record.BH_StickersUnlocked);
    copy(profile.BH_ColorsUnlocked, record.BH_ColorsUnlocked);
    copy(profile.BH_LevelsUnlocked, record.BH_LevelsUnlocked);
}

}  // namespace

MXAPI_GameDataModel::MolarixApp BuildGameData(const BrusherProfile& profile) {
    MXAPI_GameDataModel::MolarixApp record;
    ForEachPair(profile, record, [](const auto& ours, auto& theirs) { theirs = ours; });
    // Not one of the pairs, because an answer carries the name outside scores_data, as
    // display_name.
    record.displayName = profile.displayName;
    record.Region = AppStartHook::Current().GetCurrentRegion();
    record.PlayerEmail = UserAccount::Instance()->GetPlayerEmail();
    record.AppBuildNumber = Services::Current().Phone.Description().AppVersion;
    return record;
}

BrusherProfile ConvertOnlineData(const MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp& record) {
    BrusherProfile profile;
    ForEachPair(profile, record.scores_data, [](auto& ours, const auto& theirs) { ours = theirs; });
    profile.Alive = true;
    profile.displayName = record.display_name;
    profile.age = record.age;
    profile.dateofbirth = record.dateofbirth;
    profile.Limit();
    return profile;
}

// As stored, where the seconds have a few digits less.
bool HasSameProgress(const BrusherProfile& one, const BrusherProfile& other) {
    // Takes a copy, so the caller's profiles keep their names. What is left after the blanking is
    // compared as one text, hence a field that GetDataString leaves out makes no difference here.
    const auto progressOf = [](BrusherProfile child) {
        for (std::string* name :
             {&child.Name, &child.displayName, &child.userID, &child.profileID, &child.gameID, &child.dateofbirth}) {
            name->clear();
        }
        child.age = child.gender = 0;
        return child.GetDataString('.');
    };
    return progressOf(one) == progressOf(other);
}

Milestones MilestonesOf(const BrusherProfile& child) {
    Milestones reached{.Rounds = child.GamesPlayed,
                       .Totals = {child.TotalLeftTime, child.TotalRightTime, child.TotalUpTime, child.TotalDownTime},
                       .Best = child.highScores};
    reached.Totals.insert(reached.Totals.end(), child.miniGame_PlayCount.begin(), child.miniGame_PlayCount.end());
    // The number of the list goes in with each item, so car 3 becomes (0, 3) and wheel 3 becomes
    // (1, 3) and they don't count as the same thing.
    for (int kind = 0; const auto list : OwnedLists) {
        for (const int item : child.*list) reached.Things.emplace(kind, item);
        ++kind;
    }
    return reached;
}

BrusherProfile NewOnBoth(const BrusherProfile& last, const BrusherProfile& here, const BrusherProfile& online) {
    BrusherProfile both;
    for (const auto list : OwnedLists) {
        both.*list = here.*list;
        // With 1 in last, 1, 2 and 3 here and 1, 3 and 4 online, 3 is left: 1 was owned before,
        // and 2 is missing online.
        std::erase_if(both.*list, [&](int item) {
            return std::ranges::count(online.*list, item) == 0 || std::ranges::count(last.*list, item) > 0;
        });
    }
    return both;
}

BrusherProfile MergeProgress(const BrusherProfile* last, const BrusherProfile& here, BrusherProfile online,
                             int paidTwice) {
    using Child = BrusherProfile;
    // Set before the early return below, so that they are kept also when the backend's state is
    // taken whole.
    online.gameID = here.gameID;
    online.gender = here.gender;
    if (online.dateofbirth.empty()) online.age = here.age;  // which the backend only counts from a birthday
    // Nobody has played less than before: then this phone's save was damaged, and the backend knows better.
    if (last != nullptr && (HasSameProgress(*last, here) || here.GamesPlayed < last->GamesPlayed)) return online;
    // Works on online, which is what this method returns.
    const ChangesSince changes(last, here, online);
    changes.Add(&Child::GamesPlayed, &Child::miniGame_PlayCount, &Child::TotalLeftTime, &Child::TotalRightTime,
                &Child::TotalUpTime, &Child::TotalDownTime);
    changes.Add(&Child::BH_CoinsCollected, -paidTwice);
    changes.Raise(&Child::highScores, &Child::tutorialViewed);
    changes.Unite(&Child::DeviceIDs, &Child::BH_CarsUnlocked, &Child::BH_WheelsUnlocked, &Child::BH_StickersUnlocked,
                  &Child::BH_ColorsUnlocked, &Child::BH_LevelsUnlocked);
    changes.Choose(&Child::avatarIndex);
    // One text for each car, which it begins with.
    for (const std::string& loadout : here.BH_CarLoadout) {
        // A text that stood in last word for word wasn't changed here, so the backend's loadout
        // for that car stays.
        if (last != nullptr && std::ranges::count(last->BH_CarLoadout, loadout) > 0) continue;
        // The star is kept as the end of the car's number: "3*7" gives "3*", which replaces "3*2"
        // but leaves "31*5" alone.
        const std::string car = loadout.substr(0, loadout.find('*') + 1);
        std::erase_if(online.BH_CarLoadout, [&car](const std::string& other) { return other.starts_with(car); });
        online.BH_CarLoadout.push_back(loadout);
    }
    return online;
}

}  // namespace App
