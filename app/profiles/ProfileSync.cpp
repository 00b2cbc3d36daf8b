/*
 * Keeps the children on this phone and on the backend in step by counting what was added here
 * since the last answer. For a child, known holds that answer, what was sent without an answer so
 * far, and the arrivals, which are earlier states kept in case another phone writes over ours.
 * OnFrame starts one run at a time: RecordsRead merges the backend's records into GameData,
 * ChildrenListed settles who was deleted, SendChanges posts what differs, ChangesSent takes the
 * answers, and Finish plans the next run. Both known and the children are saved before anything is
 * posted, so a lost answer can be made up for later.
 */
#include "app/profiles/ProfileSync.h"

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileRecord.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Services.h"
#include "engine/storage/Settings.h"

namespace App {

// Profiles are kept as the text of GetDataString. An empty sent means that no answer is
// outstanding, and written is empty when there are no arrivals. Save fills this by position, so
// the order of the members counts.
struct StoredAnswer {
    std::string answered;
    std::string sent;
    std::vector<Arrival> arrivals;
    std::string written;
};
JSON_RECORD(StoredAnswer, answered, sent, arrivals, written)

namespace {

constexpr std::string_view AnswersKey = "GameDataAnswers";
constexpr Duration Pause = 1min;  // after a question that nobody has answered

BrusherProfile* FindChild(const std::string& key) {
    return GameData::Instance()->GetProfileFromKey(key);
}

// Then nobody vanishes.
bool IsSomebodyPlaying() {
    return AppSystem::GetCurrentState() != AppState::MainMenu;
}

}  // namespace

// Needs a value in Sent. If 10 games were answered and 12 sent, the arrival remembers the 10,
// while Written and Answered become the 12. The old text has to be taken before Answered is
// replaced. Without an earlier answer there is nothing to go back to, hence no arrival.
void ProfileSync::Known::TakeSent() {
    if (Answered.Alive) {
        const std::string shown = Answered.GetDataString('.');
        Arrivals.push_back({.Time = Now(), .Shown = shown, .Last = shown});
        Written = *Sent;
    }
    Answered = *std::exchange(Sent, {});
}

// When a record is found, it becomes the base to count from again. If it has 10 games and this
// phone 12, those 2 are added once more to what the backend has now.
void ProfileSync::Known::FindWrittenOver(const BrusherProfile& online) {
    if (Arrivals.empty()) return;
    const auto last = App::FindWrittenOver(
        Arrivals, MilestonesOf(Written), MilestonesOf(online),
        [](const std::string& record) { return MilestonesOf(BrusherProfile::FromDataString(record)); });
    if (last) Answered = BrusherProfile::FromDataString(*last);
}

void ProfileSync::OnFirstCreated() {
    AppStartHook::Current().FindingUnsent.Add(this, &ProfileSync::FindUnsent);
    const std::string stored = Services::Current().Settings.Get(AnswersKey, "");
    for (const StoredAnswer& answer :
         FromJson<std::vector<StoredAnswer>>(stored).value_or(std::vector<StoredAnswer>())) {
        Known& child = known.emplace_back(BrusherProfile::FromDataString(answer.answered));
        if (!answer.sent.empty()) child.Sent = BrusherProfile::FromDataString(answer.sent);
        child.Arrivals = answer.arrivals;
        child.Written = BrusherProfile::FromDataString(answer.written);
    }
    // Picks up what the last start left open: an answer that never came, arrivals still being
    // watched, or progress that wasn't sent.
    isWanted = IsInDoubt() || IsUnseen() || IsUnsent();
}

bool ProfileSync::IsUnsent() {
    return std::ranges::any_of(GameData::Instance()->Profiles, [this](const BrusherProfile& child) {
        // Children that the last answer didn't contain may have been deleted on another phone, so
        // their progress isn't reported as unsent.
        const bool isDeleted = std::ranges::find(unseen, child.GetKey()) != unseen.end();
        return child.Alive && !isDeleted && !HasSameProgress(child, KnownOf(child).Answered);
    });
}

void ProfileSync::FindUnsent(std::vector<std::string>* unsent) {
    if (!IsUnsent()) return;
    unsent->emplace_back("_Unsent_Progress");
    if (!isRunning) Send();
}

// Together with the children: one without the other would count something twice.
void ProfileSync::Save() {
    // Entries of children who are no longer here would otherwise stay in the store.
    std::erase_if(known, [](const Known& child) { return FindChild(child.Answered.GetKey()) == nullptr; });
    std::vector<StoredAnswer> answers;
    for (const Known& child : known) {
        answers.push_back({child.Answered.GetDataString('.'), child.Sent ? child.Sent->GetDataString('.') : "",
                           child.Arrivals, child.Arrivals.empty() ? "" : child.Written.GetDataString('.')});
    }
    Services::Current().Settings.Set(AnswersKey, ToJson(answers));
    GameData::Instance()->SAVE();
}

// Adds an entry when there is none, so even a question like IsUnsent can change known. Don't hold
// on to the reference across Save, which erases entries.
ProfileSync::Known& ProfileSync::KnownOf(const BrusherProfile& child) {
    const auto found =
        std::ranges::find(known, child.GetKey(), [](const Known& other) { return other.Answered.GetKey(); });
    if (found != known.end()) return *found;
    // Not Alive, which tells Take that the backend has never answered for this child. The id and
    // the name are copied because the key comes from them: the id, or the name as long as there is
    // no id.
    BrusherProfile unanswered;
    unanswered.profileID = child.profileID;
    unanswered.displayName = child.displayName;
    return known.emplace_back(std::move(unanswered));
}

void ProfileSync::Send() {
    isWanted = true;
    patience.End();
}

// Doesn't wait for patience. If a run is under way, the full one follows it.
void ProfileSync::SyncAll() {
    isWanted = isFullWanted = true;
    LoadingOverlay::Show();
}

void ProfileSync::TakeName(BrusherProfile& child, const std::string& name) {
    if (child.Alive) {
        // Before the child itself is renamed: without an id the name is its key, and the entry
        // wouldn't be found afterwards.
        KnownOf(child).Answered.displayName = name;
        child.displayName = name;
    } else {
        child = {};
        child.Alive = true;
        child.userID = UserAccount::Instance()->GetUserId();
        child.Name = child.displayName = name;
        // Answered is Alive from the start here, so RecordsRead doesn't take this child for one
        // that has never been on the backend.
        KnownOf(child) = {child, {}};
    }
    Save();
}

void ProfileSync::OnFrame() {
    if (isRunning || !isWanted || !(isFullWanted || patience.IsOver())) return;
    // Fixed for the whole run. A SyncAll that comes meanwhile sets isFullWanted again and gets a
    // run of its own.
    isFull = std::exchange(isFullWanted, false);
    const bool canAsk = AppStartHook::Current().HasInternetConnection() && UserAccount::Instance()->IsUserLoggedIn();
    canAsk ? Begin() : Finish(false);
}

void ProfileSync::Begin() {
    isRunning = true;
    // Cleared at the start and not at the end, so that a Send during the run leads to another one.
    isWanted = false;
    MolarixAPIHandler::Instance()->RetrieveGameData<MXAPI_GameDataModel::MolarixApp>(
        Receiver(this, &ProfileSync::RecordsRead));
}

void ProfileSync::RecordsRead(const Reply<std::vector<Record>>& reply) {
    if (!reply.Value()) return Finish(false);
    changed.clear();
    unseen.clear();
    // Starts with all children; Take strikes out those that the answer contains, and who is left
    // is missing there.
    for (const BrusherProfile& child : GameData::Instance()->Profiles) {
        if (child.Alive) unseen.push_back(child.GetKey());
    }
    TakeAll(*reply.Value(), false);
    for (Known& child : known) std::erase_if(child.Arrivals, &Arrival::IsSafe);  // also of those who have gone

    const std::vector<ProfileInfo>& listed = UserAccount::Instance()->GetProfileInfo();
    const bool isListOld = std::ranges::any_of(*reply.Value(), [&listed](const Record& record) {
        return std::ranges::find(listed, record.display_name, &ProfileInfo::name) == listed.end();
    });

    // Who has never been on the backend goes there now. Others may have been deleted on another phone.
    std::erase_if(unseen, [this](const std::string& key) {
        const BrusherProfile* child = FindChild(key);
        const bool isNew = child->profileID.empty() && !KnownOf(*child).Answered.Alive;
        // A child that was joined with its namesake isn't sent by itself; the sibling carries its
        // progress.
        if (isNew && !JoinNamesake(key)) changed.push_back(key);
        return isNew;
    });
    // Another phone has made, renamed or deleted a child: whoever chooses one next sees it.
    if (isListOld || !unseen.empty()) {
        UserAccount::Instance()->RefreshSoon();
        // Makes the page with the children sync when it is shown next, however recent the last
        // sync was.
        GameData::Instance()->LastSync = {};
    }
    // A missing record alone doesn't prove that a child was deleted; the list of children does.
    // Other runs leave these children as they are.
    if (isFull && !unseen.empty()) {
        Save();  // the app may end meanwhile
        MolarixAPIHandler::Instance()->RetrieveProfiles(Receiver(this, &ProfileSync::ChildrenListed));
    } else {
        SendChanges();
    }
}

// While a child was made here, another phone has given its name to a sibling: for the backend they are one.
bool ProfileSync::JoinNamesake(const std::string& name) {
    BrusherProfile* child = FindChild(name);
    const auto sibling = std::ranges::find_if(GameData::Instance()->Profiles, [&name](const BrusherProfile& other) {
        return other.Alive && !other.profileID.empty() && other.displayName == name;
    });
    if (child == nullptr || sibling == GameData::Instance()->Profiles.end()) return false;
    // Says true without joining them, so the child isn't sent under its sibling's name. The
    // joining is put off.
    if (IsSomebodyPlaying()) return true;
    // Counted from an empty profile, all that the child has done is new: 3 games on top of the
    // sibling's 10 make 13.
    const BrusherProfile nothing;
    *sibling = MergeProgress(&nothing, *child, *sibling, 0);
    *child = {};
    changed.push_back(sibling->profileID);
    return true;
}

void ProfileSync::ChildrenListed(const Reply<std::vector<ProfileInfo>>& reply) {
    UserAccount::Instance()->ProfileInfoResponse(reply);
    for (const std::string& key : unseen) {
        BrusherProfile* child = FindChild(key);
        // Without an answer nobody is removed, and neither is anybody while a game is on.
        if (!reply.Value() || child == nullptr || IsSomebodyPlaying()) continue;
        // Somebody else may have its name now.
        const std::string& name = child->displayName;
        const bool isListed = std::ranges::find(*reply.Value(), name, &ProfileInfo::name) != reply.Value()->end();
        if (!isListed || std::ranges::count_if(GameData::Instance()->Profiles, [&name](const BrusherProfile& other) {
                             return other.Alive && other.displayName == name;
                         }) > 1) {
            // The name belongs to the child, so it has to be used before the slot is emptied
            // below. If it is still listed, a namesake has it and the choice stays valid.
            if (!isListed && UserAccount::Instance()->GetChosenProfile() == name) {
                UserAccount::Instance()->ResetCurrentProfile();
            }
            *child = {};
        }
    }
    SendChanges();
}

void ProfileSync::SendChanges() {
    std::vector<MXAPI_GameDataModel::MolarixApp> records;
    for (const std::string& key : changed) {
        const BrusherProfile* child = FindChild(key);
        if (child == nullptr) continue;
        // Noted and saved before posting. If the app ends before the answer, the next start finds
        // Sent and Take can tell whether it arrived.
        KnownOf(*child).Sent = *child;
        records.push_back(BuildGameData(*child));
    }
    Save();
    if (records.empty()) return Finish(true);
    MolarixAPIHandler::Instance()->PostAllGameData(std::move(records), Receiver(this, &ProfileSync::ChangesSent));
}

void ProfileSync::ChangesSent(const Reply<std::vector<Record>>& reply) {
    if (reply.Value()) {
        TakeAll(*reply.Value(), true);
    } else if (IsUndone(reply.Failure())) {
        for (Known& child : known) child.Sent.reset();
    }
    Save();
    Finish(reply.Value() != nullptr);
}

bool ProfileSync::IsInDoubt() const {
    return std::ranges::any_of(known, [](const Known& child) { return child.Sent.has_value(); });
}

// Looks at the arrivals and not at the list unseen: whether some sent state could still be written
// over.
bool ProfileSync::IsUnseen() const {
    return std::ranges::any_of(known, [](const Known& child) { return !child.Arrivals.empty(); });
}

void ProfileSync::Finish(bool isAnswered) {
    const bool hasAsked = std::exchange(isRunning, false);
    if (!isAnswered) {
        isWanted = true;
        // A wait begins only after a question was really asked. Without a connection or a login
        // there is none, so the run starts as soon as both are back.
        if (hasAsked) IsInDoubt() ? patience.Begin() : patience.Begin(Pause);
    } else {
        patience.End();
        // Looks once more after the time that another phone may need for writing, unless a run is
        // wanted anyway.
        if (!isWanted && IsUnseen()) {
            isWanted = true;
            patience.Begin(Arrival::WritingTime);
        }
    }
    // The overlay belongs to full runs. If SyncAll came during another run, it stays until the
    // full one is done.
    if (!isFull) return;
    LoadingOverlay::Hide();
    SyncedAll.Raise(isAnswered);
}

// Whoever plays stays who it is, also when siblings have got each other's names.
void ProfileSync::TakeAll(const std::vector<Record>& records, bool isAnswerToChanges) {
    UserAccount& account = *UserAccount::Instance();
    const BrusherProfile* player = GameData::Instance()->GetProfileFromName(account.GetChosenProfile());
    // The id is remembered because the records may bring new names; the account, which goes by
    // name, is told the player's current one at the end.
    const std::string id = player != nullptr ? player->profileID : "";
    // Those that are known by their ids first, as another child may have got an old name.
    for (const bool isKnown : {true, false}) {
        for (const Record& record : records) {
            if ((FindChild(record.scores_data._id) != nullptr) == isKnown) Take(record, isAnswerToChanges);
        }
    }
    if ((player = FindChild(id)) != nullptr) account.SetActiveProfile(player->displayName);
}

void ProfileSync::Take(const Record& record, bool isAnswerToChanges) {
    const BrusherProfile online = ConvertOnlineData(record);
    BrusherProfile* child = FindChild(online.profileID);
    // A child without an id here, or one made anew elsewhere, can be found by its name alone.
    if (child == nullptr) child = GameData::Instance()->GetProfileFromName(online.displayName);
    if (child == nullptr) {
        const auto free = std::ranges::find(GameData::Instance()->Profiles, false, &BrusherProfile::Alive);
        // A child from another phone is added in a full run, if a slot is free; otherwise its
        // record is passed over.
        if (!isFull || free == GameData::Instance()->Profiles.end()) return;
        *free = online;
        KnownOf(online) = {online, {}};
        return;
    }
    const bool isSomebodyElse = !child->profileID.empty() && child->profileID != online.profileID;
    if (isSomebodyElse && !online.profileID.empty()) {
        // The child was deleted on another phone, where a new one has got its name.
        if (isAnswerToChanges || IsSomebodyPlaying()) return;
        std::erase(unseen, child->profileID);
        *child = online;
        KnownOf(online) = {online, {}};
        return;
    }
    std::erase(unseen, child->GetKey());
    if (isSomebodyElse) return;  // whatever this is, it isn't the child

    Known& before = KnownOf(*child);
    // An answer with fewer games than were sent is older than what this phone knows. With 12 sent
    // and 11 answered nothing is taken, and Sent stays for the next run.
    if (isAnswerToChanges && (before.Sent ? *before.Sent : before.Answered).GamesPlayed > online.GamesPlayed) return;
    if (isAnswerToChanges && !before.Sent && !before.Arrivals.empty()) return;  // it is looked after in its time
    // What was sent has arrived, also if only the answer was lost.
    if (before.Sent && (isAnswerToChanges || (!HasSameProgress(before.Answered, online) &&
                                              HasArrived(MilestonesOf(*before.Sent), MilestonesOf(online))))) {
        // Has to come before FindWrittenOver, which works with the arrival and the Written that
        // are set here.
        before.TakeSent();
        if (isAnswerToChanges && !AreSameRounds(MilestonesOf(before.Written), MilestonesOf(online)))
            before.Arrivals.clear();  // the backend changes figures by itself
    }
    before.FindWrittenOver(online);
    // Points into the entry, so the merge below must be done before Answered is replaced.
    const BrusherProfile* last = before.Answered.Alive ? &before.Answered : nullptr;
    // Nobody plays fewer games than before: then nothing can be counted from there.
    if (last != nullptr && online.GamesPlayed < last->GamesPlayed) last = nullptr;
    int paidTwice = 0;
    if (last != nullptr) {
        const BrusherProfile same = NewOnBoth(*last, *child, online);
        // Listeners put into paidTwice what the things bought on both phones have cost; without
        // any it stays 0.
        BoughtTwice.Raise(&same, &paidTwice);
    }
    *child = MergeProgress(last, *child, online, paidTwice);
    // The backend's own state and not the merged one. With 10 games answered before, 12 here and
    // 11 online, the child gets 13 and Answered 11, so the 2 still count as unsent until they are
    // taken there.
    before.Answered = online;
    before.Sent.reset();
    // An answer to changes doesn't cause another post, so a run sends once at most.
    if (!isAnswerToChanges && !HasSameProgress(*child, online)) changed.push_back(child->GetKey());
}

}  // namespace App
