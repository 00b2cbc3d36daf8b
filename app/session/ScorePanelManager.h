#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "app/shell/AppState.h"
#include "engine/ui/Look.h"

namespace App {

// One player's result, or what a child has reached in all: five bars, the score, coins that fly in
// and medals.
//
//     panel.CustomStart({.Name = child.displayName, .Bars = bars, .Score = 1200, .Coins = 12, .CoinTotal = 340});
class ScorePanelManager final : public Widget {
public:
    enum class MedalType { HIGHSCORE, WINNER, GOOD, LEVELUP, REWARD };
    static constexpr std::size_t MaxMedals = 4;
    static constexpr Vector2 Size{820, 980};

    struct Values {
        std::string Name;
        // All together, then up, down, left and right; each from 0 to 1.
        std::array<float, 5> Bars{};
        std::array<Color, SideCount> SideColors;
        // How near the next level is, above the others; only where a child looks back.
        std::optional<float> LevelShare = {};
        int Level = 0;
        int Score = 0;
        int Coins = 0;      // that are new
        int CoinTotal = 0;  // with them
        std::vector<MedalType> Medals = {};
    };

    // Without a time everything is there at once.
    void CustomStart(Values shown, float seconds = 2);
    bool IsFinished() const { return share >= 1; }
    Box& GetFirstMedal() const { return medals.front().Badge->GetBox(); }
    Event<> RewardPressed;  // the medal that leads to the reward

    void OnCreated() override;
    void OnFrame() override;

private:
    struct Bar {
        Box* Row;
        Image* Sign;
        Image* Filled;
    };
    struct Medal {
        Button* Badge;
        Image* Picture;
        Label* Name;
    };

    void PutBars();
    void PutBar(const Sprite& sign, Color tint, float angle = 0);
    void ShowBars();
    void PutMedals();
    void ShowMedals();
    void MoveCoins();
    void Show();

    Values values;
    float seconds = 0;
    float share = 1;  // of the animation

    Label* name = nullptr;
    Label* score = nullptr;
    Label* level = nullptr;
    Image* crown = nullptr;
    std::vector<Bar> bars;  // the level's first
    Box* coinRow = nullptr;
    Box* coinArea = nullptr;  // in it
    std::vector<Image*> coins;
    int coinsHeard = 0;
    Label* coinTotal = nullptr;
    std::array<Medal, MaxMedals> medals{};
};

}  // namespace App
