#pragma once

#include <concepts>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "app/account/ChangesSince.h"
#include "app/account/MXAPI_GameDataModel.h"
#include "engine/net/Json.h"
#include "games/frame/ChildStore.h"
#include "games/frame/RecordBase.h"

namespace App {

// The store of a game: its kind of child, and what the backend calls the same things.
//
//     class Sky_GameData final : public GameChildren<Sky_BrusherProfile, MXAPI_GameDataModel::GlimmoraSky> {
//     public:
//         Sky_GameData() : GameChildren({.Key = "Sky_GameData", .ListName = "GlimmoraSky"}) {}
//
//     private:
//         int GetScore(const Sky_BrusherProfile& child) const override { return child.Distance; }
//         static void ForEachPair(auto& child, auto& record, const auto& copy) {
//             copy(child.Distance, record.Distance);
//             copy.Day(child.lastBrushDay, record.lastBrushDay);
//         }
//         void buildGameData(const Sky_BrusherProfile& child, Record& record) const override {
//             ForEachPair(child, record, ToRecord());
//         }
//         void ConvertOnlineData(const Record& record, Sky_BrusherProfile& child) const override {
//             ForEachPair(child, record, FromRecord());
//         }
//         void Merge(const ChangesSince<Record>& changes) const override { changes.Add(&Record::Distance); }
//         void CountReached(const Record& record, Milestones& reached) const override {
//             reached.Totals = {static_cast<double>(record.Distance)};
//         }
//         void Limit(Sky_BrusherProfile& child) const override { child.brushArray.resize(100); }
//     };
//
//     Sky_BrusherProfile* child = Sky_GameData::GetActiveProfile();
//
// Names, ids, age, brushes and the number of games are in the conversions already; a record begins
// as the backend's last answer, so that what a game has no field for goes back unchanged.
template <std::derived_from<GameChild> Child, std::derived_from<MXAPI_GameDataModel::GameDataStruct> OnlineRecord>
class GameChildren : public ChildStore {
public:
    using Record = OnlineRecord;

    explicit GameChildren(SaveFormat format = {}) : ChildStore(std::move(format)) {}

    static Child* GetActiveProfile(int player = 1) {
        return static_cast<Child*>(Instance()->ChildStore::GetActiveProfile(player));
    }
    Child& Get(int slot) const { return static_cast<Child&>(ChildStore::Get(slot)); }

protected:
    // What the lists of children are sorted by.
    virtual int GetScore(const Child&) const { return 0; }
    virtual void buildGameData(const Child&, Record&) const {}
    virtual void ConvertOnlineData(const Record&, Child&) const {}
    // Called before a merge: what counts for a week is over for a record when another one tells of a later week.
    virtual void ForgetWeek(Record&, const Record& /*other*/) const {}
    // How progress on this phone and on others comes together. What isn't named is the backend's.
    virtual void Merge(const ChangesSince<Record>&) const {}
    // What never becomes less, besides the rounds: by it the backend's record tells what has arrived.
    virtual void CountReached(const Record&, Milestones&) const {}
    // Called after each load and answer: lists get their length, numbers the bounds of their tables.
    virtual void Limit(Child&) const {}
    // Gives a child that is new what others have chosen.
    virtual void Begin(Child&) const {}
    // Gives a child that comes from the account the look that is closest to its picture in the app.
    virtual void Resemble(Child&, int /*avatar*/) const {}

private:
    static const Child& Own(const GameChild& child) { return static_cast<const Child&>(child); }
    static Child& Own(GameChild& child) { return static_cast<Child&>(child); }
    static constexpr bool HasFields = requires(Child& child) { Child::ForEachField(child, 0); };

    std::unique_ptr<GameChild> Make() const final {
        auto child = std::make_unique<Child>();
        Begin(*child);
        return child;
    }
    void Renew(GameChild& child) const final { Own(child) = std::move(Own(*Make())); }
    int ScoreOf(const GameChild& child) const final { return GetScore(Own(child)); }
    void Tidy(GameChild& child) const final { Limit(Own(child)); }
    void Dress(GameChild& child, int avatar) const final { Resemble(Own(child), avatar); }

    std::string ToLine(const GameChild& child) const final {
        const ProfileWriter writer(GetFormat().Signs());
        if constexpr (HasFields) Child::ForEachField(Own(child), writer);
        return writer.Line();
    }
    void FromLine(std::string_view line, GameChild& child) const final {
        if constexpr (HasFields) Child::ForEachField(Own(child), ProfileReader(line, GetFormat().Signs()));
    }

    std::string_view GameId() const final { return Record::GameId; }
    Record Build(const GameChild& child, std::string_view last) const {
        Record record = FromJson<Record>(last).value_or(Record());
        FillRecord(child, record);
        buildGameData(Own(child), record);
        return record;
    }
    std::string BuildRecord(const GameChild& child, std::string_view last) const final {
        return ToJson(Build(child, last));
    }
    std::optional<std::string> Complete(std::string_view record, JsonValue answer) const final {
        Record complete = FromJson<Record>(record).value_or(Record());
        if (!Engine::Detail::ReadJson(answer, complete)) return std::nullopt;
        ForEachJsonMember(&complete, [&complete](std::string_view, auto member) {
            if constexpr (std::same_as<decltype(complete.*member), std::string&>) EndToday(complete.*member);
        });
        return ToJson(complete);
    }
    std::string MergeRecords(std::string_view mine, std::string_view last, std::string_view theirs) const final {
        std::optional<Record> before = FromJson<Record>(last);
        Record here = FromJson<Record>(mine).value_or(Record());
        Record online = FromJson<Record>(theirs).value_or(Record());
        for (const Record* other : {&here, &online}) {
            if (before) ForgetWeek(*before, *other);
            ForgetWeek(here, *other);
            ForgetWeek(online, *other);
        }
        const ChangesSince<Record> changes(before ? &*before : nullptr, here, online);
        changes.Add(&Record::GamesPlayed);
        changes.Unite(&Record::MolarixID);
        Merge(changes);
        return ToJson(online);
    }
    Milestones GetMilestones(std::string_view text) const final {
        Record record = FromJson<Record>(text).value_or(Record());
        EndToday(record.firstBrushToday);  // as in what the backend shows
        Milestones reached{.Rounds = record.GamesPlayed, .FirstToday = FromServerDate(record.firstBrushToday)};
        CountReached(record, reached);
        return reached;
    }
    void TakeRecord(std::string_view text, GameChild& child) const final {
        const Record record = FromJson<Record>(text).value_or(Record());
        TakeBase(record, child);
        ConvertOnlineData(record, Own(child));
        Tidy(child);
    }
};

}  // namespace App
