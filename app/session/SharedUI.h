#pragma once

#include <array>
#include <vector>

#include "app/shell/AppState.h"
#include "app/shell/GenericPopupController.h"
#include "engine/core/Task.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Wording.h"

namespace Engine {
class Box;
class Image;
class Label;
class Widget;
}  // namespace Engine

namespace App {

class ScorePage;
class SideBars;

// What lies over every small game: time, score and the way out, a bar for each side of the mouth
// that empties while the side is brushed, words for the child, the countdown; and after the game
// the score page.
//
// The session drives it; games only choose what they want to have shown.
class SharedUI final : public SingleInstance<SharedUI> {
public:
    enum class UIPhase { GAME, NONE };

    // The sides as everything that has four places shows them, from left to right.
    static constexpr std::array BarOrder{Direction::LEFT, Direction::UP, Direction::DOWN, Direction::RIGHT};
    static constexpr int BarOf(Direction side) { return ForSide(std::array{1, 2, 0, 3}, side); }
    static Sprite SignOf(Direction side);

    // For games that show the time of day.
    static bool IsEvening();

    // GAME lays everything out for the game that the app is in.
    void SetUIPhase(UIPhase phase);

    // Players count from 0.
    void ShowBrushingProgressArea(bool show, int player);
    void UpdateDirectionBars(const std::array<float, SideCount>& brushedSeconds, int player);
    // Lets one bar pulse, to say: here! NONE calms all.
    void AnimateBrushAreaDirection(Direction side, int player);

    // In the second player's half of the screen, if it is for them.
    // With the sign of a side, if it is about one.
    void ShowBrushAlert(Wording text, int player = 0, Direction side = Direction::NONE);
    // 0 hides it.
    void ShowCountdown(int seconds);

    // Shows how the game is played to a child that doesn't know yet. Either way the countdown follows.
    void GameTutorialPopupCheck();
    // After a moment, in which the game celebrates.
    void ShowScorePage();

    void OnFrame() override;
    // Who closes the app has left the game, and keeps as much of it: what the score page brings, too.
    void OnQuit() override;

private:
    void OnFirstCreated() override;
    void PutTopRow();
    void PutValue(float place, const char* icon, Wording caption, Label*& value);
    void PutCaption(const Widget& below, Wording text);
    void HideAlerts() const;
    static Task<> HideLater(GameObject& shownAlert);
    Task<> ShowScorePageLater();
    void CloseTutorialPopup(PopupAnswer);
    void Quit();
    Task<> QuitGame();

    Box* game = nullptr;  // all that goes with a running game
    Image* topGround = nullptr;
    Box* topRow = nullptr;
    Label* time = nullptr;
    Label* score = nullptr;
    std::vector<Label*> captions;
    std::array<SideBars*, 2> bars{};
    struct Alert {
        Image* Panel = nullptr;
        Label* Text = nullptr;
        Image* Sign = nullptr;
        TaskScope Time;  // until it goes
    };
    std::array<Alert, 2> alerts;  // one for each player
    Label* countdown = nullptr;
    GenericPopupController* tutorial = nullptr;
    ScorePage* scorePage = nullptr;
    TaskScope celebration;
    int shownSeconds = -1;
    int shownScore = -1;
    bool isQuitting = false;
};

}  // namespace App
