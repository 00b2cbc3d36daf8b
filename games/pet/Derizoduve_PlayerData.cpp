#include "games/pet/Derizoduve_PlayerData.h"

#include <algorithm>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"
#include "games/pet/PetGrowth.h"

namespace App {

namespace {

constexpr char Skin[] = "skin";
constexpr char FoodType[] = "Food";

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

void Derizoduve_PlayerData::RefreshProfileData() {
    isReady = false;
    Backend().RetrieveDerizoduveData(UserAccount::Instance()->GetActiveProfile(),
                                     Receiver(this, &Derizoduve_PlayerData::RetrieveDerizoduveDataResult));
}

void Derizoduve_PlayerData::Take(const DerizoduveProfileData& data) {
    localCachedData = data;
    Take(data.derizoduve);
    lastSyncTime = Now();
    isSure = true;
}

// Whoever has hatched stays so for the visit, also if the backend has not heard of it.
void Derizoduve_PlayerData::Take(const DerizoduveDetails& pet) {
    localCachedData.derizoduve = pet;
    if (GetHighestPhase() < evolvedTo) localCachedData.derizoduve.evolution_phase = evolvedTo;
}

// Every area has something from the start. What is missing is asked for once: a backend that does not
// keep it must not hold up the pet for ever.
void Derizoduve_PlayerData::RetrieveDerizoduveDataResult(const Reply<DerizoduveProfileData>& reply) {
    if (!reply.Value()) return Failed.Raise("MXK_PLN_E-PR1");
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
        if (IsClothing(item->type) ? !Owns(*item) : !isFurnished) missing.push_back(ToBuy(*item));
    }
    return missing;
}

void Derizoduve_PlayerData::SendNewDerizoduveDataResult(const Reply<DerizoduveDetails>& reply) {
    if (!reply.Value()) return Failed.Raise("MXK_PLN_E-PI1");
    Take(*reply.Value());
    Backend().GetDerizoduveBrushingDatesData(
        Receiver(this, &Derizoduve_PlayerData::GetDerizoduveBrushingDatesDataResult));
}

void Derizoduve_PlayerData::GetDerizoduveBrushingDatesDataResult(
    const Reply<std::vector<DerizoduveBrushDates>>& reply) {
    evoStateValidBrush =
        reply.Value() ? PetGrowth::CountValidBrushings(*reply.Value(), PetGrowth::LastEvolution(GetPet())) : 0;
    isReady = true;
    Ready.Raise();
}

void Derizoduve_PlayerData::ReadAgain() {
    if (isReading) return;
    isReading = true;
    LoadingOverlay::Show();
    Backend().RetrieveDerizoduveData(UserAccount::Instance()->GetActiveProfile(),
                                     Receiver(this, &Derizoduve_PlayerData::ReadAgainResult));
}

void Derizoduve_PlayerData::ReadAgainResult(const Reply<DerizoduveProfileData>& reply) {
    isReading = false;
    LoadingOverlay::Hide();
    if (!reply.Value()) return GlobalUIController::ShowTextAlert(Key("_Derizoduve_NoAnswer"));
    Take(*reply.Value());
    Changed.Raise();
}

bool Derizoduve_PlayerData::AreRewardsOfToday() const {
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
    if (isChanging) return false;
    if (!isSure) ReadAgain();
    return isSure;
}

void Derizoduve_PlayerData::Begin(Receiver<bool> answered, int price) {
    isChanging = true;
    priceOfChange = price;
    changeAnswered = std::move(answered);
    LoadingOverlay::Show();
}

void Derizoduve_PlayerData::Buy(const Derizoduve_itemDetails& item, Receiver<bool> answered) {
    if (!CanChange()) return;
    Begin(std::move(answered), item.price);
    paying.Start(Pay(ToBuy(item)));
}

Task<> Derizoduve_PlayerData::Pay(ItemStruct item) {
    if (!co_await RewardPost::Instance()->WaitForBalance()) co_return DetailsResult(Failure());
    hold.emplace();
    Backend().PostDerizoduveItemTransaction({std::move(item)}, Receiver(this, &Derizoduve_PlayerData::DetailsResult));
}

void Derizoduve_PlayerData::Show(const Derizoduve_itemDetails& item, Receiver<bool> answered) {
    if (!CanChange()) return;
    Begin(std::move(answered));
    Backend().SendNewDerizoduveDisplayData({item.name, Skin, item.place},
                                           Receiver(this, &Derizoduve_PlayerData::DetailsResult));
}

void Derizoduve_PlayerData::Eat(const Derizoduve_itemDetails& food, Receiver<bool> answered) {
    if (!CanChange()) return;
    Begin(std::move(answered));
    Backend().SendDerizoduveFoodData(food.name, Receiver(this, &Derizoduve_PlayerData::DetailsResult));
}

void Derizoduve_PlayerData::ChangeForm(int phase, Receiver<bool> answered) {
    if (!CanChange()) return;
    Begin(std::move(answered));
    Backend().PostDerizoduveEvolutionState({.evolution_phase = phase, .evolution_change = true},
                                           Receiver(this, &Derizoduve_PlayerData::DetailsResult));
}

void Derizoduve_PlayerData::DetailsResult(const Reply<DerizoduveDetails>& reply) {
    hold.reset();
    isChanging = false;
    LoadingOverlay::Hide();
    const bool hasHappened = reply.Value() != nullptr;
    if (hasHappened) {
        localCachedData.nubo_token_balance -= priceOfChange;
        Take(*reply.Value());
    }
    std::exchange(changeAnswered, {})(hasHappened);
    if (hasHappened) return Changed.Raise();
    if (reply.Failure().Why == Failure::Reason::Refused) {
        GlobalUIController::ShowTextAlert(Key("_Derizoduve_Refused"));
    }
    isSure = false;
    ReadAgain();
}

void Derizoduve_PlayerData::Evolve() {
    evolvedTo = ++localCachedData.derizoduve.evolution_phase;
    evoStateValidBrush = 0;
    Backend().PostDerizoduveEvolutionState({.evolution_phase = evolvedTo, .evolution_change = false}, {});
}

void Derizoduve_PlayerData::AddCoins() {
    constexpr int gift = 10;
    localCachedData.nubo_token_balance += gift;
    RewardPost::Instance()->AddTokens(gift);
    Changed.Raise();
}

}  // namespace App
