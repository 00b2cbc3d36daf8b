#pragma once

#include <array>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class Image;
class ScrollView;
}  // namespace Engine

namespace App {

// All games in two drawers: from three years on, and from six. The one that suits the child is open.
class GamesMenu final : public Widget {
public:
    void ShowGamesPage();

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Drawer {
        Button* Header = nullptr;
        Image* Arrow = nullptr;
        Box* Content = nullptr;
        float Height = 0;  // when it is open
        bool IsOpen = false;
        float Share = 0;  // how far it is open, from 0 to 1
    };

    Drawer MakeDrawer(int age, const std::vector<AppState>& games);
    void Arrange();

    ScrollView* miniGameArea = nullptr;
    std::array<Drawer, 2> drawers;
};

}  // namespace App
