#pragma once

#include <vector>

namespace Engine {
class Box;
}

namespace App {

// The numbers of what the menu explains; the text is "_MenuTutorial_" and the number.
enum class MenuTutorial {
    Connect = 0,
    Coach = 4,
    BrushMemory = 12,
    DragBrushings = 14,
    Game = 15,
    Settings = 17,  // says nothing, only shows
};

bool IsMenuTutorialViewed(MenuTutorial step);

// Whether a finger would meet it: nothing lies over its middle.
bool IsReachable(const Engine::Box& target);

// Explains a part of the menu, once on each phone. While something else is being explained, it
// waits for another time.
//
//     ShowMenuTutorial(MenuTutorial::Game, tile.GetBox());
void ShowMenuTutorial(MenuTutorial step, Engine::Box& target);
// Several things about the same part, one after the other.
void ShowMenuTutorials(std::vector<MenuTutorial> steps, Engine::Box& target);

}  // namespace App
