/*
 * Keeps the children on this phone and those of the backend in step. SendScore and SyncAllProfiles
 * note what is wanted, and a single Work loop runs Exchange: fetch the scores, pack the children
 * with news, save, post, and take the answer over. A Mark per child holds the record last agreed
 * on and the post whose fate is open. Marks are stored along with the children, so an open post is
 * still known after a restart.
 */
#include "games/frame/ChildSync.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/TargetDuration.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/storage/Settings.h"
#include "games/frame/ChildFace.h"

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

    // With an id, the name no longer counts: a child renamed in the account is still found, and a
    // namesake with another id is not.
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
        // Taken from the first set alone, as a side effect of reading an answer. 1 to 3599 count;
        // the 0 that Pack sends changes nothing.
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

// Settles a post. If it arrived, Last becomes Before, the child's own record at packing, and not
// Sent, which may also hold what others reached and this child hasn't taken. If it didn't, Last
// stays, and the same news is found again.
void ChildSync::Mark::End(bool hasArrived) {
    if (hasArrived) {
        Arrivals.push_back({.Time = Now(), .Shown = Shown, .Last = Last});
        Written = Sent;
        Last = Before;
    }
    for (std::string* record : {&Before, &Sent, &Shown}) record->clear();
}

void ChildSync::Mark::EndWriting() {
    Arrivals.clear();
    Written.clear();
}

// Goes by the key and not by the store, so it also answers for a game that isn't open. Absent or
// unreadable text gives no marks.
std::vector<ChildSync::Mark> ChildSync::ReadMarks(std::string_view saveKey) {
    const std::string text = Services::Current().Settings.Get(KeyOfMarks(saveKey), "");
    return FromJson<std::vector<Mark>>(text).value_or(std::vector<Mark>());
}

void ChildSync::OnFirstCreated() {
    marks = ReadMarks(Store().GetFormat().Key);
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
    bool isOpen = false;
    while (isSyncing || !toSend.empty() || isOpen) {
        // Noted before waiting. A full sync asked for during a partial exchange leaves isSyncing
        // set and gets a round of its own.
        const bool isFull = isSyncing;
        const bool isDone = co_await Exchange(TakeNext(), isFull);
        const std::string& saveKey = Store().GetFormat().Key;
        const bool isInDoubt = !isDone && IsInDoubt(saveKey);
        const bool isUnseen = IsUnseen(saveKey);
        isInDoubt ? patience.Begin() : patience.End();
        if (isUnseen && !isInDoubt) patience.Begin(Arrival::WritingTime);
        isOpen = isInDoubt || isUnseen;
        if (isFull) {
            isSyncing = false;
            // Raised after a failed exchange too, so it tells that the attempt is over and not
            // that it worked.
            Synced.Raise();
        }
        // With nothing asked for, the loop still comes back once patience is over, and TakeNext
        // then picks the children whose posts are open.
        if (isOpen) co_await Until([this] { return isSyncing || !toSend.empty() || patience.IsOver(); });
    }
}

std::vector<Ref<GameChild>> ChildSync::TakeNext() {
    std::vector<Ref<GameChild>> next;
    for (const auto& child : Store().profiles) {
        const bool isMeant = isSyncing || std::ranges::find(toSend, child.get()) != toSend.end();
        const Mark& mark = MarkOf(*child);
        if (isMeant || !mark.Sent.empty() || !mark.Written.empty()) next.emplace_back(*child);
    }
    toSend.clear();
    return next;
}

