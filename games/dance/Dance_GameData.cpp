/*
 * Moves the dance children between their live profiles and the records that are saved and sent
 * online, and settles what happens when two phones have changed the same child. ForEachPair holds
 * the list of matching fields for both directions; buildGameData and ConvertOnlineData add the few
 * that need more than a copy. Merge works its result into the online record, and its order
 * matters, because coins are reckoned from levels and unlocks that later steps overwrite. Photos
 * stay outside the records, as files that KeepPhotos brings into line at each Saving.
 */
#include "games/dance/Dance_GameData.h"

#include <fmt/ranges.h>

#include <algorithm>
#include <set>
#include <utility>

#include "app/shell/Services.h"
#include "engine/storage/Settings.h"
#include "games/dance/Dance_FaceCam.h"

namespace App {

namespace {

// What is owned on this phone or on another: flags, but of the moves their numbers.
std::string UniteUnlocks(const std::string& here, const std::string& online) {
    std::vector<std::string> united;
    const auto mine = Split(here, '`');
    const auto theirs = Split(online, '`');
    // Kinds are matched by their place, so lists of different length cannot be united. Then the
    // online one wins if it has seven kinds, otherwise the one from here.
    if (mine.size() != theirs.size()) return theirs.size() == 7 ? online : here;
    for (std::size_t kind = 0; kind < mine.size(); ++kind) {
        auto items = Split(theirs[kind], '|');
        const auto others = Split(mine[kind], '|');
        const bool isList = kind == static_cast<std::size_t>(Dance_BrusherProfile::Goods::Moves);
        for (std::size_t i = 0; i < others.size(); ++i) {
            // Flags "1|0|1" here and "0|1" online become "1|1|1": a missing place is appended, and
            // a 1 is never taken back. Moves "3|5" here and "5|8" online become "5|8|3", since for
            // them the value counts and not the place.
            if (isList ? std::ranges::find(items, others[i]) == items.end() : i >= items.size()) {
                items.push_back(others[i]);
            } else if (!isList && others[i] == "1") {
                items[i] = others[i];
            }
        }
        united.push_back(fmt::format("{}", fmt::join(items, "|")));
    }
    return fmt::format("{}", fmt::join(united, "`"));
}

// Kind and number of what a child owns.
std::set<std::pair<int, int>> ThingsIn(const std::string& unlocks) {
    std::set<std::pair<int, int>> things;
    for (int kind = 0; const std::string_view list : Split(unlocks, '`')) {
        const bool isMoves = kind == static_cast<int>(Dance_BrusherProfile::Goods::Moves);
        for (int place = 0; const std::string_view item : Split(list, '|')) {
            // A move that is no number becomes -1 and is dropped by the range check below, so
            // GetPrice is not asked about it.
            const int number = isMoves ? ToNumber<int>(item).value_or(-1) : place;
            const bool isOwned = isMoves ? number >= 0 && number < Dance_BrusherProfile::MoveCount : item == "1";
            if (isOwned) things.emplace(kind, number);
            ++place;
        }
        ++kind;
    }
    return things;
}

// Coins that both phones have got for the same level since they last agreed, less those that both
// have paid for the same thing.
int CountTwice(const Prices& prices, const Dance_GameData::Record& last, const Dance_GameData::Record& here,
               const Dance_GameData::Record& online) {
    // With last level 3, here 5 and online 6, the rewards of levels 4 and 5 count. What both have
    // bought since is taken off again, so the result can be negative when they spent more on the
    // same things than those rewards brought.
    int coins = 0;
    for (int level = std::max(last.Level, 1) + 1; level <= std::min(here.Level, online.Level); ++level) {
        coins += Dance_BrusherProfile::GetLevelUpReward(level);
    }
    const auto known = ThingsIn(last.CharacterUnlocks);
    const auto theirs = ThingsIn(online.CharacterUnlocks);
    for (const auto& thing : ThingsIn(here.CharacterUnlocks)) {
        if (known.contains(thing) || !theirs.contains(thing)) continue;
        coins -=
            Dance_BrusherProfile::GetPrice(prices, static_cast<Dance_BrusherProfile::Goods>(thing.first), thing.second);
    }
    return coins;
}

// Two phones can have brought the last rewards of a level together.
void RiseWhenFull(Dance_GameData::Record& record) {
    // An empty list belongs to a child that has never danced and must not pass as full. At the
    // highest level a full list simply stays full.
    const bool isFull = !record.reward.empty() && std::ranges::count(record.reward, 0) == 0;
    if (!isFull || record.Level >= Dance_BrusherProfile::MaxLevel) return;
    constexpr int mostCoins = 1'000'000'000;  // whatever the backend says
    ++record.Level;
    // The cap goes on before the reward is added, so the sum cannot overflow. Level has been
    // raised already, so the reward is that of the level just reached.
    record.Coins = std::min(record.Coins, mostCoins) + Dance_BrusherProfile::GetLevelUpReward(record.Level);
    std::ranges::fill(record.reward, 0);
    std::ranges::fill(record.brushArray, 0);
    record.nCompositeTimesThisLevel = record.goodBrushDays = record.twiceBrushedDays = 0;
}

// One list serves both directions: ToRecord reads the child and writes the record, FromRecord the
// reverse, and whichever side is only read comes in as const. A field added here is therefore both
// saved and loaded. Unlocks and tutorialViewed are left to the callers, which treat them
// differently in each direction.
void ForEachPair(auto& child, auto& record, const auto& copy) {
    copy(child.CharacterOptions, record.CharacterOptions);
    copy(child.editedProfile, record.EditedProfile);
    copy(child.backGroundIndex, record.backgroundIndex);
    copy(child.coins, record.Coins);

    copy(child.TotalScore, record.Score);
    copy(child.HighScore, record.HighScore);
    copy(child.WeeklyScore, record.WeeklyScore);
    copy(child.WinLoss, record.WinLoss);
    copy(child.multiplayerGames, record.MultiplayerGames);
    copy(child.QuitNum, record.QuitNum);
    copy(child.QuitTime, record.QuitTime);
    copy(child.lastInterval, record.lastInterval);
    copy(child.intervalPlayCount, record.intervalPlayCount);

    CopySides(child.BrushTimes, record.ValidUpTime, record.ValidDownTime, record.ValidLeftTime, record.ValidRightTime,
              copy);
    CopySides(child.numBrushes, record.numTopBrush, record.numBottomBrush, record.numLeftBrush, record.numRightBrush,
              copy);
    copy(child.numAllBrush, record.numAllBrush);

    auto& progress = child.Progress;
    copy(progress.level, record.Level);
    copy(progress.rewards, record.reward);
    copy(progress.brushDays, record.brushArray);
    copy(progress.thoroughRounds, record.nCompositeTimesThisLevel);
    copy(progress.goodDays, record.goodBrushDays);
    copy(progress.twiceDays, record.twiceBrushedDays);
    copy.Day(progress.lastBrushDay, record.lastBrushDay);
    copy(progress.lastGoodDay, record.lastGoodBrushDay);
    copy(progress.firstToday, record.firstBrushToday);
    copy(progress.isSecondAwaited, record.checkBrushedTwice);
}

}  // namespace

void Dance_GameData::OnFirstCreated() {
    ChildStore::OnFirstCreated();
    // The photo may lie on another phone; then the drawn face is seen here.
    for (int slot = 0; slot < Count(); ++slot) {
        // A missing or damaged file gives an empty sprite.
        if (Get(slot).UsesPhoto()) Get(slot).profileImage = Dance_Photos::Load(Get(slot).Name);
    }
    Saving.Add(this, &Dance_GameData::KeepPhotos);
}

// What else belongs to the save.
void Dance_GameData::Write() {
    constexpr std::string_view asked = "AskUserHasMolarix";
    if (std::ranges::find(otherRecords, asked, &StoredRecord::Name) == otherRecords.end()) {
        otherRecords.push_back({"None", std::string(asked), "0"});
    }
    GameChildren::Write();
    Settings& settings = Services::Current().Settings;
    settings.Set(KeyOf("MaxProfiles"), MaxProfile);
    for (const auto& [name, value] :
         {std::pair("AllowNotifications", 1), {"AllowTutorial", 1}, {"ViewedMolarixOffer", 0}}) {
        // These are starting values; one that is already stored is left as it is.
        if (!settings.Has(KeyOf(name))) settings.Set(KeyOf(name), value);
    }
}

// The file goes with the photo, and with the child.
void Dance_GameData::KeepPhotos() {
    std::vector<std::string> names;
    for (int slot = 0; slot < Count(); ++slot) {
        Dance_BrusherProfile& child = Get(slot);
        if (!child.UsesPhoto()) continue;
        // Named even without a new photo, or KeepOnly would delete the file saved earlier. A child
        // who went back to a drawn face is not named, and so loses the file.
        names.push_back(child.Name);
        if (child.newPhoto == nullptr) continue;
        Dance_Photos::Save(child.Name, *child.newPhoto);
        // Dropped once written, so the next save does not encode it again.
        child.newPhoto.reset();
    }
    Dance_Photos::KeepOnly(names);
}

void Dance_GameData::buildGameData(const Dance_BrusherProfile& child, Record& record) const {
    ForEachPair(child, record, ToRecord());
    record.CharacterUnlocks = fmt::format("{}", fmt::join(child.characterUnlocks, "`"));
    record.tutorialViewed = child.tutorialViewed;
}

void Dance_GameData::ConvertOnlineData(const Record& record, Dance_BrusherProfile& child) const {
    // Nothing is copied then, and the child keeps the values it has.
    if (record.brushArray.empty()) return;  // it has never danced
    ForEachPair(child, record, FromRecord());
    child.characterUnlocks.clear();
    for (const std::string_view kind : Split(record.CharacterUnlocks, '`')) child.characterUnlocks.emplace_back(kind);
    // An empty text must not wipe out what the child has already seen.
    if (!record.tutorialViewed.empty()) child.tutorialViewed = record.tutorialViewed;
    // The next level has still to be paid for.
    if (!record.reward.empty() && child.RaiseFullLevel()) child.coins += child.GetLevelUpReward();
}

void Dance_GameData::Merge(const ChangesSince<Record>& changes) const {
    const Record& here = changes.GetHere();
    Record& online = changes.GetOnline();
    // Comes first, since CountTwice looks at the online level and has to see the raised one.
    RiseWhenFull(online);
    // Both records must still hold their own unlocks and levels here. Were the unlocks united
    // first, a thing bought on this phone alone would look as if both had paid for it. Without a
    // last common record nothing can be told to be double, so zero goes in.
    changes.Add(&Record::Coins, changes.GetLast() ? CountTwice(prices, *changes.GetLast(), here, online) : 0);
    changes.Add(&Record::Score, &Record::WeeklyScore, &Record::WinLoss, &Record::MultiplayerGames, &Record::QuitNum,
                &Record::QuitTime, &Record::ValidUpTime, &Record::ValidDownTime, &Record::ValidLeftTime,
                &Record::ValidRightTime, &Record::numTopBrush, &Record::numBottomBrush, &Record::numLeftBrush,
                &Record::numRightBrush, &Record::numAllBrush);
    changes.Raise(&Record::HighScore, &Record::EditedProfile, &Record::tutorialViewed);
    changes.Choose(&Record::CharacterOptions, &Record::backgroundIndex, &Record::lastInterval,
                   &Record::intervalPlayCount, &Record::checkBrushedTwice);
    online.CharacterUnlocks = UniteUnlocks(here.CharacterUnlocks, online.CharacterUnlocks);
    MergeDays(changes, &Record::Level, &Record::brushArray, &Record::lastBrushDay);
    MergeLevel(changes, &Record::Level, &Record::reward, &Record::nCompositeTimesThisLevel, &Record::goodBrushDays,
               &Record::twiceBrushedDays, &Record::lastGoodBrushDay, &Record::firstBrushToday);
    // The rewards are united only now, so a list that neither phone had filled alone can be full
    // at this point.
    RiseWhenFull(online);
}

void Dance_GameData::CountReached(const Record& record, Milestones& reached) const {
    // Left and right stand before up and down, unlike in ForEachPair; nothing but the place tells
    // these totals apart.
    reached.Totals = {record.ValidLeftTime, record.ValidRightTime, record.ValidUpTime, record.ValidDownTime,
                      static_cast<double>(record.Score)};
    reached.Best = {record.HighScore};
    reached.Things = ThingsIn(record.CharacterUnlocks);
}

}  // namespace App
