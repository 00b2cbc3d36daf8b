/*
 * Answers a question about a child in two steps: first all profiles are synchronised, then the
 * backend's list is read and searched. Ask stores the key and the receiver, OnSynced requests the
 * list, and ChildrenRead replies. There is room for one question, so a second Ask replaces one
 * that is still open.
 */
#include "app/profiles/ChildLookup.h"

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"

namespace App {

void ChildLookup::OnFirstCreated() {
    ProfileSync::Instance()->SyncedAll.Add(this, &ChildLookup::OnSynced);
}

void ChildLookup::Ask(const std::string& name, ReplyTo<ProfileInfo> receiver) {
    const BrusherProfile* child = GameData::Instance()->GetProfileFromName(name);
    // The key outlasts a new name that the sync may bring, once the child has an id.
    key = child != nullptr ? child->GetKey() : name;
    answer = std::move(receiver);
    ProfileSync::Instance()->SyncAll();
}

void ChildLookup::OnSynced() {
    // SyncedAll also reports syncs that weren't started from here; without a key there is nothing
    // to answer.
    if (key.empty()) return;
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->RetrieveProfiles(Receiver(this, &ChildLookup::ChildrenRead));
}

void ChildLookup::ChildrenRead(const Reply<std::vector<ProfileInfo>>& reply) {
    LoadingOverlay::Hide();
    UserAccount::Instance()->ProfileInfoResponse(reply);
    const BrusherProfile* child = GameData::Instance()->GetProfileFromKey(key);
    const std::string name = child != nullptr ? child->displayName : key;
    // Cleared before the answer, so that the receiver may ask again at once.
    key.clear();
    if (!reply.Value()) {
        answer(reply.Failure());
        return;
    }
    const auto record =
        std::ranges::find_if(*reply.Value(), [&name](const ProfileInfo& each) { return IsSameName(each.name, name); });
    // A child that isn't in the list is reported as a failure, like one of the request.
    record != reply.Value()->end() ? answer(*record) : answer(Failure{.Status = 404});
}

}  // namespace App
