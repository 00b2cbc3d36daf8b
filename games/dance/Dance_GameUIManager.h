#pragma once

#include <array>
#include <string>

#include "app/shell/AppState.h"
#include "engine/ui/Look.h"
#include "games/dance/Dance_LogicSystem.h"

namespace App {

// What lies over the stage while somebody dances: the arrow that shows the side, the time, and for
// each player its name, coins, super meter and stars, and a word when the brush is not where it
// should be.
//
// Players count from 1.
class Dance_GameUIManager final : public Component {
public:
    explicit Dance_GameUIManager(int players) : players(players) {}

    static const std::array<Color, SideCount>& GetSideColors();
    static Color ColorOf(Direction side) { return ForSide(GetSideColors(), side); }

    // What fills it: the share of its width says how near the next super move is.
    static Image& PutSuperMeter(Ground ground, const Place& place);

    // Turns the arrow. What it shows counts once it has arrived.
    void UpdateArrow(Direction side);
    Event<Direction> ArrowTurned;
    void ShowInterval(float share) const { ring->FillAmount = share; }

    // What is to be counted down; 0 says that it begins.
    void ShowCountdown(int number) const;
    void ShowTimeLeft(float seconds);

    void ShowName(int player, const std::string& name) const;
    void ShowPlayer(int player, const Dance_LogicSystem& logic);
    // One for each super move.
    void AddStar(int player);
    // Nothing takes the words away.
    void ShowAlert(int player, Wording text) const;

    // A token has been won.
    void ShowToken() const;

    // How a side is brushed, or what the super meter is for; see the texts for its number.
    void ShowLesson(int id, Direction side);
    void HideLesson();

    Event<> QuitWanted;

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Panel {
        Label* Name = nullptr;
        Label* Coins = nullptr;
        Image* Super = nullptr;
        std::array<Image*, Dance_LogicSystem::SuperCount> Stars{};
        std::size_t StarCount = 0;
        int ShownCoins = 0;
        Label* Alert = nullptr;
    };

    void PutArrow();
    void PutButtons();
    void PutPlayer(int player);
    Label& PutNotice(const Place& place) const;
    static void Pop(Label& label, Wording text);
    void TurnArrow();
    void Arrive();
    Panel& PanelOf(int player) { return panels[static_cast<std::size_t>(player - 1)]; }

    const int players;
    Box* arrowArea = nullptr;
    Image* arrow = nullptr;
    Image* pulse = nullptr;
    Image* ring = nullptr;
    Label* time = nullptr;
    Label* countdown = nullptr;
    Label* notice = nullptr;  // how little time is left
    Canvas* canvas = nullptr;
    Ref<GameObject> lesson;
    std::array<Panel, 2> panels{};

    Direction target = Direction::NONE;
    float turnSeconds = 0;
    float fromAngle = 0;
    float seconds = 0;
    int shownSeconds = 0;
};

}  // namespace App