// Asks first, so that Pack can merge with what the backend has now, and posts if some child has
// news. The children then take the later answer. False means that nobody is logged in or a request
// failed.
Task<bool> ChildSync::Exchange(std::vector<Ref<GameChild>> children, bool isFull) {
    if (!UserAccount::Instance()->IsUserLoggedIn()) co_return false;
    Reply<Answer> answer = co_await Ask();
    if (!answer.Value()) co_return false;
    std::vector<std::string> sets;
    std::vector<Ref<GameChild>> sent;
    for (const Ref<GameChild>& child : children) {
        std::string set = child ? Pack(*child, *answer.Value()) : "";
        if (set.empty()) continue;
        sets.push_back(std::move(set));
        sent.push_back(child);
    }
    if (!sets.empty()) {
        // Saving puts Sent on the disk before the request leaves. Should the app end before the
        // answer, the next start still knows that this post is in doubt.
        Store().SAVE();
        answer = co_await Ask(fmt::format("[{}]", fmt::join(sets, ",")));
        const bool hasArrived = answer.Value() != nullptr;
        for (const Ref<GameChild>& child : sent) {
            // A failure that may still have reached the backend leaves Sent in place; the next
            // Pack decides from what is shown then.
            if (child && (hasArrived || IsUndone(answer.Failure()))) MarkOf(*child).End(hasArrived);
            if (child && hasArrived && !IsAsSent(*child, *answer.Value())) MarkOf(*child).EndWriting();
        }
        if (!hasArrived) {
            Store().SAVE();
            co_return false;
        }
    }
    TakeChildren(*answer.Value(), sent, isFull);
    if (isFull && !Store().IsHeld()) {
        std::vector<ProfileInfo> known;
        bool isKnown = !IsMissing(*answer.Value());
        if (!isKnown) {
            account.Reset();
            MolarixAPIHandler::Instance()->RetrieveProfiles(Receiver(this, &ChildSync::TakeAccount));
            const auto reply = co_await account.Take(2 * timeoutLimit);
            // Without the account's names TakeList is skipped, as a child that the answer lacks
            // may still exist there.
            isKnown = reply && reply->Value();
            if (isKnown) known = *reply->Value();
        }
        // Asked again, since somebody may have begun to play during the wait.
        if (isKnown && !Store().IsHeld()) TakeList(*answer.Value(), known);
    }
    Store().SAVE();
    Store().Changed.Raise();
    co_return true;
}

Task<Reply<ChildSync::Answer>> ChildSync::Ask(std::string sets) {
    scores.Reset();
    MolarixAPIHandler& backend = *MolarixAPIHandler::Instance();
    const Receiver taker(this, &ChildSync::TakeScores);
    sets.empty() ? backend.RetrieveScores(Store().GameId(), taker)
                 : backend.PostScores(Store().GameId(), std::move(sets), taker);
    const std::optional<Reply<std::string>> reply = co_await scores.Take(2 * timeoutLimit);
    if (reply && !reply->Value()) co_return reply->Failure();
    std::optional<JsonDocument> document = reply ? JsonDocument::Parse(*reply->Value()) : std::nullopt;
    if (!document || !document->Root().IsList()) co_return Failure{};
    co_return Answer(*std::move(document));
}

// Makes the set to post, or "" when nothing should go out. The order matters: an open post is
// settled first, as End fills Written; then Last is corrected for records that were written over
// or set back; HasNews judges by that Last.
std::string ChildSync::Pack(const GameChild& child, const Answer& answer) {
    const ChildStore& store = Store();
    Mark& mark = MarkOf(child);
    const OnlineChild* online = answer.Find(child);
    if (online == nullptr && !child.parseID.empty()) {  // somebody may have deleted it
        mark.EndWriting();
        return "";
    }
    // Where nothing is kept yet, all that was reached here is news, and will be when another phone is first.
    // So is a look that was chosen since the child came here, and whatever a child has that was made on both phones.
    const bool isMadeOnBoth = online && child.parseID.empty() && mark.Last.empty();
    if (isMadeOnBoth || (online && online->IsBare && (child.Games > 0 || mark.Last.empty()))) {
        // A child with 12 games is measured against a new one, so all 12 count as news. One
        // without games is measured against itself.
        mark.Last = store.BuildRecord(child.Games > 0 ? *store.MakeChild() : child, "");
    }
    std::optional<std::string> theirs;
    std::string shown;  // as it came
    if (online && !online->IsBare) {
        shown = store.Complete("", online->Record).value_or("");
        theirs = store.Complete(mark.Last.empty() ? store.BuildRecord(child, "") : mark.Last, online->Record);
        if (!theirs) {  // nobody knows what it would destroy
            mark.EndWriting();
            return "";
        }
    }
    // What was sent last may have arrived, though nobody has heard of it.
    if (!mark.Sent.empty()) {
        // Arrived means that the backend shows something other than before the post, and that this
        // holds what was sent. If it showed 10 rounds, 12 were sent and it still shows 10, the
        // news is packed again.
        mark.End(shown != mark.Shown && HasArrived(store.GetMilestones(mark.Sent), store.GetMilestones(shown)));
    }
    FindWrittenOver(mark, shown);
    // Agreed on 12 rounds and now shown 9 that are part of them: Last goes back to the 9, and the
    // other 3 count as news again.
    if (theirs && IsOlder(*theirs, mark.Last)) mark.Last = AsTaken(*theirs);
    if (!HasNews(child)) return "";
    mark.Shown = shown;
    mark.Before = store.BuildRecord(child, mark.Last);
    mark.Sent = theirs ? store.MergeRecords(mark.Before, mark.Last, *theirs) : mark.Before;
    return fmt::format(R"({{"display_name":{},"age":{},"target_duration":0,"dateofbirth":"","scores_data":{}}})",
                       ToJson(online ? online->Name : child.GetDisplayName()), child.Age, mark.Sent);
}

