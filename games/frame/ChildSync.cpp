#include "games/frame/ChildSync.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/TargetDuration.h"
#include "app/account/UserAccount.h"
#include "app/shell/Services.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::size_t LongestNameFromOutside = 40;  // bytes; those typed here are far shorter

std::string KeyOfMarks(std::string_view saveKey) {
    return std::string(saveKey).append("Sync");
}

ChildStore& Store() {
    return *ChildStore::Instance();
}

std::string TextOf(JsonValue value) {
    return std::string(value.AsText().value_or(""));
}

}  // namespace

// A child as the backend tells it. One that has never played this game has an id, names and an age.
struct ChildSync::OnlineChild {
    std::string Id;
    std::string Name;
    int Age = 0;
    JsonValue Record;
    bool IsBare = true;

    bool Is(const GameChild& child) const {
        return child.parseID.empty() ? Name == child.GetDisplayName() : Id == child.parseID;
    }
};

struct ChildSync::Answer {
    explicit Answer(JsonDocument received) : document(std::move(received)) {
        for (const JsonValue set : document.Root().Items()) {
            const JsonValue record = set.Member("scores_data");
            OnlineChild child{
                TextOf(record.Member("_id")), TextOf(set.Member("display_name")),
                static_cast<int>(std::clamp<std::int64_t>(set.Member("age").AsInteger().value_or(0), 0, 99)), record,
                record.Member("brushArray").IsNull() && record.Member("brushMonth").IsNull()};
            if (!child.Name.empty() && record.IsObject()) Children.push_back(std::move(child));
        }
        const std::vector<JsonValue> sets = document.Root().Items();
        const std::int64_t playTime = sets.empty() ? 0 : sets[0].Member("target_duration").AsInteger().value_or(0);
        if (playTime > 0 && playTime < 3600) TakeTargetDuration(static_cast<int>(playTime));
    }

    const OnlineChild* Find(const GameChild& child) const {
        const auto found =
            std::ranges::find_if(Children, [&child](const OnlineChild& online) { return online.Is(child); });
        return found == Children.end() ? nullptr : &*found;
    }

    JsonDocument document;
    std::vector<OnlineChild> Children;
};

void ChildSync::OnFirstCreated() {
    const std::string text = Services::Current().Settings.Get(KeyOfMarks(Store().GetFormat().Key), "");
    marks = FromJson<std::vector<Mark>>(text).value_or(std::vector<Mark>());
    Store().Saving.Add(this, &ChildSync::NoteChanges);
}

void ChildSync::SendScore() {
    for (const int player : {1, 2}) {
        if (GameChild* child = Store().GetActiveProfile(player)) toSend.emplace_back(child);
    }
    Begin();
}

void ChildSync::SyncAllProfiles() {
    isSyncing = true;
    Begin();
}

void ChildSync::Begin() {
    if (requests.IsEmpty()) requests.Start(Work());
}

Task<> ChildSync::Work() {
    while (isSyncing || !toSend.empty()) {
        const bool isFull = isSyncing;
        std::vector<Ref<GameChild>> children = std::exchange(toSend, {});
        if (isFull) {
            children.clear();
            for (int slot = 0; slot < Store().Count(); ++slot) children.emplace_back(Store().Get(slot));
        }
        const bool isDone = co_await Exchange(std::move(children), isFull);
        if (!isFull) continue;
        isSyncing = false;
        Synced.Raise(isDone);
    }
}

