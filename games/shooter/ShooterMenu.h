#pragma once

#include <functional>

#include "games/frame/GoalsPage.h"
#include "games/shooter/Shooter.h"

namespace Engine {
class PageStack;
}

namespace App {

class LevelStrip;

// The menu of a shooting game: the child's hero, the places to choose from, and
// ways to what the child has reached. The play button between the brushes
// begins.
//
// What the last round has brought is shown first.
class ShooterMenu final : public Component {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    Task<> Build();
    void PutPage(Ground page);
    void PutHero(Ground page);
    void ShowHero();
    void PutButtons(Ground page);
    Button& PutSign(Ground page, float x, const char* icon, void (ShooterMenu::*open)());
    void PutPlaces();
    void NotePlace(int place);
    bool IsOpen(int place) const;
    int GetLastOpenPlace() const;
    void ShowNews();
    void AskForStars(PopupAnswer);

    void OpenGoals();
    void OpenStats();
    void OpenEditor();
    void OpenSettings();
    void OpenLanguages();
    void OpenTutorial(std::function<void()> afterwards);
    Task<> Explain(std::function<void()> afterwards);
    void ShowHowToPlay() { OpenTutorial({}); }
    // A sheet over the page, with a way out; as high as told.
    void OpenSheet(float height, Wording title, const std::function<void(Box& sheet)>& build);

    void TapPlace(int place) const;
    bool RefusesTap() const;
    void Start();
    void ShowTip();
    void EnterLevel();
    void Leave();

    const Shooter& game = ShooterVisit::Current();
    PageStack* pages = nullptr;
    LevelStrip* strip = nullptr;
    GoalsPage* goals = nullptr;
    Button* goalsButton = nullptr;
    Button* parentsButton = nullptr;
    Box* hero = nullptr;
    bool isSeason = false;
    bool isBrushNoted = false;
    bool isMoving = false;  // the places
    bool isEntering = false;
    bool isExplaining = false;  // soon
};

// Boy or girl, for everybody who makes or changes a child.
void PutHeroChoice(Ground ground, ShooterChild& child, std::function<void()> changed);

}  // namespace App
