#pragma once

#include <vector>

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "games/frame/LevelRules.h"

namespace App {

// What opens the next level: its number, and a row for each goal with how far the child has come.
//
//     page.Put<GoalsPage>(Fill()).Show(child.level, isTop, {{GetPicture("icons/calendar"), Key("_RW2"), days}});
class GoalsPage final : public Widget {
public:
    struct Goal {
        Sprite Picture;
        Wording Text;
        GoalProgress Progress;
        bool IsNew = false;  // reached in the round before
    };

    const char* LevelName = "_LevelUp_Level";  // its key: what the game calls a level

    void Show(int level, bool isTopLevel, std::vector<Goal> goals);
    void Hide();
    bool IsShown() const { return bool(sheet); }
    Event<> Closed;
    Event<int> Pressed;  // the row of a goal

private:
    void PutGoal(Ground ground, const Goal& goal, float top, int number);
    void Close();

    Ref<GameObject> sheet;
};

// The cheer for a new level, over everything.
void ShowLevelUp(Sprite picture, Receiver<PopupAnswer> closed = {}, Wording text = Key("_LevelupPopupText"));

}  // namespace App
