/*
 * Plays a figure's moves and decides when one gives way to the next. UpdateCharacterState keeps up
 * the move for the brushed direction, while Perform plays super moves and the wave once and leaves
 * the return to idle to OnFrame. Both paths share current and performing. SetCharacterFromProfile
 * has to come before PlaySuper, which walks round the playlist built there.
 */
#include "games/dance/Dance_Dancer.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/core/Loop.h"

namespace App {

namespace {

constexpr float PerformingSeconds = 1.6f;
constexpr std::size_t StandardMoves = 4;  // that everybody knows

Random& Chance() {
    return Loop::Current().GetRandom();
}

}  // namespace

Dance_Dancer& PutDancer(GameObject& parent, Vector2 place, float scale, int order, int sharedMove) {
    // All dancers of a scene read the moves once.
    static std::weak_ptr<const FigureMoves> known;
    // Only a weak pointer is kept, so the moves are read again once their last holder is gone.
    std::shared_ptr<const FigureMoves> moves = known.lock();
    if (moves == nullptr) known = moves = FigureMoves::Read("dance/moves");

    GameObject& object = parent.AddChild("Dancer");
    object.Transform.Position = place;
    object.Transform.SetScale(scale);
    return object.Add<Dance_Dancer>(object.Add<PlayerCharacterController>(std::move(moves), order), sharedMove);
}

void Dance_Dancer::SetCharacterFromProfile(const Dance_BrusherProfile& profile) {
    figure.SetLook(profile.GetLook());
    BuildPlaylist(profile.GetMoves());
}

void Dance_Dancer::UpdateCharacterState(Direction target, float songSeconds) {
    // Set before the early return, so that a change from left to right turns the figure round
    // without restarting its move.
    if (target == Direction::LEFT || target == Direction::RIGHT) figure.IsMirrored = target == Direction::RIGHT;
    const Move next = target == Direction::NONE   ? Move::Idle
                      : target == Direction::UP   ? Move::Up
                      : target == Direction::DOWN ? Move::Down
                                                  : Move::Side;
    // Perform leaves current at Idle, so NONE returns here and lets a single move play out, while
    // brushing replaces it.
    if (next == current) return;
    current = next;
    // Otherwise OnFrame would soon put the figure back to idle in the middle of the new move.
    performing = 0;
    if (next == Move::Idle) return figure.PlayCustom("CharacterIdle", true, songSeconds);
    const int index = sharedMove >= 0 ? sharedMove : Chance().Range(0, SideMoveCount);
    const char* kind = next == Move::Up ? "Up" : next == Move::Down ? "Down" : "Side";
    figure.PlayCustom(fmt::format("{}_{}", kind, index), true, songSeconds);
}

int Dance_Dancer::PlaySuper() {
    const int move = superPlaylist[superCounter];
    superCounter = (superCounter + 1) % superPlaylist.size();
    ShowMove(move);
    figure.PlaySuper();
    return move;
}

void Dance_Dancer::ShowMove(int move) {
    Perform(fmt::format("Super_{}", move));
}

void Dance_Dancer::Greet() {
    Perform("CharacterWave");
}

// Once and to its end, unless somebody brushes.
void Dance_Dancer::Perform(std::string_view move) {
    current = Move::Idle;
    figure.IsMirrored = false;
    figure.PlayCustom(move, false);
    performing = PerformingSeconds;
}

void Dance_Dancer::OnFrame() {
    if (performing <= 0) return;
    performing -= FrameSeconds();
    if (performing <= 0) figure.PlayCustom("CharacterIdle");
}

// First what the child has bought, then what everybody can, each in any order.
void Dance_Dancer::BuildPlaylist(const std::vector<int>& unlockedMoves) {
    // The first four entries count as the standard moves and are skipped. With fewer than four,
    // min keeps the start within the list and bought is empty.
    std::vector<int> bought(
        unlockedMoves.begin() + static_cast<std::ptrdiff_t>(std::min(StandardMoves, unlockedMoves.size())),
        unlockedMoves.end());
    std::vector standard{0, 1, 2, 3};
    // With 4 and 7 bought, a round is these two in any order, then 0 to 3 in any order, and rounds
    // follow until the list is full. standard is never empty, so the loop ends even when nothing
    // was bought.
    for (std::size_t filled = 0; filled < superPlaylist.size();) {
        Chance().Shuffle(bought);
        Chance().Shuffle(standard);
        for (const std::vector<int>* moves : {&bought, &standard}) {
            for (const int move : *moves) {
                if (filled < superPlaylist.size()) superPlaylist[filled++] = move;
            }
        }
    }
}

}  // namespace App