// Another phone that read before our post and wrote after it may have replaced our record. Last
// then goes back to the record found, so that what was lost is news again. Once no arrival is left
// to watch, Written is cleared and IsUnseen no longer keeps Work going.
void ChildSync::FindWrittenOver(Mark& mark, const std::string& shown) {
    if (mark.Written.empty()) return;
    const auto read = [](const std::string& record) { return Store().GetMilestones(record); };
    const auto last = App::FindWrittenOver(mark.Arrivals, read(mark.Written), read(shown), read);
    if (last) mark.Last = *last;
    if (mark.Arrivals.empty()) mark.EndWriting();
}

bool ChildSync::IsOlder(const std::string& shown, const std::string& agreed) {
    const Milestones now = Store().GetMilestones(shown);
    const Milestones before = Store().GetMilestones(agreed);
    return now.Rounds < before.Rounds && HasArrived(now, before);
}

bool ChildSync::IsAsSent(const GameChild& child, const Answer& answer) {
    const OnlineChild* online = answer.Find(child);
    const std::string shown = online ? Store().Complete("", online->Record).value_or("") : "";
    return AreSameRounds(Store().GetMilestones(MarkOf(child).Written), Store().GetMilestones(shown));
}

// Brings a record into the form BuildRecord gives for a child that has taken it. HasNews compares
// texts, so another form of the same content would look like news.
std::string ChildSync::AsTaken(const std::string& record) {
    const std::unique_ptr<GameChild> child = Store().MakeChild();
    if (!record.empty()) Store().TakeRecord(record, *child);
    return Store().BuildRecord(*child, record);
}

void ChildSync::TakeChildren(const Answer& answer, const std::vector<Ref<GameChild>>& sent, bool isFull) {
    ChildStore& store = Store();
    if (store.IsHeld()) return;
    for (int slot = 0; slot < store.Count(); ++slot) {
        GameChild& child = store.Get(slot);
        if (const OnlineChild* successor = FindSuccessor(child, answer)) {
            store.Renew(child);
            child.Alive = true;
            // Set before Fill, because MarkOf goes by the id: with the old one, the successor
            // would inherit the mark of the child before it.
            child.parseID = successor->Id;
            Fill(child, *successor);
            continue;
        }
        // One without an id may have arrived though the answer was lost: it is in the account from then on.
        const bool isMeant = isFull || child.parseID.empty() || std::ranges::find(sent, &child) != sent.end();
        const OnlineChild* online = isMeant ? answer.Find(child) : nullptr;
        // A child that was played on meanwhile keeps its state; taking the answer now could cover
        // rounds that haven't been sent.
        if (!online || HasNews(child)) continue;
        if (child.parseID.empty()) GameData::Instance()->LastSync = {};  // the app doesn't know it yet
        Fill(child, *online);
    }
}

// Lays the backend's child over the one here and notes the result as agreed. A record that makes
// no sense returns before the child is changed.
void ChildSync::Fill(GameChild& child, const OnlineChild& online) {
    const ChildStore& store = Store();
    Mark& mark = MarkOf(child);
    std::optional<std::string> record;
    if (!online.IsBare) {
        record = store.Complete(store.BuildRecord(child, mark.Last), online.Record);
        if (!record) return;
        store.TakeRecord(*record, child);
    }
    // Both ids change together; otherwise MarkOf would no longer find this mark.
    child.parseID = mark.Id = online.Id;
    child.m_displayName = WithoutSeparators(online.Name.substr(0, LongestNameFromOutside), store.GetFormat().Signs());
    if (child.Name.empty()) child.Name = child.m_displayName;
    if (online.Age > 0) child.Age = online.Age;
    mark.Last = store.BuildRecord(child, record.value_or(""));
    for (Arrival& arrival : mark.Arrivals) arrival.Last = AsTaken(arrival.Shown);  // the child has all of it now
}

