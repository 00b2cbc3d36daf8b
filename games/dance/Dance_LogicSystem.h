#pragma once

#include <array>

#include "app/shell/AppState.h"

namespace App {

// The rule book of one dancer: what it dances, and what that is worth.
//
// The dancer follows the brush. Only while the child brushes the side that the stage shows do
// points and the super meter grow; a full meter is a super move, which has a bonus of its own.
class Dance_LogicSystem {
public:
    enum class SuccessState { GOOD, OK, BAD };  // the shown side, another one, none at all

    static constexpr float SuperSeconds = 1.5f;
    static constexpr int SuperCount = 12;
    static constexpr std::array<int, SuperCount> SuperMoveBonus{50, 50, 50, 50, 75, 75, 100, 100, 150, 175, 225, 400};

    // Longer sessions stretch the meter, so that each has as many supers and as many points.
    explicit Dance_LogicSystem(float stretch = 1) : stretch(stretch) {}

    // A frame of the round: the side that is brushed well, if any, and the one that is shown. True
    // when the meter is full and a super move is due.
    bool Step(float seconds, Direction brushed, Direction shown);
    // A frame in the menu, where the dancer only copies the brush.
    void Mirror(float seconds, Direction brushed);
    void AddSuperBonus(int move) { score += static_cast<float>(SuperMoveBonus[static_cast<std::size_t>(move)]); }

    // What the dancer dances; NONE while it rests.
    Direction GetDirection() const { return direction; }
    SuccessState GetScoringState() const { return state; }
    int GetScore() const { return static_cast<int>(score); }
    int GetCoins() const { return GetScore() / 100; }  // that the points bring
    float GetSuperShare() const { return superCount / GetMaxSuper(); }
    bool IsSuperPlaying() const { return superPlaying > 0; }
    float GetWrongSeconds() const { return wrongSeconds; }  // on another side than the shown one

    const std::array<float, SideCount>& GetSideSeconds() const { return sideSeconds; }
    // The sides, those brushed least first.
    std::array<Direction, SideCount> SortDirections() const;

private:
    float GetMaxSuper() const { return 10 * stretch; }
    void AddPoints(float seconds) { score += 5 * seconds / stretch; }
    void Charge(float seconds);
    void Rest(float seconds);

    const float stretch;
    Direction direction = Direction::NONE;
    SuccessState state = SuccessState::GOOD;
    float score = 0;
    float superCount = 0;  // seconds of good brushing in the meter
    bool isSuperComplete = false;
    float superPlaying = 0;  // seconds that are left of a super move
    float idleSeconds = 0;   // since a side was last brushed well
    float heldSeconds = 1;   // for which the direction has not changed
    float wrongSeconds = 0;
    std::array<float, SideCount> sideSeconds{};
};

}  // namespace App
