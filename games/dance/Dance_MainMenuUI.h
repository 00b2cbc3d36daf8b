#pragma once

#include <array>

#include "engine/core/Task.h"
#include "engine/ui/Look.h"
#include "games/dance/Dance_BackGroundManager.h"
#include "games/dance/Dance_Dancer.h"
#include "games/dance/Dance_LogicSystem.h"

namespace Engine {
class PageStack;
}

namespace App {

class Dance_EditMenu;

// The stages to choose from, one a swipe from the next, each with its song; on it stand those who are
// about to dance, and copy their brushes already.
//
// From here it goes to the wardrobe, to the medals and on the stage.
class Dance_MainMenuUI final : public Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    struct Dancer {
        Dance_Dancer* Figure;
        Dance_LogicSystem Logic;
    };

    void PutDancers();
    Task<> ShowNews();
    void CountStart();
    void OpenStart();
    void PutStageArrows(Ground page);
    void PutPlayers(Ground page);
    void PutWays(Ground page);
    void ShowDancers(bool areSeen);
    void OpenDueEdit();
    void OpenEdit();
    Task<> ExplainWardrobe(Box& purse, const Dance_EditMenu& menu);
    void CloseEdit();
    void OpenRewards();
    void OpenTutorial();
    void OpenRaffle();

    // Only one child can swipe: two would be at odds.
    void BeginSwipe();
    void Swipe(const Finger& finger);
    // To the next one or the one before, if there is one.
    void Step(int way);
    void GoToStage(int stage);
    Task<> PlaySong(int ofStage);
    static Dance_BrusherProfile& GetChooser();
    Task<> RemindOfWardrobe();
    void SwitchPlayers();
    bool RefusesTap() const;
    void StartGame();
    static Task<> GoOnStage();
    void ReturnToLogin();

    PageStack* pages = nullptr;
    Dance_BackGroundManager* stage = nullptr;
    std::vector<Dancer> dancers;
    std::array<Label*, 2> names{};
    GameObject* lock = nullptr;
    std::array<Button*, 2> arrows{};
    Button* wardrobe = nullptr;
    Ref<Dance_EditMenu> edit;  // while it is open
    GameObject* medals = nullptr;
    int shownStage = 0;
    float swiped = 0;  // pixels; since the finger came down
    bool isSwipeReady = true;
    float seconds = 0;
    bool isLeaving = false;
};

}  // namespace App
