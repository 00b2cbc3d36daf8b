#pragma once

#include "app/menu/MenuPages.h"
#include "engine/scene/GameObject.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
}

namespace App {

// The first page of the kids' app: the login lies over it, and once somebody is signed in it leads
// to the menu.
class HomePageController final : public Widget {
public:
    void StartGamesMenu();

private:
    void Build();
    void OpenMainMenu(MenuPage target);

    Button* playButton = nullptr;
    Button* statsButton = nullptr;
};

// The scene of the login, with what follows it.
void BuildHome(GameObject& root);

}  // namespace App
