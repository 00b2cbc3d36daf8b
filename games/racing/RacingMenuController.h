#pragma once

#include <vector>

#include "app/shell/AppScenes.h"
#include "app/shell/GenericPopupController.h"
#include "engine/core/Task.h"
#include "engine/scene/Component.h"
#include "engine/ui/Look.h"

namespace Engine {
class PageStack;
class SameSize;
}  // namespace Engine

namespace App {

class RaceShop;
class RaceStage;
class RacerMenuConnectButtons;

// The way to a race: one child or two, a garage for each, and the tracks. Tracks are bought by the
// first player.
class RacingMenuController final : public Component {
public:
    static RacingMenuController* Instance() { return instance.Get(); }

    // The player whose brush has to run before the race begins; 0 for none.
    int FindAwaitedMotor() const { return waiting.IsEmpty() ? 0 : sleeper; }

    void OnStart() override;
    void OnFrame() override;

private:
    void PutHeader(Ground page, Wording title, int payer = 0);
    void GoBack();

    void OpenPlayerSelect();
    void StartMenuMode(bool isForTwo);
    void OpenProfileSelect();
    void SetSecondProfile(int slot);
    void OpenGarage(int player);
    void CarSelected(int player);
    void OpenTracks();
    void PutTrack(Ground page, const Place& at, int track, SameSize& names);
    void ShowBoughtTrack(int track);
    void ShowTutorial();

    void TrackSelected(int track);
    // Goes on as soon as each player's brush is there, and says so when one cannot be found.
    Task<> SeekBrushes(std::function<void()> goOn);
    Task<> StartWhenMotorRuns(int player, int track);
    void StopWaiting(PopupAnswer answer);
    void SwitchBluetoothOn(PopupAnswer answer);
    Task<> PlayMenuMusic();

    static inline Ref<RacingMenuController> instance;

    PageStack* pages = nullptr;
    RacerMenuConnectButtons* mxButtons = nullptr;
    Ref<Box> tutorial;
    RaceStage* stage = nullptr;
    RaceShop* shop = nullptr;
    int sleeper = 0;    // whose motor was last found off
    TaskScope waiting;  // for brushes and their motors
};

void BuildRacingMenu(GameObject& root);
std::vector<ScenePictures> RacingMenuPictures();

}  // namespace App
