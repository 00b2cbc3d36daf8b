/*
 * Collects rewards in parcels, one for each child and one without a child for jigsaws, and stores
 * them in the settings until the backend has them. OnFrame starts a round for the first parcel: it
 * reads what the backend shows, compares that with the last sending and only then sends. A round
 * ends in GoOn or TryLater, which clear isBusy. Until then the parcel must stay in front, because
 * the answers find it there; new ones are therefore added at the end.
 */
#include "app/session/RewardPost.h"

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"
#include "engine/core/TimeText.h"
#include "engine/core/Waits.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::string_view ParcelsKey = "RewardsUnsent";
// More than that goes in several rounds: 250 as 100, 100 and 50.
constexpr int MostTokens = 100;  // that the backend takes at once
constexpr Duration Pause = 1min;

}  // namespace

// The account's list may lack a child that another phone has made or renamed.
std::string RewardPost::GetPlayingChild() {
    const std::string name = UserAccount::Instance()->GetChosenProfile();
    GameData& data = *GameData::Instance();
    const BrusherProfile* child = name.empty() ? data.GetActiveProfile() : data.GetProfileFromName(name);
    if (child != nullptr) return child->GetKey();
    const std::string& id = UserAccount::Instance()->GetChosenId();
    // Empty when no child can be found at all, which callers have to check.
    return id.empty() ? name : id;
}

void RewardPost::OnFirstCreated() {
    // Missing or unreadable text gives an empty list.
    parcels = FromJson<std::vector<RewardParcel>>(Services::Current().Settings.Get(ParcelsKey, ""))
                  .value_or(std::vector<RewardParcel>());
    AppStartHook::Current().FindingUnsent.Add(this, &RewardPost::FindUnsent);
}

void RewardPost::Save() const {
    Services::Current().Settings.Set(ParcelsKey, ToJson(parcels));
    Services::Current().Settings.Save();
}

void RewardPost::FindUnsent(std::vector<std::string>* unsent) {
    patience.End();
    const auto find = [&](const char* name, auto isMeant) {
        if (std::ranges::any_of(parcels, isMeant)) unsent->emplace_back(name);
    };
    // GoOn removes a parcel once it is empty, so finding one without a child is enough.
    find("_Unsent_Jigsaw", [](const RewardParcel& each) { return each.child.empty(); });
    find("_Unsent_Tokens",
         [](const RewardParcel& each) { return !each.child.empty() && each.waiting + each.sent > 0; });
    find("_Unsent_Pet", [](const RewardParcel& each) { return each.phase > 0; });
}

void RewardPost::AddTokens(int tokens) {
    const std::string child = GetPlayingChild();
    // An empty name stands for the jigsaws, so tokens without a child must not get this far.
    if (!child.empty()) Add(child, tokens);
}

void RewardPost::Add(const std::string& child, int count) {
    // Apart from what is already under way, so that rewards can be added during a round without
    // upsetting its count.
    ParcelOf(child).waiting += count;
    Save();
}

void RewardPost::AddGrowth(int phase) {
    const std::string child = GetPlayingChild();
    if (child.empty()) return;
    // Replaces an earlier form instead of adding to it: only the latest one counts.
    ParcelOf(child).phase = phase;
    Save();
}

int RewardPost::GetGrowth() const {
    const auto parcel = std::ranges::find(parcels, GetPlayingChild(), &RewardParcel::child);
    return parcel != parcels.end() ? parcel->phase : 0;
}

RewardParcel& RewardPost::ParcelOf(const std::string& child) {
    const auto parcel = std::ranges::find(parcels, child, &RewardParcel::child);
    return parcel != parcels.end() ? *parcel : parcels.emplace_back(RewardParcel{.child = child});
}

bool RewardPost::IsBalanceClear() const {
    const auto parcel = std::ranges::find(parcels, GetPlayingChild(), &RewardParcel::child);
    if (parcel == parcels.end()) return true;
    // While its round runs, the balance may be about to change although nothing is marked as sent
    // yet.
    return parcel->sent + parcel->phase == 0 && !(isBusy && parcel == parcels.begin());
}

Task<bool> RewardPost::WaitForBalance() const {
    const SteadyTime last = Loop::Current().Now() + timeoutLimit;
    co_await Until([this, last] { return IsBalanceClear() || Loop::Current().Now() >= last; });
    // Asked once more, as the wait also ends when time is up.
    co_return IsBalanceClear();
}

void RewardPost::OnFrame() {
    if (isBusy || holds > 0 || parcels.empty() || !patience.IsOver()) return;
    if (!AppStartHook::Current().HasInternetConnection() || !UserAccount::Instance()->IsUserLoggedIn()) return;
    isBusy = true;
    MolarixAPIHandler& backend = *MolarixAPIHandler::Instance();
    if (parcels.front().child.empty()) {
        backend.GetAvailableJigsawsInformation(Receiver(this, &RewardPost::JigsawsRead));
    } else {
        backend.RetrieveName(parcels.front().child, Receiver(this, &RewardPost::NameRead));
    }
}

// The backend books by names, and another phone may have given the child's one to somebody else.
void RewardPost::NameRead(const Reply<std::string>& reply) {
    if (!reply.Value()) return TryLater();
    name = *reply.Value();
    if (!name.empty()) {
        return MolarixAPIHandler::Instance()->RetrieveDerizoduveData(name, Receiver(this, &RewardPost::BalanceRead));
    }
    // One without an id may still have to get there. Others have gone, with all that was theirs.
    const std::string& key = parcels.front().child;
    const bool isNew =
        key == UserAccount::Instance()->GetChosenProfile() || GameData::Instance()->GetProfileFromName(key) != nullptr;
    if (isNew) return TryLater();
    // Emptied first, because GoOn only erases an empty parcel.
    parcels.front() = {};
    GoOn();
}

