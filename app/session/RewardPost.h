#pragma once

#include <string>
#include <vector>

#include "app/account/Delivery.h"
#include "app/account/PetRecords.h"
#include "app/account/RewardRecords.h"
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "engine/scene/Reply.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Tokens of a child and the new form of its pet or, without a child, finished jigsaws.
struct RewardParcel {
    std::string child;  // its id on the backend, or its name while it has none
    int waiting = 0;
    int sent = 0;        // without an answer yet
    std::string before;  // what the backend showed when it was sent
    int phase = 0;       // to which the pet has grown

    bool IsEmpty() const { return waiting + sent + phase == 0; }
};
JSON_RECORD(RewardParcel, child, waiting, sent, before, phase)

// What children have earned, on its way to the backend, which has to book it once. Delivery.h tells how
// a lost answer is dealt with; until then a reward stays on the phone.
//
// Whether tokens have arrived, the balance tells. So nobody else changes it in the meantime:
//
//     if (co_await RewardPost::Instance()->WaitForBalance()) hold.emplace();  // until it is paid
class RewardPost final : public SingleInstance<RewardPost> {
public:
    // By its id on the backend, which no other child has; by its name while it has none.
    static std::string GetPlayingChild();

    void AddTokens(int tokens);  // for the child who plays
    void AddJigsaw() { Add("", 1); }
    Event<> JigsawBooked;
    Event<int> TokensBooked;  // for the child who plays; that is what it has now
    // The pet of the child who plays has grown: it does so only once.
    void AddGrowth(int phase);
    // To which form, if the backend has yet to hear of it; otherwise 0.
    int GetGrowth() const;

    // For what is on its way for the child who plays. False when nobody knows in time whether it has
    // arrived.
    Task<bool> WaitForBalance() const;
    // For as long as one exists, no tokens go out.
    class Hold {
    public:
        Hold() { ++Instance()->holds; }
        Hold(const Hold&) = delete;
        Hold& operator=(const Hold&) = delete;
        ~Hold() {
            if (Instance() != nullptr) --Instance()->holds;
        }
    };

    void OnFrame() override;

private:
    void OnFirstCreated() override;
    bool IsBalanceClear() const;
    void FindUnsent(std::vector<std::string>* unsent);
    void Add(const std::string& child, int count);
    RewardParcel& ParcelOf(const std::string& child);
    void NameRead(const Reply<std::string>& reply);
    void BalanceRead(const Reply<DerizoduveProfileData>& reply);
    void JigsawsRead(const Reply<JigsawPuzzlesJSON>& reply);
    // What the backend shows, and whether that is what it shows once the last sending has arrived.
    void Send(const std::string& shown, bool hasArrived);
    void GrowthTaken(const Reply<DerizoduveDetails>& reply);
    void TokensTaken(const Reply<int>& reply);
    void TokensArrived(int balance);
    void JigsawTaken(const Reply<std::string>& reply) { reply.Value() ? Booked() : Failed(reply.Failure()); }
    void Booked();
    void GoOn();
    void Failed(const Failure& failure);
    void TryLater();
    void Save() const;

    std::vector<RewardParcel> parcels;  // the first one is on its way
    std::string name;                   // of its child, on the backend
    bool isBusy = false;
    int holds = 0;
    Patience patience;
};

}  // namespace App
