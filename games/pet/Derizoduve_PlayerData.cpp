/*
 * Keeps the backend's last answer about the pet in localCachedData and guards the requests that
 * change it. RefreshProfileData chains up to three replies, the record, any missing default items
 * and the brushing dates, before Ready is raised. Buy, Show, Eat and ChangeForm all run through
 * Change, Send and DetailsResult, one at a time. isSure falls when Read begins and rises again
 * when a whole record arrives; while it is down CanChange refuses, and OnFrame tries the reading
 * again after a pause.
 */
#include "games/pet/Derizoduve_PlayerData.h"

#include <algorithm>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"
#include "engine/core/Waits.h"
#include "games/pet/PetGrowth.h"

namespace App {

namespace {

constexpr char Skin[] = "skin";
constexpr char FoodType[] = "Food";
constexpr float PatienceSeconds = 2;
// The longest the overlay stays up for a reading that the child waits for. The reading itself goes
// on after that.
constexpr float MostToWait = 5;
constexpr Duration ReadingPause = std::chrono::seconds(5);

// Food is sent under its own type and everything else as a skin; which area a skin belongs to is
// told by its place alone.
ItemStruct ToBuy(const Derizoduve_itemDetails& item) {
    return {item.name, item.type == itemType::food ? FoodType : Skin, item.price, item.place};
}

bool IsFood(const DerizoduveDetails::itemDetails& record) {
    return ToLower(record.type) == "food";
}

WallTime RegistrationStart() {
    return UserAccount::Instance()->GetAccountInfo().registration_start;
}

MolarixAPIHandler& Backend() {
    return *MolarixAPIHandler::Instance();
}

}  // namespace

void Derizoduve_PlayerData::OnFirstCreated() {
    RewardPost::Instance()->TokensBooked.Add(this, [this](int balance) {
        localCachedData.nubo_token_balance = balance;
        // Until the first load is complete the balance is kept but not announced, since Ready is
        // still to come.
        if (isReady) Changed.Raise();
    });
}

void Derizoduve_PlayerData::RefreshProfileData() {
    isReady = false;
    // Settled before the request goes out, because Take measures the reply against evolvedTo.
    evolvedTo = std::max(evolvedTo, RewardPost::Instance()->GetGrowth());
    Backend().RetrieveDerizoduveData(UserAccount::Instance()->GetActiveProfile(),
                                     Receiver(this, &Derizoduve_PlayerData::RetrieveDerizoduveDataResult));
}

void Derizoduve_PlayerData::Take(const DerizoduveProfileData& data) {
    localCachedData = data;
    // The copy above has put the backend's pet in place as it came; this second step lifts it to
    // evolvedTo where the backend lags behind.
    Take(data.derizoduve);
    lastSyncTime = Now();
    isSure = true;
}

// Whoever has hatched stays so, also while the backend has not heard of it.
void Derizoduve_PlayerData::Take(const DerizoduveDetails& pet) {
    localCachedData.derizoduve = pet;
    // With evolvedTo at 2, a record whose highest phase is 1 is grown to 2 here, and one that is
    // at 2 already stays untouched.
    if (GetHighestPhase() < evolvedTo) PetGrowth::Grow(localCachedData.derizoduve, evolvedTo, Now());
}

// Every area has something from the start. What is missing is asked for once: a backend that does not
// keep it must not hold up the pet for ever.
void Derizoduve_PlayerData::RetrieveDerizoduveDataResult(const Reply<DerizoduveProfileData>& reply) {
    if (!reply.Value()) {
        ProfileSync::Instance()->Send();  // another phone may have renamed the child: the next try finds it
        return Failed.Raise("MXK_PLN_E-PR1");
    }
    // Must come before MissingDefaults, which looks at the items of the pet just taken.
    Take(*reply.Value());
    const std::vector<ItemStruct> missing = MissingDefaults();
    if (!missing.empty()) {
        return Backend().PostDerizoduveItemTransaction(
            missing, Receiver(this, &Derizoduve_PlayerData::SendNewDerizoduveDataResult));
    }
    Backend().GetDerizoduveBrushingDatesData(
        Receiver(this, &Derizoduve_PlayerData::GetDerizoduveBrushingDatesDataResult));
}

// An area that has anything else is furnished; but whoever wears a hat must be able to take it off.
std::vector<ItemStruct> Derizoduve_PlayerData::MissingDefaults() const {
    std::vector<ItemStruct> missing;
    for (const Derizoduve_itemDetails* item : itemLibrary.Defaults()) {
        const bool isFurnished =
            std::ranges::any_of(GetPet().items, [item](const auto& owned) { return owned.place == item->place; });
        // Clothing is looked up by its own name, all else by whether anything at all has the same
        // place.
        if (IsClothing(item->type) ? !Owns(*item) : !isFurnished) missing.push_back(ToBuy(*item));
    }
    return missing;
}

// The reply holds the pet alone, so tokens and gifts stay as the first reply brought them.
void Derizoduve_PlayerData::SendNewDerizoduveDataResult(const Reply<DerizoduveDetails>& reply) {
    if (!reply.Value()) return Failed.Raise("MXK_PLN_E-PI1");
    Take(*reply.Value());
    Backend().GetDerizoduveBrushingDatesData(
        Receiver(this, &Derizoduve_PlayerData::GetDerizoduveBrushingDatesDataResult));
}

// A lost answer must not make an egg look as if nobody had ever brushed.
void Derizoduve_PlayerData::GetDerizoduveBrushingDatesDataResult(
    const Reply<std::vector<DerizoduveBrushDates>>& reply) {
    // A refusal counts as an answer and gives zero brushings; any other failure ends the load.
    const bool isUnknown = !reply.Value() && reply.Failure().Why != Failure::Reason::Refused;
    if (isUnknown) return Failed.Raise("MXK_PLN_E-PR1");
    evoStateValidBrush =
        reply.Value() ? PetGrowth::CountValidBrushings(*reply.Value(), PetGrowth::LastEvolution(GetPet())) : 0;
    // Set before Ready is raised, so that its listeners already find IsReady true.
    isReady = true;
    Ready.Raise();
}

// If a reading is under way, Read sends no second one; the overlay then waits for the result of
// the first.
void Derizoduve_PlayerData::ReadAgain() {
    isReadingAwaited = true;
    untilTold = MostToWait;
    LoadingOverlay::Show();
    Read();
}

void Derizoduve_PlayerData::Read() {
    if (isReading) return;
    isReading = true;
    // From here until a record arrives no change can begin, so an answer on its way cannot
    // overwrite a newer change.
    isSure = false;
    Backend().RetrieveDerizoduveData(UserAccount::Instance()->GetActiveProfile(),
                                     Receiver(this, &Derizoduve_PlayerData::ReadAgainResult));
}

void Derizoduve_PlayerData::ReadAgainResult(const Reply<DerizoduveProfileData>& reply) {
    isReading = false;
    if (!reply.Value()) {
        // isSure stays false, and that is what makes OnFrame read again once this pause is over.
        patience.Begin(ReadingPause);
        return StopWaiting();
    }
    // The overlay is taken down only if the child was waiting; a reading that OnFrame began has
    // put none up.
    if (std::exchange(isReadingAwaited, false)) LoadingOverlay::Hide();
    Take(*reply.Value());
    Changed.Raise();
}

void Derizoduve_PlayerData::StopWaiting() {
    // Both the time limit and a failed reading end here, but the child is told once: after an
    // alert at five seconds, a failure at seven finds the flag cleared.
    if (!std::exchange(isReadingAwaited, false)) return;
    LoadingOverlay::Hide();
    GlobalUIController::ShowTextAlert(Key("_Derizoduve_NoAnswer"));
}

bool Derizoduve_PlayerData::AreRewardsOfToday() const {
    // Taking a whole record or a gift list moves lastSyncTime, taking the pet alone does not. So a
    // purchase cannot make yesterday's gifts look fresh.
    return lastSyncTime >= Today();
}

void Derizoduve_PlayerData::Take(const DerizoduveGetRewardList& rewards) {
    localCachedData.rewards = rewards;
    lastSyncTime = Now();
}

int Derizoduve_PlayerData::GetHighestPhase() const {
    return PetGrowth::HighestPhase(GetPet());
}

int Derizoduve_PlayerData::GetBrushingsNeeded() const {
    return PetGrowth::BrushingsNeeded(GetPhase(), RegistrationStart());
}

int Derizoduve_PlayerData::GetEggPicture() const {
    return PetGrowth::EggPicture(evoStateValidBrush, RegistrationStart());
}

// Ignores upper and lower case. The pointer leads into localCachedData and holds only until the
// next Take replaces the items.
const DerizoduveDetails::itemDetails* Derizoduve_PlayerData::FindRecord(std::string_view name) const {
    const auto& items = GetPet().items;
    const auto found = std::ranges::find(items, ToLower(name), [](const auto& item) { return ToLower(item.name); });
    return found != items.end() ? &*found : nullptr;
}

bool Derizoduve_PlayerData::Owns(const Derizoduve_itemDetails& item) const {
    return FindRecord(item.name) != nullptr;
}

bool Derizoduve_PlayerData::IsShown(const Derizoduve_itemDetails& item) const {
    return std::ranges::any_of(GetPet().items, [&item](const auto& owned) {
        return owned.is_active && !IsFood(owned) && owned.name == item.name;
    });
}

const Derizoduve_itemDetails* Derizoduve_PlayerData::GetShown(itemType type) const {
    const auto& area = itemLibrary.Of(type);
    const auto found = std::ranges::find_if(area, [this](const auto& item) { return IsShown(item); });
    return found != area.end() ? &*found : nullptr;
}

// Each record is one portion: apple, pear, apple gives two apples and one pear, in that order.
// Food that the library does not know is left out.
std::vector<Derizoduve_PlayerData::Food> Derizoduve_PlayerData::GetFood() const {
    std::vector<Food> found;
    for (const auto& record : GetPet().items) {
        const Derizoduve_itemDetails* food = IsFood(record) ? itemLibrary.Find(record.name) : nullptr;
        if (food == nullptr) continue;
        const auto same = std::ranges::find(found, food, &Food::first);
        if (same != found.end()) {
            ++same->second;
        } else {
            found.emplace_back(food, 1);
        }
    }
    return found;
}

bool Derizoduve_PlayerData::CanChange() {
    // Asked first, so that no reading starts in the middle of a change.
    if (isChanging) return false;
    if (!isSure) ReadAgain();
    return isSure;
}

Task<bool> Derizoduve_PlayerData::CanPay(int price) {
    if (GetOwnedCoins() >= price) co_return true;
    LoadingOverlay::Show();
    co_await RewardPost::Instance()->WaitForBalance();
    ReadAgain();
    // Cleared by the result of the reading or by the time limit, so this wait ends either way.
    co_await Until([this] { return !isReadingAwaited; });
    // StopWaiting has told the child already, so no second alert follows.
    if (!isSure) co_return false;
    if (GetOwnedCoins() >= price) co_return true;
    GlobalUIController::ShowTextAlert(Key("_Derizoduve_NotEnoughCoins"));
    co_return false;
}

void Derizoduve_PlayerData::Change(Request request, Receiver<bool> answered, Wait wait, int price) {
    // A request that is turned away here ends without a call to answered.
    if (!CanChange()) return;
    isChanging = true;
    priceOfChange = price;
    changeAnswered = std::move(answered);
    if (wait == Wait::Seen) {
        LoadingOverlay::Show();
    } else {
        GlobalUIController::ShowLoadingLayer(true, false);
        // OnFrame counts this down; a meal that is answered within two seconds does not bring up
        // the overlay.
        untilRing = PatienceSeconds;
    }
    changes.Start(Send(std::move(request)));
}

// First the backend has to know what the child has earned, and how its pet has grown.
Task<> Derizoduve_PlayerData::Send(Request request) {
    // Without a balance nothing is sent, yet the change has to end in DetailsResult, the one place
    // that clears isChanging.
    if (!co_await RewardPost::Instance()->WaitForBalance()) co_return DetailsResult(Failure());
    hold.emplace();
    request(Receiver(this, &Derizoduve_PlayerData::DetailsResult));
}

void Derizoduve_PlayerData::OnFrame() {
    if (!isSure && !isReading && patience.IsOver()) Read();  // so that nobody has to ask for it
    if (isReadingAwaited && (untilTold -= FrameSeconds()) <= 0) StopWaiting();
    // untilRing is zero for a change that shows its overlay at once, and after it has run out, so
    // the line below fires once for each unseen change.
    if (!isChanging || untilRing <= 0) return;
    untilRing -= FrameSeconds();
    if (untilRing <= 0) LoadingOverlay::Show();
}

void Derizoduve_PlayerData::Buy(const Derizoduve_itemDetails& item, Receiver<bool> answered) {
    // The item is copied into the request, because Send may run it only after waiting for the
    // balance, when the caller's reference may be gone.
    Change([bought = ToBuy(item)](auto answer) { Backend().PostDerizoduveItemTransaction({bought}, answer); },
           std::move(answered), item.type == itemType::food ? Wait::Unseen : Wait::Seen, item.price);
}

void Derizoduve_PlayerData::Show(const Derizoduve_itemDetails& item, Receiver<bool> answered) {
    Change([skin = DerizoduveDisplaySkin{item.name, Skin, item.place}](
               auto answer) { Backend().SendNewDerizoduveDisplayData(skin, answer); },
           std::move(answered));
}

void Derizoduve_PlayerData::Eat(const Derizoduve_itemDetails& food, Receiver<bool> answered) {
    Change([name = food.name](auto answer) { Backend().SendDerizoduveFoodData(name, answer); }, std::move(answered),
           Wait::Unseen);
}

// Waits for the backend's word, unlike Evolve, which changes the pet on the spot.
void Derizoduve_PlayerData::ChangeForm(int phase, Receiver<bool> answered) {
    Change([phase](auto answer) { Backend().PostDerizoduveEvolutionState({phase, true}, answer); },
           std::move(answered));
}

void Derizoduve_PlayerData::DetailsResult(const Reply<DerizoduveDetails>& reply) {
    hold.reset();
    isChanging = false;
    untilRing = 0;
    LoadingOverlay::Hide();
    GlobalUIController::HideLoadingLayer();
    const bool hasHappened = reply.Value() != nullptr;
    if (hasHappened) {
        // The reply brings no balance, so the price comes off here: 30 tokens less a price of 10
        // leave 20. Changes other than a purchase have a price of zero.
        localCachedData.nubo_token_balance -= priceOfChange;
        Take(*reply.Value());
    }
    // The member is emptied before the call and isChanging is already false, so whoever is told
    // may begin the next change from there.
    std::exchange(changeAnswered, {})(hasHappened);
    if (hasHappened) return Changed.Raise();
    if (reply.Failure().Why == Failure::Reason::Refused) {
        GlobalUIController::ShowTextAlert(Key("_Derizoduve_Refused"));
    }
    // Also after a refusal, since the record here may no longer match the backend's.
    ReadAgain();
}

void Derizoduve_PlayerData::Evolve() {
    // Remembered for the rest of the visit, so that a record read later, still without this form,
    // is grown again by Take.
    evolvedTo = GetPhase() + 1;
    PetGrowth::Grow(localCachedData.derizoduve, evolvedTo, Now());
    evoStateValidBrush = 0;
    RewardPost::Instance()->AddGrowth(evolvedTo);
}

void Derizoduve_PlayerData::AddCoins() {
    constexpr int gift = 10;
    localCachedData.nubo_token_balance += gift;
    RewardPost::Instance()->AddTokens(gift);
    Changed.Raise();
}

}  // namespace App
