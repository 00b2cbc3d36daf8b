#pragma once

#include <string>
#include <vector>

#include "app/account/PetRecords.h"
#include "app/account/RewardRecords.h"
#include "engine/core/Event.h"
#include "engine/core/Time.h"
#include "engine/scene/Reply.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Tokens of a child or, without a child, finished jigsaws.
struct RewardParcel {
    std::string child;  // its id on the backend, or its name while it has none
    int waiting = 0;
    int sent = 0;        // without an answer yet
    std::string before;  // what the backend showed when it was sent
};
JSON_RECORD(RewardParcel, child, waiting, sent, before)

// What children have earned, on its way to the backend, which has to book it once.
//
// A reward has no number by which the backend could know it again. So what is there already is read
// before: if an answer is lost, that tells whether the reward was booked. Until then it stays on the
// phone.
class RewardPost final : public SingleInstance<RewardPost> {
public:
    void AddTokens(int tokens);  // for the child who plays
    void AddJigsaw() { Add("", 1); }
    Event<> JigsawBooked;

    void OnFrame() override;

private:
    void OnFirstCreated() override;
    void FindUnsent(std::vector<std::string>* unsent);
    void Add(const std::string& child, int count);
    void BalanceRead(const Reply<DerizoduveProfileData>& reply);
    void JigsawsRead(const Reply<JigsawPuzzlesJSON>& reply);
    void Send(const std::string& shown);
    void TokensTaken(const Reply<int>& reply) { reply.Value() ? Booked() : Failed(reply.Failure()); }
    void JigsawTaken(const Reply<std::string>& reply) { reply.Value() ? Booked() : Failed(reply.Failure()); }
    void Booked();
    void Failed(const Failure& failure);
    void TryLater(const Failure& failure);
    void Save() const;

    std::vector<RewardParcel> parcels;  // the first one is on its way
    bool isBusy = false;
    SteadyTime nextTry{};
};

}  // namespace App
