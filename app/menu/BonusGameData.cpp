/*
 * Stores each child's jigsaws as JSON and the pictures as they are, all in one data folder.
 * Loading also repairs: it moves a file kept by name to the child's ID and drops jigsaws that
 * don't hold together. Children may share a picture, so releasing one searches all their files
 * before it deletes.
 */
#include "app/menu/BonusGameData.h"

#include <algorithm>

#include "app/profiles/BrusherProfile.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/core/Log.h"
#include "engine/net/HttpClient.h"
#include "engine/storage/DataFolder.h"

namespace App {

int JigsawData::CountUnlocked() const {
    return static_cast<int>(std::ranges::count(piecesUnlocked, true));
}

bool JigsawData::IsWhole() const {
    // A negative number would become huge as a size, so it counts as 0. A puzzle without pieces is
    // never whole, as no last piece can lie below 0.
    const auto count = static_cast<std::size_t>(std::max(numOfPieces, 0));
    return lastPieceUnlocked >= 0 && lastPieceUnlocked < numOfPieces && pieceHolderEMF.size() == count &&
           piecesUnlocked.size() == count && piecesInPuzzleArea.size() == count && piecesPositions.size() == count;
}

// The pointer leads into the list and holds only until jigsaws are added or removed.
JigsawData* BonusGameData::Find(std::string_view name) {
    const auto found = std::ranges::find(jigsaws, name, &JigsawData::name);
    return found != jigsaws.end() ? &*found : nullptr;
}

namespace BonusGameDataHandler {

namespace {

DataFolder& Data() {
    return Services::Current().Data;
}

constexpr std::string_view FilePrefix = "BonusJigsawGame";

std::string FileOf(const std::string& child) {
    return std::string(FilePrefix) + EncodePathPart(child) + ".json";
}

bool IsPicture(ByteView file) {
    // The first bytes of a PNG or a JPEG file.
    return ToText(file).starts_with("\x89PNG") || ToText(file).starts_with("\xff\xd8");
}

// The file of a picture; nothing for a name that is none.
std::string PictureFile(const std::string& name) {
    // Just one leading slash goes: "/cat.png" becomes "cat.png", while "a/b.png" and "//cat.png"
    // give nothing.
    const std::string file = name.starts_with('/') ? name.substr(1) : name;
    return file.empty() || file.contains('/') || file.contains('\\') || file.contains("..") ? "" : file;
}

}  // namespace

BonusGameData LoadData(const std::string& profileID, const std::string& displayName) {
    const std::string file = FileOf(profileID.empty() ? displayName : profileID);
    try {
        // Moves only while there is no file by the ID, so that one is never overwritten by the
        // older name's.
        if (!profileID.empty() && !Data().Exists(file) && Data().Exists(FileOf(displayName))) {
            Data().Move(FileOf(displayName), file);
        }
        std::optional<BonusGameData> stored;
        if (Data().Exists(file)) stored = FromJson<BonusGameData>(Data().ReadText(file));
        if (stored) {
            std::erase_if(stored->jigsaws, [](const JigsawData& jigsaw) { return !jigsaw.IsWhole(); });
            return *stored;
        }
    } catch (const FileError& error) {
        Log(LogLevel::Warning, error.what());
    }
    // Reached without a file, or when it can't be read or parsed. The eggs count as last seen a
    // day ago.
    return {.eggzDateDisplayed = Now() - std::chrono::days(1)};
}

void SaveData(const BonusGameData& data, const std::string& profileID, const std::string& displayName) {
    try {
        Data().Write(FileOf(profileID.empty() ? displayName : profileID), ToJson(data));
    } catch (const FileError& error) {
        Log(LogLevel::Warning, error.what());
    }
}

bool SavePicture(const std::string& name, ByteView picture) {
    const std::string file = PictureFile(name);
    try {
        if (file.empty() || !IsPicture(picture)) return false;
        // The children's JSON files lie in the same folder; a picture whose name hits one of them
        // must not replace it.
        if (Data().Exists(file) && !IsPicture(Data().Read(file))) return false;
        Data().Write(file, picture);
        return true;
    } catch (const FileError& error) {
        Log(LogLevel::Warning, error.what());
        return false;
    }
}

Bytes LoadPicture(const std::string& name) {
    const std::string file = PictureFile(name);
    try {
        if (file.empty() || !Data().Exists(file)) return {};
        Bytes picture = Data().Read(file);
        return IsPicture(picture) ? picture : Bytes();
    } catch (const FileError&) {
        return {};
    }
}

void DeletePicture(const std::string& name) {
    if (!LoadPicture(name).empty()) Data().Delete(PictureFile(name));
}

void ReleasePicture(const std::string& name) {
    for (const std::string& file : Data().List("")) {
        if (!file.starts_with(FilePrefix)) continue;
        auto stored = FromJson<BonusGameData>(Data().ReadText(file)).value_or(BonusGameData());
        const JigsawData* jigsaw = stored.Find(name);
        // Only an unfinished jigsaw holds its picture; a finished one lets it go.
        if (jigsaw != nullptr && !jigsaw->isCompleted) return;
    }
    DeletePicture(name);
}

void DeleteData(const BrusherProfile& child) {
    // The order matters: the names are needed after the file is gone, and the file must be gone
    // before the release, or the child's own unfinished jigsaw would keep its picture.
    const BonusGameData data = LoadData(child.profileID, child.displayName);
    Data().Delete(FileOf(child.GetKey()));
    for (const JigsawData& jigsaw : data.jigsaws) ReleasePicture(jigsaw.name);
}

void ForgetNames(const std::vector<BrusherProfile>& children) {
    for (const BrusherProfile& child : children) {
        if (!child.Alive) continue;
        LoadData(child.profileID, child.displayName);  // gives the file of a known child the right name
        // What is still there by name belongs to a child without an ID, or was left because the
        // file by the ID existed already.
        if (Data().Exists(FileOf(child.displayName))) DeleteData({.displayName = child.displayName});
    }
}

}  // namespace BonusGameDataHandler

}  // namespace App
