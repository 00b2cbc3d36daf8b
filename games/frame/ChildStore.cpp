/*
 * Keeps the children of the open game in memory and carries them to and from one text in the
 * settings. The first creation reads that text and sorts by score; SAVE builds it anew, lets the
 * listeners of Saving add theirs, and then has the settings written to disk. A text that isn't
 * recognised is put aside under another key, and the list starts empty. Who plays is held by
 * reference and not by slot, so sorting may shift the slots.
 */
#include "games/frame/ChildStore.h"

#include <algorithm>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "engine/storage/Settings.h"
#include "games/frame/SortStably.h"

namespace App {

namespace {

constexpr std::string_view FirstType = "Molarix";
constexpr std::string_view FirstVersion = "1.0";
constexpr char LineEnd = '^';

Settings& Stored() {
    return Services::Current().Settings;
}

}  // namespace

ProfileSigns ChildStore::SaveFormat::Signs() const {
    return ListName.empty() ? ProfileSigns{.FieldEnd = '&', .EntryEnd = '%', .LineEnd = LineEnd, .Substitute = '-'}
                            : ProfileSigns{.Substitute = '-'};
}

void ChildStore::OnFirstCreated() {
    AppStartHook::Current().LoggingOut.Add(this, &ChildStore::LogOut);
    AppSystem::Instance()->Leaving.Add(this, [this] { SAVE(); });
    if (CanSave()) Load();
    Sort();
}

bool ChildStore::Load() {
    const std::string text = Stored().Get(format.Key, "");
    std::vector<std::string> lines;
    bool isOurs = false;
    if (format.ListName.empty()) {
        for (const std::string_view line : Split(text, LineEnd)) lines.emplace_back(line);
        // Write joins six lines even for fewer children, so a text with fewer than six was cut
        // short or is no save.
        isOurs = lines.size() >= MaxProfile;
    } else {
        for (StoredRecord& record : ReadRecords(text)) {
            isOurs = isOurs || (record.Type == FirstType && record.Name == format.ListName);
            if (record.Type == ProfileType && lines.size() < MaxProfile) {
                lines.push_back(std::move(record.Value));
            } else {
                // The header lands here too, and so does a child record beyond the sixth: Write
                // puts both back.
                otherRecords.push_back(std::move(record));
            }
        }
    }
    if (!isOurs) {
        KeepAside(text);
        // Records read from the refused text are dropped and a new header takes their place:
        // without it the next Load would refuse what Write stores.
        otherRecords = {{std::string(FirstType), format.ListName, std::string(FirstVersion)}};
        return false;
    }
    for (const std::string& line : lines) {
        std::unique_ptr<GameChild> child = Make();
        FromLine(line, *child);
        if (child->Alive) Add(std::move(child));
    }
    return true;
}

// A damaged save may still hold what a child has reached: somebody can read it one day.
void ChildStore::KeepAside(std::string_view text) const {
    if (!text.empty()) Stored().Set(format.Key + "Unreadable", text);
}

bool ChildStore::SAVE() {
    // True means that nothing failed, not that something was written: after a log out the save
    // stays as it was.
    if (!CanSave() || isLoggedOut) return true;
    Write();
    // Between Write and Save, so that what the listeners put into the settings reaches the disk
    // together with the children.
    Saving.Raise();
    return Stored().Save();
}

void ChildStore::Write() {
    std::string text;
    if (format.ListName.empty()) {
        for (int slot = 0; slot < MaxProfile; ++slot) {
            if (slot > 0) text += LineEnd;
            text += ToLine(slot < Count() ? Get(slot) : *Make());
        }
    } else {
        std::vector<StoredRecord> children;
        for (const auto& child : profiles) {
            children.push_back(
                {std::string(ProfileType), WithoutSeparators(child->Name, format.Signs()), ToLine(*child)});
        }
        text = WriteRecords(otherRecords, children);
    }
    Stored().Set(format.Key, text);
}

std::string ChildStore::KeyOf(std::string_view name) const {
    // "Star_GameData" gives "Star_" and then the name. Without a "_", find returns npos, npos + 1
    // is 0, and the name stands alone.
    return format.Key.substr(0, format.Key.find('_') + 1).append(name);
}

GameChild* ChildStore::FindByName(std::string_view displayName) const {
    const auto found =
        std::ranges::find(profiles, displayName, [](const auto& child) { return child->GetDisplayName(); });
    return found == profiles.end() ? nullptr : found->get();
}

int ChildStore::SlotOf(const GameChild* child) const {
    const auto found = std::ranges::find(profiles, child, [](const auto& other) { return other.get(); });
    return found == profiles.end() ? -1 : static_cast<int>(found - profiles.begin());
}

void ChildStore::SetActiveProfile(int player, int slot) {
    // Players count from 1. A slot out of range, such as -1, leaves the player without a child,
    // and the account isn't told of that.
    active[player - 1] = slot >= 0 && slot < Count() ? &Get(slot) : nullptr;
    if (player != 1 || !active[0]) return;
    UserAccount::Instance()->SetActiveProfile(active[0]->GetDisplayName(), active[0]->parseID);
}

std::unique_ptr<GameChild> ChildStore::MakeChild() const {
    return Make();
}

GameChild* ChildStore::Add(std::unique_ptr<GameChild> child) {
    if (Count() == MaxProfile) return nullptr;
    child->Alive = true;
    Tidy(*child);
    GameChild* added = profiles.emplace_back(std::move(child)).get();
    Changed.Raise();
    return added;
}

void ChildStore::Remove(int slot) {
    // Read before erase, after which this slot holds the next child or none. ChildSync looks the
    // id up before it adds children from an answer.
    removed.push_back(Get(slot).parseID);
    profiles.erase(profiles.begin() + slot);
    Changed.Raise();
}

void ChildStore::Sort() {
    SortStably(profiles, [this](const auto& a, const auto& b) { return ScoreOf(*a) > ScoreOf(*b); });
}

void ChildStore::Replace(std::vector<std::unique_ptr<GameChild>> others) {
    // Children still in the old list are destroyed here, so whoever wants to keep one moves it out
    // first. Changed isn't raised.
    profiles = std::move(others);
    Sort();
}

int ChildStore::GetTotalGamesForAllProfiles() const {
    int games = 0;
    for (const auto& child : profiles) games += child->Games;
    return games;
}

void ChildStore::RegisterBrushes() {
    bool isNew = false;
    for (const int player : {1, 2}) {
        GameChild* child = GetActiveProfile(player);
        // The right side of |= runs even when isNew is already true, so the second player's brush
        // is noted too.
        if (child != nullptr) isNew |= child->RegisterMolarix(Sdk().GetSerial(player));
    }
    if (isNew) UserAccount::Instance()->SendBrushes(GetBrushes());
}

std::vector<std::string> ChildStore::GetBrushes() const {
    std::vector<std::string> serials;
    for (const auto& child : profiles) {
        for (const std::string& serial : child->DeviceIDs) {
            if (std::ranges::find(serials, serial) == serials.end()) serials.push_back(serial);
        }
    }
    return serials;
}

void ChildStore::OnPause(bool isPaused) {
    if (isPaused) SAVE();
}

}  // namespace App
