#pragma once

#include <array>

#include "games/dance/Dance_BrusherProfile.h"
#include "games/figure/PlayerCharacterController.h"

namespace App {

// Turns what a child brushes into moves of its figure: arms high, knees low, steps to the side.
//
// A dancer keeps its move as long as the direction stays; left and right are the same move to
// different sides. All moves last whole beats, and begin where the song is.
class Dance_Dancer final : public Component {
public:
    static constexpr int SideMoveCount = 6;  // for up, for down, and to the sides

    // Two players share the number of their moves; one alone gets them by chance.
    explicit Dance_Dancer(PlayerCharacterController& figure, int sharedMove = -1)
        : figure(figure), sharedMove(sharedMove) {}

    void SetCharacterFromProfile(const Dance_BrusherProfile& profile);
    // NONE rests.
    void UpdateCharacterState(Direction target, float songSeconds);
    // The next of the super moves that the child knows, and its number.
    int PlaySuper();
    // One of them, to look at.
    void ShowMove(int move);
    void Greet();

    void OnFrame() override;

private:
    enum class Move { Up, Down, Side, Idle };

    void Perform(std::string_view move);
    void BuildPlaylist(const std::vector<int>& unlockedMoves);

    PlayerCharacterController& figure;
    const int sharedMove;
    Move current = Move::Idle;
    std::array<int, Dance_BrusherProfile::MoveCount> superPlaylist{};
    std::size_t superCounter = 0;
    float performing = 0;  // seconds that are left of what it does once
};

// Puts a dancer there; what it is made of covers everything with an order up to that one.
Dance_Dancer& PutDancer(GameObject& parent, Vector2 place, float scale, int order, int sharedMove = -1);

}  // namespace App
