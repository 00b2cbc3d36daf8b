#pragma once

#include <functional>
#include <optional>
#include <string_view>
#include <utility>
#include <vector>

#include "app/account/BackendClient.h"
#include "app/account/Delivery.h"
#include "app/account/PetRecords.h"
#include "app/session/RewardPost.h"
#include "engine/core/Event.h"
#include "engine/scene/Receiver.h"
#include "engine/scene/SingleInstance.h"
#include "games/pet/Derizoduve_ItemLibrary.h"

namespace App {

// The pet of the child that plays: what it has, shows, eats and can pay. It lives as long as the app is
// in this game.
//
// All of that belongs to the backend; here is what it answered last. One thing changes at a time, and
// a change that brought no answer may have happened all the same: then the record is read again, and
// until that succeeds nothing is sold or eaten.
class Derizoduve_PlayerData final : public SingleInstance<Derizoduve_PlayerData> {
public:
    const Derizoduve_ItemLibrary itemLibrary = Derizoduve_ItemLibrary::Read();

    // Reads everything anew; Ready follows, or Failed with the code of what went wrong.
    void RefreshProfileData();
    bool IsReady() const { return isReady; }
    Event<> Ready;
    Event<std::string_view> Failed;

    // Reads the record again, while the home stays open; Changed follows.
    void ReadAgain();
    Event<> Changed;  // things, food, tokens or gifts

    const DerizoduveDetails& GetPet() const { return localCachedData.derizoduve; }
    const DerizoduveGetRewardList& GetRewards() const { return localCachedData.rewards; }
    // Of the day on which the gifts were read; they are old on the next one.
    bool AreRewardsOfToday() const;
    // A list that the gift page has read by itself.
    void Take(const DerizoduveGetRewardList& rewards);
    int GetOwnedCoins() const { return localCachedData.nubo_token_balance; }

    // The form that shows.
    int GetPhase() const { return GetPet().evolution_phase; }
    int GetHighestPhase() const;
    // Since the last form.
    int GetValidBrushings() const { return evoStateValidBrush; }
    int GetBrushingsNeeded() const;
    int GetEggPicture() const;

    bool Owns(const Derizoduve_itemDetails& item) const;
    bool IsShown(const Derizoduve_itemDetails& item) const;
    // What shows in an area; nothing where the pet has nothing.
    const Derizoduve_itemDetails* GetShown(itemType type) const;
    // What there is to eat, in the order in which it came, and how much of each.
    using Food = std::pair<const Derizoduve_itemDetails*, int>;
    std::vector<Food> GetFood() const;

    // Each tells whether it has happened. Without an answer the child hears why.
    void Buy(const Derizoduve_itemDetails& item, Receiver<bool> answered);
    void Show(const Derizoduve_itemDetails& item, Receiver<bool> answered);
    void Eat(const Derizoduve_itemDetails& food, Receiver<bool> answered);
    void ChangeForm(int phase, Receiver<bool> answered);
    // Whether one of these can begin now; otherwise it does what is needed for that.
    bool CanChange();
    // Whether there are enough tokens, also of those that came in meanwhile. If not, the child hears so.
    Task<bool> CanPay(int price);

    // A new form. Nobody waits for the backend, which hears of it sooner or later.
    void Evolve();
    // Ten tokens, for testers.
    void AddCoins();

    void OnFrame() override;

private:
    void OnFirstCreated() override;
    void RetrieveDerizoduveDataResult(const Reply<DerizoduveProfileData>& reply);
    void SendNewDerizoduveDataResult(const Reply<DerizoduveDetails>& reply);
    void GetDerizoduveBrushingDatesDataResult(const Reply<std::vector<DerizoduveBrushDates>>& reply);
    void Read();
    void StopWaiting();
    void ReadAgainResult(const Reply<DerizoduveProfileData>& reply);
    void Take(const DerizoduveProfileData& data);
    void Take(const DerizoduveDetails& pet);
    std::vector<ItemStruct> MissingDefaults() const;
    const DerizoduveDetails::itemDetails* FindRecord(std::string_view name) const;

    // What happens every few moments doesn't darken the page.
    enum class Wait { Seen, Unseen };
    using Request = std::function<void(ReplyTo<DerizoduveDetails>)>;
    void Change(Request request, Receiver<bool> answered, Wait wait = Wait::Seen, int price = 0);
    Task<> Send(Request request);
    void DetailsResult(const Reply<DerizoduveDetails>& reply);

    DerizoduveProfileData localCachedData;
    WallTime lastSyncTime;
    int evoStateValidBrush = 0;
    int evolvedTo = 0;  // in this visit
    bool isReady = false;
    bool isSure = true;  // that the record is what the backend holds
    bool isReading = false;
    bool isReadingAwaited = false;  // by the child
    float untilTold = 0;            // that it takes too long
    Patience patience;
    bool isChanging = false;
    int priceOfChange = 0;
    float untilRing = 0;  // of a change that waits unseen
    Receiver<bool> changeAnswered;
    std::optional<RewardPost::Hold> hold;  // while something changes
    TaskScope changes;
};

}  // namespace App
