#pragma once

#include "app/shell/GenericPopupController.h"
#include "app/shell/Namespace.h"
#include "engine/core/Task.h"
#include "engine/ui/Look.h"

namespace Engine {
class PageStack;
}

namespace App {

// The first scene of a bigger game; every game has it without doing anything for it. Its look is
// that of WorldGameParts.
//
// Inside the kids' app the game starts at once with the child that plays there. In an edition of its
// own somebody signs in first, and every child finds its face in the list. The children are brought
// up to date once in each visit.
class GameLogin final : public Component {
public:
    void OnStart() override;

private:
    void PutGround(const Canvas& canvas) const;
    Label& PutHeader(Ground page, Wording title);
    Task<> PlayMusic(std::string name);
    static void Uncover();

    void SignIn();
    void Begin();

    void Sync();
    Task<> ShowSync();
    static Task<> UntilSynced(bool (*isEnough)());
    void EndSync();
    Task<> TellFailure();
    void SyncAgain(PopupAnswer answer);
    Task<> SyncUnasked();

    void AskForPlayers();
    void StartFor(int players);
    Task<> StartWithActiveChild();

    void ShowChildren(Wording title = {});
    Task<> MakeChild();
    void ShowNewChild() const;
    void Start();
    void GoBack();

    PageStack* pages = nullptr;
    bool hasFailed = false;  // the last sync, and nobody knows it yet
    bool isUnasked = false;  // the present one
    TaskScope starting;
};

void BuildGameLogin(GameObject& root);

}  // namespace App