Task<bool> ChildSync::Exchange(std::vector<Ref<GameChild>> children, bool isFull) {
    if (!UserAccount::Instance()->IsUserLoggedIn()) co_return false;
    std::optional<Answer> answer = co_await Ask();
    if (!answer) co_return false;
    std::vector<std::string> sets;
    std::vector<Ref<GameChild>> sent;
    for (const Ref<GameChild>& child : children) {
        std::string set = child ? Pack(*child, *answer) : "";
        if (set.empty()) continue;
        sets.push_back(std::move(set));
        sent.push_back(child);
    }
    if (!sets.empty()) {
        Store().SAVE();
        answer = co_await Send(fmt::format("[{}]", fmt::join(sets, ",")));
        if (!answer) co_return false;
        for (const Ref<GameChild>& child : sent) {
            if (!child) continue;
            Mark& mark = MarkOf(*child);
            mark.Last = std::exchange(mark.Before, {});
            mark.Sent.clear();
        }
    }
    TakeChildren(*answer, sent, isFull);
    if (isFull && !answer->Children.empty() && !Store().IsHeld()) {
        std::vector<ProfileInfo> known;
        bool isKnown = !IsMissing(*answer);
        if (!isKnown) {
            account.Reset();
            MolarixAPIHandler::Instance()->RetrieveProfiles(Receiver(this, &ChildSync::TakeAccount));
            const auto reply = co_await account.Take(2 * timeoutLimit);
            isKnown = reply && reply->Value();
            if (isKnown) known = *reply->Value();
        }
        if (isKnown && !Store().IsHeld()) TakeList(*answer, known);
    }
    Store().SAVE();
    Store().Changed.Raise();
    co_return true;
}

Task<std::optional<ChildSync::Answer>> ChildSync::Ask() {
    scores.Reset();
    MolarixAPIHandler::Instance()->RetrieveScores(Store().GameId(), Receiver(this, &ChildSync::TakeScores));
    co_return co_await Receive();
}

Task<std::optional<ChildSync::Answer>> ChildSync::Send(std::string sets) {
    scores.Reset();
    MolarixAPIHandler::Instance()->PostScores(Store().GameId(), std::move(sets),
                                              Receiver(this, &ChildSync::TakeScores));
    co_return co_await Receive();
}

Task<std::optional<ChildSync::Answer>> ChildSync::Receive() {
    const std::optional<Reply<std::string>> reply = co_await scores.Take(2 * timeoutLimit);
    if (!reply || !reply->Value()) co_return std::nullopt;
    std::optional<JsonDocument> document = JsonDocument::Parse(*reply->Value());
    if (!document || !document->Root().IsList()) co_return std::nullopt;
    co_return Answer(*std::move(document));
}

std::string ChildSync::Pack(const GameChild& child, const Answer& answer) {
    const ChildStore& store = Store();
    Mark& mark = MarkOf(child);
    const OnlineChild* online = answer.Find(child);
    if (online == nullptr && !child.parseID.empty()) return "";  // somebody may have deleted it
    std::optional<std::string> theirs;
    if (online && !online->IsBare) {
        theirs = store.Complete(mark.Last.empty() ? store.BuildRecord(child, "") : mark.Last, online->Record);
        if (!theirs) return "";  // nobody knows what it would destroy
    }
    // Where nothing is kept yet, all that was reached here is news, and will be when another phone is first.
    // So is a look that was chosen since the child came here.
    if (online && online->IsBare && (child.Games > 0 || mark.Last.empty())) {
        mark.Last = store.BuildRecord(child.Games > 0 ? *store.MakeChild() : child, "");
    }
    // What was sent last may have arrived, though nobody has heard of it.
    if (theirs && !mark.Sent.empty() && store.MergeRecords(mark.Sent, "", *theirs) == *theirs) mark.Last = mark.Before;
    mark.Before.clear();
    mark.Sent.clear();
    if (!HasNews(child)) return "";
    mark.Before = store.BuildRecord(child, mark.Last);
    mark.Sent = theirs ? store.MergeRecords(mark.Before, mark.Last, *theirs) : mark.Before;
    return fmt::format(R"({{"display_name":{},"age":{},"target_duration":0,"dateofbirth":"","scores_data":{}}})",
                       ToJson(online ? online->Name : child.GetDisplayName()), child.Age, mark.Sent);
}

void ChildSync::TakeChildren(const Answer& answer, const std::vector<Ref<GameChild>>& sent, bool isFull) {
    ChildStore& store = Store();
    if (store.IsHeld()) return;
    for (int slot = 0; slot < store.Count(); ++slot) {
        GameChild& child = store.Get(slot);
        const bool isMeant = isFull || std::ranges::find(sent, &child) != sent.end();
        const OnlineChild* online = isMeant ? answer.Find(child) : nullptr;
        if (online && !HasNews(child)) Fill(child, *online);
    }
}

