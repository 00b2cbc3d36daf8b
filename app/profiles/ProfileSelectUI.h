#pragma once

#include <array>
#include <string>
#include <vector>

#include "app/account/ProfileInfo.h"
#include "app/profiles/ProfileIcon.h"
#include "app/shell/GenericPopupController.h"
#include "engine/scene/Reply.h"

namespace App {

class MXNameEditor;

// Who is brushing? The children as tiles. Parents, after the gate for grown-ups, can also change
// and delete them here, and give the brush a name.
//
// The backend knows children by their names. What is changed there comes back with the next
// answer that lists all children; until then the phone keeps what it has. It lies on a PageStack.
class ProfileSelectUI final : public Widget {
public:
    static constexpr int TileCount = 6;

    // Asks the backend for the children when that is more than a quarter of an hour ago.
    void ShowProfileSelect();
    // Where there is no child yet, the pages for one open by themselves, once.
    bool OffersFirstChild = true;
    Event<> Chosen;  // the active profile is set

    void ShowEditMode(bool show);

    // The pages on which a child is made or changed, for an empty slot or one with a child.
    void ShowEditWindow(int slot);
    // Brings this phone and the backend together.
    void SyncAndRefreshProfiles();

    void OnCreated() override;
    void OnDisabled() override;

private:
    void UpdateProfileUI();
    void OfferFirstChild();
    float RowAt(int row) const;
    void PlaceMascot(int shownTiles);
    void GreetBack();
    void ProfileButtonReturn(ProfileIcon::ProfileIntent intent, int slot);
    void SelectProfile(int slot);
    void ButtonAction_ToggleEditMode();
    void AgeGateReturn(bool hasPassed);
    void AskToDelete(int slot);
    void DeleteProfileConfirm(PopupAnswer answer);
    void DeleteProfileResult(const Reply<std::vector<ProfileInfo>>& reply);
    void OpenEditWindow(int slot);
    void ChildRead(const Reply<ProfileInfo>& reply);
    void OnSynced(bool isAnswered);

    std::array<ProfileIcon*, TileCount> profileIcons{};
    Vector2 cell;              // of a tile
    Button* mascot = nullptr;  // waves, and is glad about a tap
    Button* editButton = nullptr;
    MXNameEditor* nameEditor = nullptr;
    bool isEditing = false;
    bool isSyncing = false;
    std::string toDelete;  // the key of a child, while somebody is asked or the backend works
};

}  // namespace App
