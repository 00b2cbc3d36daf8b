/*
 * Decides whether a chosen game can start, and either starts it or tells the child what is
 * missing. SelectGame takes a snapshot of the network, the brush and the game, and FindObstacle
 * turns it into a single obstacle. That function looks at nothing but its arguments, so its rules
 * can be tried without a brush. Only when there is no obstacle does LaunchGame prepare the music
 * and change the app's state.
 */
#include "app/menu/GameLaunch.h"

#include "app/account/UserAccount.h"
#include "app/menu/MainMenuController.h"
#include "app/profiles/GameData.h"
#include "app/session/MXConnectUI.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GameLoaderSplash.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/SoundManager.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

using Molarix::Mobile::UIKit::ConnectionState;

LaunchConditions PresentConditions(AppState game) {
    return {.IsGameThere = AppScenes::Current().IsReady(game),
            .IsOnline = AppStartHook::Current().HasInternetConnection(),
            .IsBrushReady = Sdk().GetConnectionState(1) == ConnectionState::Ready,
            .IsElectric = Sdk().IsElectric(1),
            .IsMotorRunning = Sdk().IsMotorRunning(1)};
}

// The brush type, the music and the log entry come before ChangeState, so they are in place when
// the change is asked for. A world game is logged without the page.
void LaunchGame(AppState game, std::string_view page) {
    Services::Current().Settings.Set("isElectric", Sdk().IsElectric(1) ? 1 : 0);
    const std::string_view music = AppScenes::Current().GetGame(game).Music;
    if (!music.empty()) SoundManager::PrepareNextCustomTrack(music);
    AppSystem::LogButtonEvent(AppSystem::GetScreenName(game), IsWorldGame(game) ? "" : page);
    AppSystem::ChangeState(game);
}

}  // namespace

// The first obstacle found wins, so the order matters: a game that isn't there is reported as such
// even when the brush is missing too. A game that needs the internet isn't held up by the brush.
// For the remaining needs, a ready electric brush with its motor off gives Motor, and a ready
// manual one gives None.
LaunchObstacle FindObstacle(Game::Need need, const LaunchConditions& conditions) {
    using enum LaunchObstacle;
    if (!conditions.IsGameThere) return NotThere;
    if (need == Game::Need::Internet) return conditions.IsOnline ? None : Internet;
    if (need == Game::Need::Nothing) return None;
    if (!conditions.IsBrushReady) return Brush;
    return conditions.IsElectric && !conditions.IsMotorRunning ? Motor : None;
}

void SelectGame(AppState game, std::string_view page) {
    if (game == AppState::MainMenu || GameLoaderSplash::IsShown()) return;  // none, or one is on its way
    // The target is set before the obstacles are looked at, so it stays set when the game can't
    // start yet.
    if (MainMenuController* menu = MainMenuController::Instance()) menu->GameTarget = game;
    if (const BrusherProfile* child = GameData::Instance()->GetActiveProfile()) {
        UserAccount::Instance()->SetActiveProfile(child->displayName);
    }
    const LaunchObstacle obstacle = FindObstacle(AppScenes::Current().GetGame(game).Needs, PresentConditions(game));
    // The sound is told whether the tap leads to a game.
    GlobalSoundManager::PlayButtonSound(obstacle == LaunchObstacle::None);
    switch (obstacle) {
        case LaunchObstacle::None:
            LaunchGame(game, page);
            break;
        case LaunchObstacle::NotThere:
            GlobalUIController::ShowTextAlert(Key("_GameMenu_ComesLater"));
            break;
        case LaunchObstacle::Internet:
            GlobalUIController::ShowTextAlert(Key("_MainMenu_Alert_InternetRequired_Text"));
            break;
        case LaunchObstacle::Brush:
            if (MXConnectUI* connection = MXConnectUI::Instance()) connection->AskForBrush();
            break;
        case LaunchObstacle::Motor:
            if (MXConnectUI* connection = MXConnectUI::Instance())
                connection->ShowPopup(MXConnectUI::PopupType::ETBOFF);
            break;
    }
}

}  // namespace App