void ChildSync::Fill(GameChild& child, const OnlineChild& online) {
    const ChildStore& store = Store();
    Mark& mark = MarkOf(child);
    std::optional<std::string> record;
    if (!online.IsBare) {
        record = store.Complete(store.BuildRecord(child, mark.Last), online.Record);
        if (!record) return;
        store.TakeRecord(*record, child);
    }
    child.parseID = mark.Id = online.Id;
    child.m_displayName = WithoutSeparators(online.Name.substr(0, LongestNameFromOutside), store.GetFormat().Signs());
    if (child.Name.empty()) child.Name = child.m_displayName;
    if (online.Age > 0) child.Age = online.Age;
    mark.Last = store.BuildRecord(child, record.value_or(""));
}

bool ChildSync::IsMissing(const Answer& answer) const {
    return std::ranges::any_of(Store().profiles, [&answer](const auto& child) {
        return !child->parseID.empty() && answer.Find(*child) == nullptr;
    });
}

// Nobody who is on this phone makes room for somebody new, and who plays right now stays until the
// next time.
void ChildSync::TakeList(const Answer& answer, const std::vector<ProfileInfo>& known) {
    ChildStore& store = Store();
    const auto isGone = [&](const GameChild& child) {
        const bool isPlaying = &child == store.GetActiveProfile(1) || &child == store.GetActiveProfile(2);
        return !isPlaying && !child.parseID.empty() && answer.Find(child) == nullptr &&
               std::ranges::find(known, child.GetDisplayName(), &ProfileInfo::name) == known.end();
    };
    std::vector<std::unique_ptr<GameChild>> children;
    for (auto& child : store.profiles) {
        if (!isGone(*child)) children.push_back(std::move(child));
    }
    for (const OnlineChild& online : answer.Children) {
        const auto isIt = [&online](const auto& child) { return online.Is(*child); };
        const bool isGoneHere = std::ranges::find(store.removed, online.Id) != store.removed.end();
        if (isGoneHere || children.size() == ChildStore::MaxProfile || std::ranges::any_of(children, isIt)) continue;
        children.push_back(store.MakeChild());
        children.back()->Alive = true;
        Fill(*children.back(), online);
    }
    store.Replace(std::move(children));
}

ChildSync::Mark& ChildSync::MarkOf(const GameChild& child) {
    const auto found = std::ranges::find_if(marks, [&child](const Mark& mark) {
        return mark.Id == child.parseID && (!mark.Id.empty() || mark.Name == child.GetDisplayName());
    });
    if (found != marks.end()) return *found;
    return marks.emplace_back(Mark{.Id = child.parseID, .Name = child.GetDisplayName()});
}

bool ChildSync::HasNews(const GameChild& child) {
    const ChildStore& store = Store();
    const std::string& last = MarkOf(child).Last;
    if (last.empty()) return child.parseID.empty() || child.Games > 0;
    return store.MergeRecords(store.BuildRecord(child, last), last, last) != last;
}

void ChildSync::NoteChanges() {
    std::vector<Mark> present;
    for (const auto& child : Store().profiles) {
        Mark mark = MarkOf(*child);
        mark.Name = child->GetDisplayName();
        mark.IsUnsent = HasNews(*child);
        present.push_back(std::move(mark));
    }
    marks = std::move(present);
    Services::Current().Settings.Set(KeyOfMarks(Store().GetFormat().Key), ToJson(marks));
}

std::vector<std::string> ChildSync::GetUnsent(std::string_view saveKey) {
    const std::string text = Services::Current().Settings.Get(KeyOfMarks(saveKey), "");
    std::vector<std::string> names;
    for (const Mark& mark : FromJson<std::vector<Mark>>(text).value_or(std::vector<Mark>())) {
        if (mark.IsUnsent) names.push_back(mark.Name);
    }
    return names;
}

}  // namespace App
