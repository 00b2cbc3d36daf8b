/*
 * Keeps the children that paint on disk, and turns a child into its online record and back. Load
 * takes the file apart: the children go to the base class, the rest stays in the member file, and
 * Write puts both together again. When the disk refuses a write, the same bytes go to the
 * settings, where Load looks first. For the online side it also says how records are merged and
 * what counts as reached.
 */
#include "games/paint/Paint_SaveDataManager.h"

#include <algorithm>

#include "app/shell/GlobalSoundManager.h"
#include "app/shell/Localization.h"
#include "app/shell/Services.h"
#include "engine/core/Log.h"
#include "engine/storage/DataFolder.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::string_view FileName = "GlimmoraPaint/GlimmoraPaintMainGameController.dat";
constexpr std::string_view UnreadableName = "GlimmoraPaint/Unreadable.dat";
// Of the settings, which keep what the disk has no room for: the file as it is to be.
constexpr std::string_view UnwrittenKey = "Paint_Unwritten";

constexpr std::size_t PartsOfColours = 4 * SideCount;

// The lists of a record may differ in length; a missing entry gives the fallback instead of a read
// past the end.
template <typename T>
T At(const std::vector<T>& list, std::size_t i, T otherwise = {}) {
    return i < list.size() ? static_cast<T>(list[i]) : otherwise;
}

// One list of pairs serves both directions: copy is ToRecord or FromRecord and decides which side
// is written. A field added here goes both ways.
void ForEachPair(auto& child, auto& record, const auto& copy) {
    CopyProgress(child.Progress, record, copy);
    copy(child.currentImage, record.Image);
    CopySides(child.TotalSeconds, record.TotalUpTime, record.TotalDownTime, record.TotalLeftTime, record.TotalRightTime,
              copy);
    copy(child.totalTimePlayed, record.TotalGameTime);
    copy(child.Progress.lastThoroughDay, record.lastGoodPositionDate);
}

}  // namespace

bool Paint_SaveDataManager::Load() {
    DataFolder& folder = Services::Current().Data;
    // A copy stays in the settings only after a failed write to disk, so it is newer than the file
    // and goes first.
    std::optional<Paint_SaveFile> read =
        Paint_SaveFile::Read(ToBytes(Services::Current().Settings.Get(UnwrittenKey, "")));
    if (!read) {
        if (!folder.Exists(FileName)) return false;
        const Bytes bytes = folder.Read(FileName);
        read = Paint_SaveFile::Read(bytes);
        if (!read) {
            // The next Write would replace the file, so its bytes are set aside under another
            // name.
            folder.Write(UnreadableName, bytes);
            return false;
        }
    }
    file = std::move(*read);
    for (auto& child : file.Children) Add(std::move(child));
    file.Children.clear();
    Services::Current().Settings.Set(ReadyKey, 1);
    return true;
}

void Paint_SaveDataManager::Write() {
    std::vector<const Paint_PlayerInfo*> children;
    for (int slot = 0; slot < Count(); ++slot) children.push_back(&Get(slot));
    // Without an active child the number from the file stays.
    if (GetActiveSlot() >= 0) file.currentPlayerNum = GetActiveSlot();
    file.languageIndex = static_cast<int>(Localization::Instance()->GetLanguage());
    file.isMuted = !GlobalSoundManager::GetAllowSound();
    const Bytes bytes = file.Write(children);
    Settings& settings = Services::Current().Settings;
    settings.Set(ReadyKey, 1);
    try {
        Services::Current().Data.Write(FileName, bytes);
        // An old copy left in the settings would win over this newer file at the next Load.
        settings.Delete(UnwrittenKey);
    } catch (const FileError& error) {
        Log(LogLevel::Error, error.what());
        settings.Set(UnwrittenKey, ToText(bytes));
    }
}

// The copy in the settings has to go as well, or Load would bring the children back from it.
void Paint_SaveDataManager::DeleteData() {
    for (const std::string_view name : {FileName, UnreadableName}) Services::Current().Data.Delete(name);
    for (const std::string_view key : {ReadyKey, UnwrittenKey}) Services::Current().Settings.Delete(key);
}

