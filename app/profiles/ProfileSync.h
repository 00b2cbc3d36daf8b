#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/account/Delivery.h"
#include "app/account/MXAPI_GameDataModel.h"
#include "app/account/ProfileInfo.h"
#include "app/profiles/BrusherProfile.h"
#include "engine/core/Event.h"
#include "engine/scene/Reply.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Keeps what children have reached alike on this phone and on the backend.
//
// The family may play on several phones. So the backend's records are read before anything is sent,
// and what was added here since the last answer goes on top of them. One sync runs at a time; what
// changes meanwhile goes out with the next. Delivery.h tells how a lost answer is dealt with, and another
// phone that sends at the same time.
class ProfileSync final : public SingleInstance<ProfileSync> {
public:
    // Sends what the children have reached; without an answer, as soon as there is one.
    void Send();
    // Also takes over who was made or deleted on other phones. This can move children to other slots.
    // The loading ring shows meanwhile.
    void SyncAll();
    // The backend has accepted this name: for a new child in an empty slot, or for one that is here.
    void TakeName(BrusherProfile& child, const std::string& name);
    // Such a sync is over: whether the backend has answered.
    Event<bool> SyncedAll;
    // Both phones have bought the same, which counts once: asks what it costs. The child given owns
    // nothing else.
    Event<const BrusherProfile*, int*> BoughtTwice;

    void OnFrame() override;

private:
    using Record = MXAPI_GameDataModel::gameScoreSetJSON_MolarixApp;

    // What the backend had when it answered last, and what it was sent without an answer since. Nobody who is
    // alive there yet: it has never heard of the child.
    struct Known {
        BrusherProfile Answered;
        std::optional<BrusherProfile> Sent = {};
        // What has arrived lately, the newest last, and what the newest has brought.
        std::vector<Arrival> Arrivals = {};
        BrusherProfile Written = {};

        void TakeSent();
        void FindWrittenOver(const BrusherProfile& online);
    };

    void OnFirstCreated() override;
    void FindUnsent(std::vector<std::string>* unsent);
    void Begin();
    void RecordsRead(const Reply<std::vector<Record>>& reply);
    bool JoinNamesake(const std::string& name);
    void ChildrenListed(const Reply<std::vector<ProfileInfo>>& reply);
    void SendChanges();
    void ChangesSent(const Reply<std::vector<Record>>& reply);
    bool IsInDoubt() const;
    bool IsUnseen() const;  // whether another phone may still write over what has arrived
    bool IsUnsent();        // whether somebody has reached more than the backend knows
    void Finish(bool isAnswered);

    void TakeAll(const std::vector<Record>& records, bool isAnswerToChanges);
    void Take(const Record& record, bool isAnswerToChanges);
    Known& KnownOf(const BrusherProfile& child);
    void Save();

    std::vector<Known> known;
    // Keys of children:
    std::vector<std::string> changed;  // who have reached more than the backend knows
    std::vector<std::string> unseen;   // whom it didn't have when it was asked last
    Patience patience;
    bool isWanted = false;
    bool isFullWanted = false;
    bool isRunning = false;
    bool isFull = false;
};

}  // namespace App
