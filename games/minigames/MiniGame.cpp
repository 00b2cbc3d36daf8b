#include "games/minigames/MiniGame.h"

#include "app/session/MiniGameNuboTokenManagement.h"

namespace App {

namespace {

constexpr int Player = 1;

}  // namespace

void MiniGame::OnStart() {
    MiniGameNuboTokenManagement::Instance()->VerifyDateAndCoinsCollected();
    Session().StartPreGame();
}

std::array<bool, SideCount> MiniGame::SidesDone() {
    std::array<bool, SideCount> areDone{};
    for (int i = 0; i < SideCount; ++i) areDone[i] = Session().GetRecord().IsCompleted(static_cast<Direction>(i));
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
        Cheer();
    } else if (session.GetGamePhase() == GameState::INGAME) {
        Brushing brushing{.Seconds = seconds};
        if (session.IsBrushReady()) {
            const UIKit::BrushSdkController& brush = *UIKit::BrushSdkController::Instance();
            brushing.Side = SideOf(brush.GetDirection(Player));
            brushing.Speed = brush.GetSpeed(Player);
        }
        Play(brushing);
        if (brushing.Side != Direction::NONE) {
            session.IncrementBrushTime(brushing.Side, seconds);
            session.LogSpeed(brushing.Speed);
        }
    }
    Animate(seconds);
}

}  // namespace App
