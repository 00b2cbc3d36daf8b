#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/account/Delivery.h"
#include "app/profiles/ProfileText.h"
#include "engine/core/Event.h"
#include "engine/net/JsonValue.h"
#include "engine/scene/SingleInstance.h"
#include "games/frame/GameChild.h"

namespace App {

// The children of the game that is open: up to six, who plays, and the save on this phone.
//
// A game doesn't derive from it, but from GameChildren, which knows its kind of child. Whoever
// doesn't care which game it is asks here:
//
//     GameChild* child = ChildStore::Instance()->GetActiveProfile();
//     ++child->Games;
//     ChildStore::Instance()->SAVE();
class ChildStore : public SingleInstance<ChildStore> {
public:
    static constexpr int MaxProfile = 6;

    // Where and how a game's children are kept.
    struct SaveFormat {
        // Of the settings. Without one, nothing is written.
        std::string Key = {};
        // A list of records that begins with this name; without one, six lines joined by "^".
        std::string ListName = {};

        ProfileSigns Signs() const;
    };

    int Count() const { return static_cast<int>(profiles.size()); }
    GameChild& Get(int slot) const { return *profiles[static_cast<std::size_t>(slot)]; }
    // The one whom everybody knows by that name.
    GameChild* FindByName(std::string_view displayName) const;
    int SlotOf(const GameChild* child) const;  // -1 for none of them

    // Nobody while none is chosen. The first player's tokens go to the child of that name in the app.
    GameChild* GetActiveProfile(int player = 1) const { return active[player - 1].Get(); }
    int GetActiveSlot(int player = 1) const { return SlotOf(GetActiveProfile(player)); }
    void SetActiveProfile(int player, int slot);  // -1 is nobody

    std::unique_ptr<GameChild> MakeChild() const;
    // A child without a place is not taken.
    GameChild* Add(std::unique_ptr<GameChild> child);
    void Remove(int slot);
    // The highest first, others as they are.
    void Sort();
    // Puts others in place of all. Who plays goes on playing, if it is among them.
    void Replace(std::vector<std::unique_ptr<GameChild>> others);
    Event<> Changed;  // who there is, or what the backend knows better
    int GetTotalGamesForAllProfiles() const;
    // Notes the brushes with which the players play. The parents' dashboard hears of new ones.
    void RegisterBrushes();
    // Those of all children, each once; also those of other makes.
    std::vector<std::string> GetBrushes() const;

    // Writes everything to the disk. False when that has failed; the old save is still there then.
    bool SAVE();
    Event<> Saving;  // for what has to be written at the same moment
    // Whether the game has named its fields. Without them there are no new children.
    bool CanSave() const { return !format.Key.empty(); }
    const SaveFormat& GetFormat() const { return format; }
    // Settings of the game are called after its save: "Dance_GameData" has "Dance_AllowTutorial".
    std::string KeyOf(std::string_view name) const;

    // For as long as one exists, answers of the backend leave the children alone: somebody plays or
    // changes them.
    class Hold {
    public:
        Hold() : store(ChildStore::Instance()) { ++store->holds; }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
        ~Hold() {
            if (store) --store->holds;
        }

    private:
        Ref<ChildStore> store;
    };
    bool IsHeld() const { return holds > 0; }

    void OnPause(bool isPaused) override;
    void OnQuit() override { SAVE(); }

protected:
    explicit ChildStore(SaveFormat format) : format(std::move(format)) {}
    void OnFirstCreated() override;

    // Reads the save. False for one that cannot be read, which is then kept aside.
    virtual bool Load();
    // Puts the save into the settings, or into a file that is replaced whole.
    virtual void Write();
    // What a game's list of records holds besides its children.
    std::vector<StoredRecord> otherRecords;

private:
    friend class ChildSync;

    // What GameChildren knows.
    virtual std::unique_ptr<GameChild> Make() const = 0;
    virtual void Renew(GameChild& child) const = 0;  // as one that was made just now
    virtual std::string ToLine(const GameChild& child) const = 0;
    virtual void FromLine(std::string_view line, GameChild& child) const = 0;
    virtual int ScoreOf(const GameChild& child) const = 0;
    virtual void Tidy(GameChild& child) const = 0;
    virtual void Dress(GameChild& child, int avatar) const = 0;

    // The same for the backend, whose records are JSON texts here.
    virtual std::string_view GameId() const = 0;
    virtual std::string BuildRecord(const GameChild& child, std::string_view last) const = 0;
    // What the answer lacks is as the child has it; nothing for nonsense.
    virtual std::optional<std::string> Complete(std::string_view record, JsonValue answer) const = 0;
    virtual std::string MergeRecords(std::string_view mine, std::string_view last, std::string_view theirs) const = 0;
    virtual void TakeRecord(std::string_view record, GameChild& child) const = 0;
    virtual Milestones GetMilestones(std::string_view record) const = 0;

    void LogOut() { isLoggedOut = true; }
    void KeepAside(std::string_view text) const;

    const SaveFormat format;
    std::vector<std::unique_ptr<GameChild>> profiles;
    std::vector<std::string> removed;  // the ids: an answer that is late may still have them
    Ref<GameChild> active[2];
    int holds = 0;
    bool isLoggedOut = false;
};

}  // namespace App