// The child's id is gone from the answer, but its name is there under another id. One that already
// has a place here is no successor.
const ChildSync::OnlineChild* ChildSync::FindSuccessor(const GameChild& child, const Answer& answer) {
    if (child.parseID.empty() || answer.Find(child) != nullptr) return nullptr;
    const auto found = std::ranges::find(answer.Children, child.GetDisplayName(), &OnlineChild::Name);
    if (found == answer.Children.end()) return nullptr;
    const bool isHere = std::ranges::any_of(Store().profiles, [&](const auto& other) { return found->Is(*other); });
    return isHere ? nullptr : &*found;
}

bool ChildSync::IsMissing(const Answer& answer) {
    return std::ranges::any_of(Store().profiles, [&answer](const auto& child) {
        return !child->parseID.empty() && answer.Find(*child) == nullptr;
    });
}

// Nobody who is on this phone makes room for somebody new, and who plays right now stays until the
// next time.
void ChildSync::TakeList(const Answer& answer, const std::vector<ProfileInfo>& known) {
    ChildStore& store = Store();
    // Gone is a child whose id the answer lacks, if the account lacks its name too or the name now
    // belongs to another id. If the account alone still has the name, the child stays.
    const auto isGone = [&](const GameChild& child) {
        const bool isPlaying = &child == store.GetActiveProfile(1) || &child == store.GetActiveProfile(2);
        if (isPlaying || child.parseID.empty() || answer.Find(child) != nullptr) return false;
        const std::string& name = child.GetDisplayName();
        return std::ranges::find(known, name, &ProfileInfo::name) == known.end() ||
               std::ranges::find(answer.Children, name, &OnlineChild::Name) != answer.Children.end();
    };
    std::vector<std::unique_ptr<GameChild>> children;
    for (auto& child : store.profiles) {
        // From here until Replace, store.profiles holds null pointers where children were moved
        // out, so nothing in between may walk that list. Those who are gone stay in it, and
        // Replace destroys them.
        if (!isGone(*child)) children.push_back(std::move(child));
    }
    for (const OnlineChild& online : answer.Children) {
        const auto isIt = [&online](const auto& child) { return online.Is(*child); };
        const bool isGoneHere = std::ranges::find(store.removed, online.Id) != store.removed.end();
        if (isGoneHere || children.size() == ChildStore::MaxProfile || std::ranges::any_of(children, isIt)) continue;
        children.push_back(store.MakeChild());
        children.back()->Alive = true;
        // Dressed before Fill builds Last, since a look given later would count as news.
        store.Dress(*children.back(), AvatarOf(online.Name, online.Name));
        Fill(*children.back(), online);
    }
    store.Replace(std::move(children));
    hasList = true;
}

// Goes by id, or by name for a child without one, and adds an empty mark if none fits. The
// reference holds until another mark is added or the store saves, as NoteChanges replaces the
// list.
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
    // Nobody has played less than before: its save was damaged, and the backend knows better.
    if (child.Games < store.GetMilestones(last).Rounds) return false;
    // Merging the child into the agreed record leaves that text unchanged if the child has nothing
    // to add.
    return store.MergeRecords(store.BuildRecord(child, last), last, last) != last;
}

// Runs when the store raises Saving. Marks of children who are no longer here fall away. HasNews
// needs the open game, so its result is stored as IsUnsent, where GetUnsent can read it later.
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
    std::vector<std::string> names;
    for (const Mark& mark : ReadMarks(saveKey)) {
        if (mark.IsUnsent) names.push_back(mark.Name);
    }
    return names;
}

bool ChildSync::IsInDoubt(std::string_view saveKey) {
    return std::ranges::any_of(ReadMarks(saveKey), [](const Mark& mark) { return !mark.Sent.empty(); });
}

bool ChildSync::IsUnseen(std::string_view saveKey) {
    return std::ranges::any_of(ReadMarks(saveKey), [](const Mark& mark) { return !mark.Written.empty(); });
}

}  // namespace App
