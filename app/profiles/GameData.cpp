/*
 * Holds the children in a fixed number of slots and keeps them in the settings, with app version,
 * tutorials and installed games. OnFirstCreated sizes the slots, lets Load fill them and saves at
 * once. Records that Load can't place are kept aside and written back by SAVE. Before SAVE
 * replaces the old text, it compares the names in it with the present ones and moves the settings
 * that are filed under a name.
 */
#include "app/profiles/GameData.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <array>
#include <charconv>
#include <functional>
#include <numeric>
#include <ranges>
#include <tuple>
#include <utility>

#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::string_view PartEnd = "%^*";  // of lists

constexpr std::string_view SaveKey = "GameData";
constexpr std::string_view UnreadableKey = "GameDataUnreadable";
constexpr std::string_view MaxProfilesKey = "MaxProfiles";
constexpr std::string_view VersionKey = "LastAppVersion";
constexpr std::string_view TutorialsKey = "GlobalTutorialsViewed";
constexpr std::string_view InstalledGamesKey = "InstalledGames";
// Other versions of the app read these too.
constexpr std::pair<std::string_view, int> SwitchKeys[] = {
    {"AllowNotifications", 1}, {"AllowTutorial", 1}, {"ViewedReferaFriend", 0}};

// Type and name of the record by which Load recognises a text as one of its own.
constexpr std::string_view FirstType = "Molarix";
constexpr std::string_view FirstName = "molarixapp";

// What is kept under a child's name, which follows here: its tokens of the day, and its pet's needs.
constexpr std::array<std::string_view, 8> KeysBeforeNames{"currentdaysaved",
                                                          "currentdatesaved",
                                                          "coinscollected",
                                                          "bonusearned",
                                                          "Derizoduve_Belly_Amount_",
                                                          "Derizoduve_Happy_Amount_",
                                                          "Derizoduve_Hygiene_Amount_",
                                                          "Derizoduve_Belly_TimePassed_"};

constexpr int DefaultMaxProfile = 6;

Settings& Stored() {
    return Services::Current().Settings;
}

const std::string& AppVersion() {
    return Services::Current().Phone.Description().AppVersion;
}

// A decimal number, as all versions of the app store theirs: 5.3 is newer than 5.24. Where an update goes unnoticed so,
// only the question for a missing birthday waits. AppVersionPopup must notice each, and compares number by number.
float VersionNumber() {
    // Reads as far as the text is a number: 5.3.1 counts as 5.3, and a text that doesn't start
    // with a number as 0.
    const std::string& text = AppVersion();
    float number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}

// A missing setting gives an empty list, and parts that aren't numbers are left out.
std::vector<int> NumbersUnder(std::string_view key) {
    std::vector<int> numbers;
    for (const std::string_view text : Split(Stored().Get(key, ""), PartEnd)) {
        if (const std::optional<int> number = ToNumber<int>(text)) numbers.push_back(*number);
    }
    return numbers;
}

// Of whatever kind it is. What was there before goes.
void MoveSetting(const std::string& from, const std::string& to) {
    // The kind isn't known here, so the value is asked for as each of the three, and the first
    // that isn't empty or zero is moved. A plain 0 ends up as a whole number.
    const int number = Stored().Get(from, 0);
    const float share = Stored().Get(from, 0.0f);
    const std::string text = Stored().Get(from, "");
    if (!Stored().Has(from)) {
        // Otherwise the child would take over what an earlier bearer of its new name left there.
        Stored().Delete(to);
    } else if (!text.empty()) {
        Stored().Set(to, std::string_view(text));
    } else if (share != 0) {
        Stored().Set(to, share);
    } else {
        Stored().Set(to, number);
    }
    // The two keys must differ, or this would delete the value just set. FollowNames sees to that
    // by leaving out unchanged names.
    Stored().Delete(from);
}

// Children who have got another name since they were saved, here or on another phone, keep what is theirs.
void FollowNames(const std::vector<BrusherProfile>& children) {
    // The text of the last save still has the old names, so this must run before SaveKey is
    // written.
    for (const StoredRecord& record : ReadRecords(Stored().Get(SaveKey, ""))) {
        if (record.Type != ProfileType) continue;
        const BrusherProfile before = BrusherProfile::FromDataString(record.Value);
        // Finds the same child by its id, or by Name if it was saved without one, as displayName
        // is the very thing that may have changed.
        const auto now = std::ranges::find_if(children, [&before](const BrusherProfile& child) {
            return child.Alive &&
                   (before.profileID.empty() ? child.Name == before.Name : child.profileID == before.profileID);
        });
        // A child that is gone keeps its settings under the old name.
        if (now == children.end() || now->displayName == before.displayName) continue;
        for (const std::string_view key : KeysBeforeNames) {
            // From A to B, for example, coinscollectedA becomes coinscollectedB.
            MoveSetting(std::string(key) + before.displayName, std::string(key) + now->displayName);
        }
    }
}

}  // namespace

void GameData::OnFirstCreated() {
    const int slots = Stored().Get(MaxProfilesKey, DefaultMaxProfile);
    // A stored 0 or less falls back to 6, and 250 is cut to 100. Load fills only slots that exist,
    // so this comes first.
    Profiles.resize(static_cast<std::size_t>(slots < 1 ? DefaultMaxProfile : std::min(slots, 100)));

    const std::string text = Stored().Get(SaveKey, "");
    // Has to be found out before SAVE stores the present version. Without saved data it is a first
    // start and no update.
    postUpdateFirstRun = !text.empty() && VersionNumber() > Stored().Get(VersionKey, 0.f);
    globalTutorialsViewed = NumbersUnder(TutorialsKey);
    for (const auto& [key, initial] : SwitchKeys) {
        // Sets only what is missing, so a choice made earlier stays.
        if (!Stored().Has(key)) Stored().Set(key, initial);
    }
    for (const int game : NumbersUnder(InstalledGamesKey)) {
        // Numbers that are no game of this app are dropped, and so is 0.
        if (game > 0 && game < static_cast<int>(AppState::Count)) {
            AppSystem::SetGameDownloadState(static_cast<AppState>(game), true);
        }
    }
    // Added after the games above are restored and before Load: their changes mustn't call SAVE
    // while the slots are still empty.
    AppSystem::Instance()->DownloadedGamesChanged.Add(this, &GameData::SAVE);
    Load(text);
    SAVE();
}