void RewardPost::BalanceRead(const Reply<DerizoduveProfileData>& reply) {
    if (!reply.Value()) return TryLater();
    RewardParcel& parcel = parcels.front();
    // Growth goes before tokens, which follow in the next round. With phase 3 here and 2 on the
    // backend it is posted; with 3 on both it had arrived, and is dropped below.
    if (parcel.phase > reply.Value()->derizoduve.evolution_phase) {
        return MolarixAPIHandler::Instance()->PostDerizoduveEvolutionState(
            {.evolution_phase = parcel.phase}, Receiver(this, &RewardPost::GrowthTaken), name);
    }
    parcel.phase = 0;
    if (parcel.IsEmpty()) return GoOn();
    const int balance = reply.Value()->nubo_token_balance;
    // Finds out whether a sending without an answer was booked. If 40 were shown before and 25
    // sent, 65 now means yes. With any other balance Send takes the 25 back and sends them again.
    if (parcel.sent > 0 && balance == ToNumber<int>(parcel.before).value_or(0) + parcel.sent) {
        return TokensArrived(balance);
    }
    Send(std::to_string(balance), false);
}

void RewardPost::TokensTaken(const Reply<int>& reply) {
    reply.Value() ? TokensArrived(*reply.Value()) : Failed(reply.Failure());
}

void RewardPost::TokensArrived(int balance) {
    // Asked before Booked, which may erase the parcel.
    const bool isForPlayer = parcels.front().child == GetPlayingChild();
    Booked();
    if (isForPlayer) TokensBooked.Raise(balance);
}

// A backend that refuses it must not hold up everything else.
void RewardPost::GrowthTaken(const Reply<DerizoduveDetails>& reply) {
    // Only a refusal is treated like a success and forgotten; after other failures the growth is
    // tried again.
    if (!reply.Value() && reply.Failure().Why != Failure::Reason::Refused) return TryLater();
    parcels.front().phase = 0;
    GoOn();
}

// A finished jigsaw brings a date on which the next one comes, or that one itself.
void RewardPost::JigsawsRead(const Reply<JigsawPuzzlesJSON>& reply) {
    if (!reply.Value()) return TryLater();
    const WallTime next = FromWallText(reply.Value()->upcoming_puzzle_date).value_or(WallTime());
    // Sums up what the backend offers in one text: a date still to come, then a slash and the name
    // of each jigsaw without an end of season. If it differs from the one stored at the last
    // sending, that sending has arrived.
    std::string shown = next > Now() ? reply.Value()->upcoming_puzzle_date : "";
    for (const Jigsaw& jigsaw : reply.Value()->jigsaws) {
        if (jigsaw.season_end.empty()) shown += "/" + jigsaw.name;
    }
    Send(shown, shown != parcels.front().before);
}

void RewardPost::Send(const std::string& shown, bool hasArrived) {
    RewardParcel& parcel = parcels.front();
    if (parcel.sent > 0 && hasArrived) return Booked();
    // What was sent in vain joins the rest before the new share is taken. With 30 waiting and 100
    // sent, 130 wait, 100 go out again and 30 stay.
    parcel.waiting += std::exchange(parcel.sent, 0);
    const bool isJigsaw = parcel.child.empty();
    // Jigsaws go one by one, since their call carries no count.
    parcel.sent = std::min(parcel.waiting, isJigsaw ? 1 : MostTokens);
    parcel.waiting -= parcel.sent;
    parcel.before = shown;
    // Stored before the call goes out. If the app ends before the answer, the next start still
    // knows what was sent and what was shown before.
    Save();
    MolarixAPIHandler& backend = *MolarixAPIHandler::Instance();
    if (isJigsaw) {
        backend.SendBonusFeatureCompletion(Receiver(this, &RewardPost::JigsawTaken));
    } else {
        backend.SendNuboTokens(parcel.sent, Receiver(this, &RewardPost::TokensTaken), name);
    }
}

void RewardPost::Booked() {
    // Read before GoOn, which may erase the parcel and put another in front.
    const bool isJigsaw = parcels.front().child.empty();
    parcels.front().sent = 0;
    GoOn();
    if (isJigsaw) JigsawBooked.Raise();
}

void RewardPost::GoOn() {
    // A parcel with something left stays in front and gets another round, which starts again with
    // the name.
    if (parcels.front().IsEmpty()) parcels.erase(parcels.begin());
    isBusy = false;
    patience.End();
    Save();
}

void RewardPost::Failed(const Failure& failure) {
    RewardParcel& parcel = parcels.front();
    // Only what surely was not booked goes back to waiting. Otherwise it stays marked as sent, for
    // the next round to compare the balance.
    if (IsUndone(failure)) parcel.waiting += std::exchange(parcel.sent, 0);
    TryLater();
}

void RewardPost::TryLater() {
    // Looks at the front parcel, so it has to come before the rotation. The fixed pause is for
    // parcels with nothing sent and no growth open.
    parcels.front().sent + parcels.front().phase > 0 ? patience.Begin() : patience.Begin(Pause);
    std::ranges::rotate(parcels, parcels.begin() + 1);  // the others need not wait for it
    isBusy = false;
    Save();
}

}  // namespace App
