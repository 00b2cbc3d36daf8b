#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "games/paint/Paint_StartMenuManager.h"

namespace Engine {
class PageStack;
}

namespace App {

class GoalsPage;

// The menu of the paint game, with a page for each thing to do before and after painting.
class Paint_UIManager final : public Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    void Go(Paint_StartMenuManager::Way way);
    // A page with a button that leads back.
    void OpenPage(const std::function<void(Box& page)>& build);
    void GoBack();

    void ShowGoals();
    void PutSettings(Box& page);
    void ShowTutorial(bool leadsToLevel);
    void SelectPicture(int number);
    void LoadLevel();
    // What the last level has brought, or a friend who asks for colours.
    void ShowNews();
    Task<> LetFriendAsk();
    void AnswerFriend(PopupAnswer answer);

    PageStack* pages = nullptr;
    GoalsPage* goals = nullptr;
    bool isIDSaved = false;  // of the brush that is connected
};

void BuildPaintMenu(GameObject& root);

}  // namespace App
