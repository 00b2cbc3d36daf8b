/*
 * Shows a tick box for each child in the store and deletes the ticked ones after one confirmation.
 * The ticked list is both the selection and the queue of work: DeleteNext looks at its front, and
 * whichever way that child goes, it is taken off and DeleteNext is called again. A child with an
 * id goes to the account first, and only an answer with a value leads on to DeleteHere, which
 * removes it from this phone. Once the queue is empty, the list is built anew and the refused
 * names are told.
 */
#include "games/frame/DeleteChildrenPage.h"

#include <algorithm>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/GameData.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Texts.h"
#include "games/frame/ChildStore.h"
#include "games/frame/WorldGame.h"

namespace App {

namespace {

void Append(std::string& names, const std::string& name) {
    if (!names.empty()) names += ", ";
    names += name;
}

}  // namespace

void DeleteChildrenPage::OnCreated() {
    Put<Image>(Fill(), Palette::Sky);
    deleteButton = &PutButton(*this, At(Anchor::Bottom, {0, 40}, {500, 130}), Key("_DELETE"), Palette::Berry);
    deleteButton->Clicked.Add(this, &DeleteChildrenPage::Ask);
    ShowChildren();
}

// Tears the old list down and builds it from the store, so it serves on opening and after a run of
// deletions. Ticks are restored from the ticked list; the button is off without any and hidden
// when no child is left.
void DeleteChildrenPage::ShowChildren() {
    if (list) list->Destroy();
    Box& area = Put<Box>(Fill({.Bottom = 190, .Top = 30}));
    list = area.Object();
    Form form(area);
    const ChildStore& store = *ChildStore::Instance();
    for (int slot = 0; slot < store.Count(); ++slot) {
        const Ref<GameChild> child = store.Get(slot);
        const bool isTicked = std::ranges::find(ticked, child) != ticked.end();
        PutCheckBox(form, form.Next(100), child->GetDisplayName(), isTicked)
            .Changed.Add(this, [this, child](bool isOn) { Tick(child, isOn); });
    }
    deleteButton->IsInteractable = !ticked.empty();
    deleteButton->Object().SetActive(store.Count() > 0);
    if (store.Count() == 0) {
        area.Put<Label>(Fill({.Left = 60, .Right = 60}), Key("_ParentsMenu_NoChildren"), Texts::Centered)
            .FitBetween(28, 44);
    }
}

void DeleteChildrenPage::Tick(const Ref<GameChild>& child, bool isOn) {
    // Erasing first keeps a child from being in the list twice, however often it is reported as
    // ticked.
    std::erase(ticked, child);
    if (isOn) ticked.push_back(child);
    deleteButton->IsInteractable = !ticked.empty();
}

std::string DeleteChildrenPage::TickedNames() const {
    std::string names;
    for (const Ref<GameChild>& child : ticked) {
        if (child) Append(names, child->GetDisplayName());
    }
    return names;
}

void DeleteChildrenPage::Ask() {
    GlobalSoundManager::PlayButtonSound(true);
    if (!AppStartHook::Current().HasInternetConnection()) return GlobalUIController::ShowInternetConnectionError();
    GlobalUIController::AskToDelete(Key("_ParentsMenu_ConfirmDelete").With("%#NAMES#%", TickedNames()),
                                    Receiver(this, &DeleteChildrenPage::Confirm));
}

void DeleteChildrenPage::Confirm(PopupAnswer answer) {
    if (answer != PopupAnswer::Confirm) return;
    refused.clear();
    LoadingOverlay::Show();
    DeleteNext();
}

void DeleteChildrenPage::DeleteNext() {
    // A reference can be empty by the time an answer has come; it has to go before front() is
    // used.
    std::erase_if(ticked, [](const Ref<GameChild>& child) { return !child; });
    if (!ticked.empty()) {
        // The account has never heard of a child without an id.
        if (ticked.front()->parseID.empty()) return DeleteHere();
        return MolarixAPIHandler::Instance()->DeleteProfile(ticked.front()->GetDisplayName(), ticked.front()->parseID,
                                                            Receiver(this, &DeleteChildrenPage::DeleteProfileResult));
    }
    LoadingOverlay::Hide();
    ShowChildren();
    if (!refused.empty()) {
        GlobalSoundManager::PlayButtonSound(false);
        GlobalUIController::ShowTextAlert(Key("_ParentsMenu_DeleteFailed").With("%#NAMES#%", refused));
    }
    // A menu belongs to the child that plays.
    const bool isMenu = WorldGame::Instance()->GetCurrentScene() == WorldScene::Menu;
    // Deleting the child that plays leaves the menu without one, so the login opens; deleting
    // another leaves the scene as it is.
    if (isMenu && ChildStore::Instance()->GetActiveProfile() == nullptr) WorldGame::Open(WorldScene::Login);
}

void DeleteChildrenPage::DeleteProfileResult(const Reply<std::vector<ProfileInfo>>& reply) {
    if (reply.Value()) {
        UserAccount::Instance()->ProfileInfoResponse(reply);
        return DeleteHere();
    }
    if (ticked.front()) Append(refused, ticked.front()->GetDisplayName());
    ticked.erase(ticked.begin());
    DeleteNext();
}

// From the game and from the app, which may know it too.
void DeleteChildrenPage::DeleteHere() {
    ChildStore& store = *ChildStore::Instance();
    if (const int slot = store.SlotOf(ticked.front().Get()); slot >= 0) {
        GameData& app = *GameData::Instance();
        const GameChild& gone = store.Get(slot);
        // Without an id, the app's profile is looked up by the shown name. This has to come before
        // Remove, as gone refers to the child in the store.
        BrusherProfile* child = app.GetProfileFromKey(gone.parseID.empty() ? gone.GetDisplayName() : gone.parseID);
        if (child != nullptr) *child = {};
        app.SAVE();
        store.Remove(slot);
        store.SAVE();
    }
    ticked.erase(ticked.begin());
    DeleteNext();
}

}  // namespace App
