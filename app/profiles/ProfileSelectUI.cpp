/*
 * Shows the children as a grid of tiles and turns taps on them into choosing, creating, editing or
 * deleting a child. A slot is both the number of a tile and an index into GameData's Profiles, and
 * it holds until UpdateProfileUI sorts them again; what has to wait for an answer therefore finds
 * its child by name or key. ShowProfileSelect draws at once or starts a sync first, after which
 * OnSynced draws. Changes that need the backend check the connection before they begin.
 */
#include "app/profiles/ProfileSelectUI.h"

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/profiles/ChildLookup.h"
#include "app/profiles/GameData.h"
#include "app/profiles/MXNameEditor.h"
#include "app/profiles/NewEditProfileScript.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Texts.h"
#include "app/shell/UIAnimator.h"
#include "engine/core/Loop.h"
#include "engine/graphics/Pictures.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"

namespace App {

namespace {

// Room for the edit button and the name editor, which are 120 high and stand 20 above the edge.
constexpr float BottomHeight = 150;
constexpr Duration SyncInterval = 15min;

// Profiles also holds empty slots, so its size doesn't tell whether there is a child.
bool IsSomebodyHere() {
    return std::ranges::any_of(GameData::Instance()->Profiles, &BrusherProfile::Alive);
}

}  // namespace

void ProfileSelectUI::OnCreated() {
    Box& tiles = Put<Box>(Fill({.Left = 20, .Bottom = BottomHeight, .Right = 20, .Top = 10}));
    // Two columns and three rows, for the six tiles. An area of 1000 by 1500 gives cells of 500 by
    // 500, and the limit below makes the tiles 440 by 440.
    cell = tiles.GetSize() / Vector2(2, 3);
    const Vector2 size{std::min(cell.X - 40, 440.0f), std::min(cell.Y - 30, 440.0f)};
    for (int i = 0; i < TileCount; ++i) {
        // On a wide screen the columns don't drift apart: the distance of their centres is at most
        // a tile's width and 100. With cells 700 wide and tiles of 440 it is 540, so they stand at
        // -270 and 270.
        const Vector2 place{(static_cast<float>(i % 2) - 0.5f) * std::min(cell.X, size.X + 100), RowAt(i / 2)};
        profileIcons[i] = &tiles.Put<ProfileIcon>(At(Anchor::Center, place, size));
        profileIcons[i]->Object().SetActive(false);  // until it is known who they are
        profileIcons[i]->Answered.Add(this, &ProfileSelectUI::ProfileButtonReturn);
    }
    mascot = &tiles.Put<Button>(At(Anchor::Center, {}, {}));
    Image& figure = PutNubo(*mascot, Fill(), "waving");
    figure.Object().Transform.SetAngle(-3);
    Tween::Turn(figure.Object(), 6, 0.9f).SetLoops(Tween::Forever, LoopKind::BackAndForth);
    mascot->Clicked.Add(this, &ProfileSelectUI::GreetBack);
    editButton = &PutIconButton(*this, At(Anchor::BottomRight, {-30, 20}, {120, 120}), GetPicture("icons/parents"));
    editButton->Object().Name = "EditProfiles";
    editButton->Clicked.Add(this, &ProfileSelectUI::ButtonAction_ToggleEditMode);
    // The 210 are 30 to the left, a gap of 30, and the edit button's 120 with its margin of 30.
    nameEditor = &Put<MXNameEditor>(At(Anchor::BottomLeft, {30, 20}, {GetBox().GetSize().X - 210, 120}));
    nameEditor->Done.Add(this, [this] { ShowEditMode(false); });
    ProfileSync::Instance()->SyncedAll.Add(this, &ProfileSelectUI::OnSynced);
}

float ProfileSelectUI::RowAt(int row) const {
    // Counted from the middle of the grid: row 0 is one cell above it, row 1 on it and row 2 one
    // cell below.
    return static_cast<float>(1 - row) * cell.Y;
}

// In a small family there is room below the tiles.
void ProfileSelectUI::PlaceMascot(int shownTiles) {
    // Rounded up, as a single tile also takes a row: 3 tiles make 2 rows. From 5 tiles on the
    // third row is in use and the mascot hides. With two rows it gets the place of the third, with
    // one it is bigger and stands closer to the middle.
    const int rows = (shownTiles + 1) / 2;
    mascot->Object().SetActive(rows < 3);
    const float height = rows < 2 ? 600 : cell.Y * 0.85f;
    mascot->GetBox().SetSize({height * 1.09f, height});
    mascot->GetBox().SetPosition({0, rows < 2 ? -cell.Y * 0.6f : -cell.Y});
}

void ProfileSelectUI::GreetBack() {
    GlobalSoundManager::PlayButtonSound(true);
    // The picture that OnCreated put into the button. Another child put in before it would pop
    // instead.
    Box& figure = *mascot->Object().Child(0).Get<Box>();
    UIAnimator::Pop(figure, 0.5f, 0.9f, 1.12f);
}

void ProfileSelectUI::OnDisabled() {
    // GameData may be gone by the time the page is switched off, so its instance is checked first.
    // The account remembers the player by name, and that may have changed while the page was open.
    const BrusherProfile* active = GameData::Instance() ? GameData::Instance()->GetActiveProfile() : nullptr;
    if (active != nullptr) UserAccount::Instance()->SetActiveProfile(active->displayName);
}

void ProfileSelectUI::ShowProfileSelect() {
    ShowEditMode(false);
    // A LastSync that was reset to Instant() counts as old too, so resetting it is how others ask
    // for a sync the next time this is shown.
    const bool isOld = Loop::Current().UtcNow() > GameData::Instance()->LastSync + SyncInterval;
    if (isOld && AppStartHook::Current().HasInternetConnection()) {
        SyncAndRefreshProfiles();
    } else {
        UpdateProfileUI();
        OfferFirstChild();
    }
}

void ProfileSelectUI::UpdateProfileUI() {
    GameData& data = *GameData::Instance();
    data.SortProfileData();
    const int slots = std::min(TileCount, static_cast<int>(data.Profiles.size()));
    const auto isAlive = [&data](int slot) { return data.Profiles[static_cast<std::size_t>(slot)].Alive; };
    int shownTiles = 0;
    for (int slot = 0; slot < TileCount; ++slot) {
        ProfileIcon& icon = *profileIcons[slot];
        // With two children, slots 0 and 1 show them and slot 2 is the place for a new one,
        // because slot 1 is taken; slot 3 is hidden. This needs the children at the front, since
        // one behind an empty slot would be hidden.
        const bool isShown = slot < slots && (slot == 0 || isAlive(slot - 1));  // one place for a new child
        icon.Object().SetActive(isShown);
        if (!isShown) continue;
        ++shownTiles;
        isAlive(slot) ? icon.SetIcon(slot) : icon.SetEmptyProfile(slot);
        icon.Object().Transform.SetScale(0.8f);
        Tween::Scale(icon.Object(), 1, 0.25f).SetDelay(0.04f * static_cast<float>(slot));
    }
    PlaceMascot(shownTiles);
}

void ProfileSelectUI::OfferFirstChild() {
    // The offer is used up only when nobody is here; as long as there are children it is kept.
    if (!IsSomebodyHere() && std::exchange(OffersFirstChild, false)) ShowEditWindow(0);
}

void ProfileSelectUI::ProfileButtonReturn(ProfileIcon::ProfileIntent intent, int slot) {
    using enum ProfileIcon::ProfileIntent;
    switch (intent) {
        case SELECT:
            ShowEditMode(false);
            SelectProfile(slot);
            break;
        case DELETE:
            AskToDelete(slot);
            break;
        case CREATE:
        case EDIT:
            ShowEditWindow(slot);
            break;
    }
}

void ProfileSelectUI::SelectProfile(int slot) {
    GlobalSoundManager::PlayButtonSound(true);
    GameData::Instance()->ActiveProfileIndex = slot;
    UserAccount::Instance()->SetActiveProfile(GameData::Instance()->GetActiveProfile()->displayName);
    Chosen.Raise();
}

void ProfileSelectUI::ButtonAction_ToggleEditMode() {
    // Leaving needs neither a connection nor the gate for grown-ups; entering needs both.
    if (isEditing) {
        GlobalSoundManager::PlayButtonSound(true);
        return ShowEditMode(false);
    }
    if (!AppStartHook::Current().HasInternetConnection()) {
        GlobalSoundManager::PlayButtonSound(false);
        GlobalUIController::ShowInternetConnectionError();
        return;
    }
    GlobalSoundManager::PlayButtonSound(true);
    GlobalUIController::GenericAgeRequest(Receiver(this, &ProfileSelectUI::AgeGateReturn));
}

void ProfileSelectUI::AgeGateReturn(bool hasPassed) {
    GlobalSoundManager::PlayButtonSound(hasPassed);
    ShowEditMode(hasPassed);
}

void ProfileSelectUI::ShowEditMode(bool show) {
    isEditing = show;
    for (ProfileIcon* icon : profileIcons) icon->ShowEditOptions(show);
    nameEditor->SetEditing(show);
}

void ProfileSelectUI::ShowEditWindow(int slot) {
    if (!AppStartHook::Current().HasInternetConnection()) return GlobalUIController::ShowInternetConnectionError();
    const BrusherProfile& child = GameData::Instance()->Profiles[static_cast<std::size_t>(slot)];
    if (!child.Alive) {
        // With no child here and no sync that has succeeded, the slot isn't opened yet. The offer
        // is renewed and a sync started, then OnSynced leads back here through OfferFirstChild.
        // LastSync is set by then, so the pages open and no second sync begins. After a failed
        // sync with nobody here, OnSynced shows the error and the offer waits.
        if (IsSomebodyHere() || GameData::Instance()->LastSync != Instant()) return OpenEditWindow(slot);
        // The family may have children whom this phone hasn't heard of yet, and one of them this name.
        OffersFirstChild = true;
        return SyncAndRefreshProfiles();
    }
    // Lets OnSynced redraw the tiles after the next full sync, even if that is started elsewhere.
    isSyncing = true;
    ChildLookup::Instance()->Ask(child.displayName, Receiver(this, &ProfileSelectUI::ChildRead));
}

void ProfileSelectUI::ChildRead(const Reply<ProfileInfo>& reply) {
    if (!reply.Value()) return GlobalUIController::ShowServerFailedResponseError("");
    GameData& data = *GameData::Instance();
    // Looked up by the name in the answer, as the profiles may have been sorted while it was on
    // its way. The pointer lies within Profiles, so its distance from the start is the slot.
    const BrusherProfile* child = data.GetProfileFromName(reply.Value()->name);
    if (child != nullptr) OpenEditWindow(static_cast<int>(child - data.Profiles.data()));
}

void ProfileSelectUI::OpenEditWindow(int slot) {
    Object().GetAbove<PageStack>()->Open(
        [this, slot](Box& page) { page.Put<NewEditProfileScript>(Fill(), slot, *this); });
}

void ProfileSelectUI::AskToDelete(int slot) {
    const BrusherProfile& child = GameData::Instance()->Profiles[static_cast<std::size_t>(slot)];
    toDelete = child.GetKey();
    GlobalUIController::AskToDelete(Key("_MainMenu_SelectProfile_Alert_Delete").With("%#NAME#%", child.displayName),
                                    Receiver(this, &ProfileSelectUI::DeleteProfileConfirm));
}

void ProfileSelectUI::DeleteProfileConfirm(PopupAnswer answer) {
    if (answer != PopupAnswer::Confirm) return;
    if (!AppStartHook::Current().HasInternetConnection()) {
        GlobalSoundManager::PlayButtonSound(false);
        GlobalUIController::ShowInternetConnectionError();
        return;
    }
    // A sync may have removed the child while the question was open; then there is nothing to do.
    const BrusherProfile* child = GameData::Instance()->GetProfileFromKey(toDelete);
    if (child == nullptr) return;
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->DeleteProfile(child->displayName, child->profileID,
                                                 Receiver(this, &ProfileSelectUI::DeleteProfileResult));
}

// The phone keeps the child until the backend has let it go.
void ProfileSelectUI::DeleteProfileResult(const Reply<std::vector<ProfileInfo>>& reply) {
    LoadingOverlay::Hide();
    if (reply.Value()) {
        UserAccount::Instance()->ProfileInfoResponse(reply);
        if (BrusherProfile* child = GameData::Instance()->GetProfileFromKey(toDelete)) *child = {};
        GameData::Instance()->SAVE();
    } else {
        GlobalSoundManager::PlayButtonSound(false);
        GlobalUIController::ShowServerFailedResponseError("");
    }
    // Also after a failure, as the child may be gone from the backend although its answer got
    // lost.
    SyncAndRefreshProfiles();
}

void ProfileSelectUI::SyncAndRefreshProfiles() {
    ShowEditMode(false);
    isSyncing = true;
    ProfileSync::Instance()->SyncAll();
}

void ProfileSelectUI::OnSynced(bool isAnswered) {
    // SyncedAll is raised for every full sync; those that this page isn't waiting for are passed
    // over.
    if (!std::exchange(isSyncing, false)) return;
    // With children here a failed sync counts as done, and the next one waits for the interval.
    // With nobody here LastSync is cleared, so the next visit asks again.
    const bool isFamilyKnown = isAnswered || IsSomebodyHere();
    GameData::Instance()->LastSync = isFamilyKnown ? Loop::Current().UtcNow() : Instant();
    UpdateProfileUI();
    // The tiles have just been filled anew and need their edit options back.
    ShowEditMode(isEditing);
    isFamilyKnown ? OfferFirstChild() : GlobalUIController::ShowServerFailedResponseError("");
}

}  // namespace App
