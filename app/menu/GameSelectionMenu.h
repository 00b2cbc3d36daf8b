#pragma once

#include <string>
#include <vector>

#include "app/shell/AppState.h"
#include "app/shell/GGame_AssetLoader.h"
#include "engine/ui/Widget.h"

namespace Engine {
class ScrollView;
}

namespace App {

class GameSelectionButton;

// All games, to scroll through: the pet on top, then two cards side by side.
class GameSelectionMenu final : public Widget {
public:
    // For the child that plays.
    void ShowGamesPage();

    void OnCreated() override;

private:
    GameSelectionButton& Put(AppState game, const Place& at, bool isFeatured = false);

    // What of the downloadable games is on this phone.
    void CheckAppStatus();
    Task<> CheckDownloadState(Ref<GameSelectionButton> tile);
    void ShowProgress(const GGame_AssetLoader::Progress& progress);

    // The other way to look for a game.
    void ShowDrawers();
    void CloseDrawers();

    // Asks, once in a run, for a birthday that the backend doesn't know. True when it does.
    bool ProfileMissingBirthdayCheck();
    void MissingBirthdayPopupResult(PopupAnswer answer);
    void EditActiveProfile(bool isAdult);
    Task<> ExplainGames();
    bool IsPuzzleExpected() const;

    ScrollView* mainScroller = nullptr;
    Box* drawers = nullptr;
    std::vector<GameSelectionButton*> gameSelections;
};

}  // namespace App