void Paint_SaveDataManager::buildGameData(const Paint_PlayerInfo& child, Record& record) const {
    ForEachPair(child, record, ToRecord());
    // The record may hold lists from before, and the new entries would end up behind the old ones.
    record.characterUnlock.clear();
    record.imageFinished.clear();
    record.imageSaved.clear();
    record.savedImageColours.clear();
    record.savedImagename.clear();
    for (const Paint_PlayerInfo::Image& image : child.Images) {
        record.characterUnlock.push_back(image.IsUnlocked);
        record.imageFinished.push_back(image.IsFinished);
        record.imageSaved.push_back(image.IsSaved);
        record.savedImagename.push_back(image.Name);
        for (const Color& colour : image.Colours) {
            record.savedImageColours.insert(record.savedImageColours.end(), {colour.R, colour.G, colour.B, colour.A});
        }
    }
}

void Paint_SaveDataManager::ConvertOnlineData(const Record& record, Paint_PlayerInfo& child) const {
    ForEachPair(child, record, FromRecord());
    child.MakeRoom(record.characterUnlock.size());
    for (std::size_t i = 0; i < child.Images.size(); ++i) {
        Paint_PlayerInfo::Image& image = child.Images[i];
        image.IsUnlocked = At(record.characterUnlock, i);
        image.IsFinished = At(record.imageFinished, i);
        image.IsSaved = At(record.imageSaved, i);
        image.Name = At(record.savedImagename, i, std::string("default"));
        for (std::size_t slot = 0; slot < image.Colours.size(); ++slot) {
            // Sixteen numbers a picture: slot 1 of picture 2 starts at 2 * 16 + 1 * 4 = 36 and
            // takes 36 to 39, in the order in which buildGameData puts them.
            const std::size_t first = i * PartsOfColours + slot * 4;
            const auto part = [&](std::size_t offset) { return At(record.savedImageColours, first + offset); };
            image.Colours[slot] = {part(0), part(1), part(2), part(3)};
        }
    }
}

// How a field is merged depends on the kind of value: running totals go to Add, flags and dates to
// Raise, and values of which one side has to win to Choose. A new field of the record needs its
// place here too.
void Paint_SaveDataManager::Merge(const ChangesSince<Record>& changes) const {
    changes.Add(&Record::TotalUpTime, &Record::TotalDownTime, &Record::TotalLeftTime, &Record::TotalRightTime,
                &Record::TotalGameTime);
    changes.Raise(&Record::characterUnlock, &Record::imageFinished, &Record::imageSaved, &Record::firstBrushToday,
                  &Record::lastGoodBrushDay, &Record::lastGoodPositionDate);
    MergeDays(changes, &Record::level, &Record::brushMonth, &Record::lastBrushDay);
    MergeLevel(changes, &Record::level, &Record::reward, &Record::nCompositeTimesThisLevel, &Record::goodBrushDay,
               &Record::twiceBrushedDays);
    changes.Choose(&Record::Image, &Record::savedImagename, &Record::checkBrushedTwice);
    changes.ChooseGroups<PartsOfColours>(&Record::savedImageColours);  // of a picture: never some of each phone
}

void Paint_SaveDataManager::CountReached(const Record& record, Milestones& reached) const {
    reached.Totals = {record.TotalUpTime, record.TotalDownTime, record.TotalLeftTime, record.TotalRightTime,
                      record.TotalGameTime};
    for (int kind = 0;
         const std::vector<bool>* pictures : {&record.characterUnlock, &record.imageFinished, &record.imageSaved}) {
        for (std::size_t i = 0; i < pictures->size(); ++i) {
            // Picture 5, once finished, gives the pair 1 and 5. The kind is the place in the list
            // above, so that order has to stay.
            if ((*pictures)[i]) reached.Things.emplace(kind, i);
        }
        ++kind;
    }
}

}  // namespace App