void GameData::Load(std::string_view text) {
    std::size_t slot = 0;
    bool isOurs = false;
    for (StoredRecord& record : ReadRecords(text)) {
        // The mark may stand anywhere among the records, so it is known only after the loop
        // whether the text is accepted.
        isOurs = isOurs || (record.Type == FirstType && record.Name == FirstName);
        if (record.Type == ProfileType) {
            BrusherProfile profile = BrusherProfile::FromDataString(record.Value);
            // A profile that isn't alive is dropped, and the next child moves up into its place.
            if (!profile.Alive) continue;
            if (slot < Profiles.size()) {
                Profiles[slot++] = std::move(profile);
                continue;
            }
        }
        // Takes records of other types and children without a slot: with six slots, a seventh
        // child waits here and is written back by each SAVE.
        otherRecords.push_back(std::move(record));
    }
    if (isOurs) return;
    // Kept under another key, because the SAVE that follows overwrites SaveKey.
    if (!text.empty()) Stored().Set(UnreadableKey, text);
    // Undoes what the loop has already taken from a text without the mark.
    std::ranges::fill(Profiles, BrusherProfile());
    otherRecords = {{std::string(FirstType), std::string(FirstName), AppVersion()}};
}

BrusherProfile* GameData::GetActiveProfile(int player) {
    // Any number but 1 means the second player.
    const int index = player == 1 ? ActiveProfileIndex : Player2ActiveProfileIndex;
    if (index < 0 || index >= static_cast<int>(Profiles.size())) return nullptr;
    BrusherProfile& slot = Profiles[static_cast<std::size_t>(index)];
    // The pointer goes into Profiles: sorting can put another child behind it.
    return slot.Alive ? &slot : nullptr;
}

BrusherProfile* GameData::GetProfileFromName(std::string_view displayName) {
    const auto found = std::ranges::find_if(Profiles, [displayName](const BrusherProfile& profile) {
        return profile.Alive && profile.displayName == displayName;
    });
    return found == Profiles.end() ? nullptr : &*found;
}

BrusherProfile* GameData::GetProfileFromKey(std::string_view key) {
    // Matches the id, or the display name of a child that has no id yet.
    const auto found = std::ranges::find_if(
        Profiles, [key](const BrusherProfile& profile) { return profile.Alive && profile.GetKey() == key; });
    return found == Profiles.end() ? nullptr : &*found;
}

void GameData::SortProfileData() {
    std::vector<int> order(Profiles.size());
    std::iota(order.begin(), order.end(), 0);
    // Sorts slot numbers and leaves the profiles in place, since the order is needed again for the
    // players below.
    std::ranges::sort(order, std::greater(), [this](int slot) {
        const BrusherProfile& profile = Profiles[static_cast<std::size_t>(slot)];
        // Greatest first: living before empty, then more games played. The negative slot lets the
        // earlier one win a tie, so equal children keep their order.
        return std::tuple(profile.Alive, profile.GamesPlayed, -slot);
    });
    std::vector<BrusherProfile> sorted;
    for (const int slot : order) sorted.push_back(std::move(Profiles[static_cast<std::size_t>(slot)]));
    Profiles = std::move(sorted);
    for (int* player : {&ActiveProfileIndex, &Player2ActiveProfileIndex}) {
        // The position of an old slot in order is its new one: with the order 2, 0, 1, a player at
        // 2 goes to 0. Negative values mean no child and stay.
        if (*player >= 0) *player = static_cast<int>(std::ranges::find(order, *player) - order.begin());
    }
}

void GameData::SAVE() {
    // Must come before SaveKey is set below, as it reads the names from the old text.
    FollowNames(Profiles);
    // One half with one decimal place has the region's sign as its second character, as in 0.5 or
    // 0,5.
    const char decimalSign = Format().Number(0.5, 1)[1];
    std::vector<StoredRecord> children;
    for (const BrusherProfile& profile : Profiles) {
        // Empty slots aren't written; their number survives through MaxProfilesKey.
        if (!profile.Alive) continue;
        children.push_back(
            {std::string(ProfileType), WithoutSeparators(profile.Name, {}), profile.GetDataString(decimalSign)});
    }
    // The records that were kept aside go in along with the children, or the first save would lose
    // them.
    Stored().Set(SaveKey, WriteRecords(otherRecords, children));
    Stored().Set(MaxProfilesKey, static_cast<int>(Profiles.size()));
    Stored().Set(VersionKey, VersionNumber());
    // Joined by the separator that NumbersUnder splits at: 3 and 7 become 3%^*7.
    Stored().Set(TutorialsKey, fmt::format("{}", fmt::join(globalTutorialsViewed, PartEnd)));
    const auto games =
        AppSystem::GetDownloadedGames() | std::views::transform([](AppState game) { return static_cast<int>(game); });
    Stored().Set(InstalledGamesKey, fmt::format("{}", fmt::join(games, PartEnd)));
    Stored().Save();
}

}  // namespace App
