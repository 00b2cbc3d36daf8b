/*
 * Leads a small game through its session, one step of OnFrame at a time. The phase kept by
 * GameSessionManager decides what a frame does: start the session after the countdown, end it when
 * the time is up, or read the brush and pass it to Play and then to Judge. Animate closes each
 * frame in every phase.
 */
#include "games/minigames/MiniGame.h"

#include <algorithm>
#include <utility>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/session/SharedUI.h"
#include "app/shell/Chronos.h"
#include "app/shell/Sdk.h"

namespace App {

namespace {

constexpr int Player = 1;

}  // namespace

void MiniGame::OnStart() {
    MiniGameNuboTokenManagement::Instance()->VerifyDateAndCoinsCollected();
    Session().StartPreGame();
}

void MiniGame::ShowWay(Direction side, bool isStuck) {
    // A repeated request ends here, so voice and bar start once for each change. From now on way
    // is the new side.
    if (std::exchange(way, side) == side) return;
    if (isStuck && way != Direction::NONE) Session().SayIfQuiet(BrushAlert::ChangeSide);
    Session().AskFor(way);
    SharedUI::Instance()->AnimateBrushAreaDirection(way, 0);
}

int MiniGame::PictureFor(Direction side) {
    const float share = ForSide(Session().GetRecord().GetAllSeconds(), side) / Chronos::GetSidesTime();
    // Cut down to a whole number: with 30 s for a side, 15 s give picture 3, and 28 s already give
    // 7, where min holds it.
    return std::min(7, static_cast<int>(7.5f * share));
}

std::array<bool, SideCount> MiniGame::SidesDone() {
    std::array<bool, SideCount> areDone{};
    for (const Direction side : AllSides) ForSide(areDone, side) = Session().GetRecord().IsCompleted(side);
    return areDone;
}

void MiniGame::OnFrame() {
    GameSessionManager& session = Session();
    const float seconds = FrameSeconds();
    using GameState = GameSessionManager::GameState;
    if (session.GetGamePhase() == GameState::PREGAME && session.IsCountdownComplete()) {
        session.StartNewSession();
        OnSessionStarted();
    } else if (session.GetGamePhase() == GameState::INGAME && session.IsGameFinished()) {
        session.EndSession();
        SharedUI::Instance()->AnimateBrushAreaDirection(Direction::NONE, 0);
        hasEnded = true;
        Cheer();
    } else if (session.GetGamePhase() == GameState::INGAME) {
        Brushing brushing{.Seconds = seconds};
        // A brush that isn't ready leaves the side at NONE, so its absence counts as rest.
        if (session.IsBrushReady()) {
            brushing.Side = SideOf(Sdk().GetDirection(Player));
            brushing.Speed = Sdk().GetSpeed(Player);
        }
        restSeconds = brushing.Side == Direction::NONE ? restSeconds + seconds : 0;
        // Play comes before Judge, so the record doesn't yet hold this frame's seconds when the
        // game looks at it.
        Play(brushing);
        Judge(brushing);
    }
    Animate(seconds);
}

void MiniGame::Judge(const Brushing& brushing) const {
    GameSessionManager& session = Session();
    const bool isBrushing = brushing.Side != Direction::NONE;
    if (isBrushing) session.IncrementBrushTime(brushing.Side, brushing.Seconds);
    session.LogSpeed(isBrushing ? brushing.Speed : UIKit::BrushingSpeed::None);
    // The comparison is strict: brushing exactly at slowest isn't slow.
    session.LogSlowness(isBrushing && brushing.Speed < slowest);
}

}  // namespace App
