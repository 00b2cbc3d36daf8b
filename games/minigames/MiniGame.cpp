#include "games/minigames/MiniGame.h"

#include <algorithm>

#include "app/session/MiniGameNuboTokenManagement.h"
#include "app/shell/Chronos.h"

namespace App {

namespace {

constexpr int Player = 1;
constexpr float FinaleSeconds = 10;

}  // namespace

void MiniGame::OnStart() {
    MiniGameNuboTokenManagement::Instance()->VerifyDateAndCoinsCollected();
    Session().StartPreGame();
}

float MiniGame::GetFinale() {
    return std::clamp(1 - Session().GetRemainingSessionTime() / FinaleSeconds, 0.0f, 1.0f);
}

int MiniGame::PictureFor(Direction side) {
    const float share = ForSide(Session().GetRecord().GetAllSeconds(), side) / Chronos::GetSidesTime();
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
