#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/scene/Component.h"
#include "engine/ui/Look.h"

namespace Engine {
class PageStack;
}

namespace App {

class VehiclePicture;

// The home of the child that flies: its vehicle, what it has reached, and the ways to a flight, its
// rewards, another outfit and the settings.
class Sky_MenuUI final : public Component {
public:
    static void Build(GameObject& root) { root.Add<Sky_MenuUI>(); }

    void OnStart() override;
    void OnFrame() override;

private:
    Task<> ShowNews();
    void PutPage(Ground page);
    void PutScenery(Box& page) const;
    void PutTotals(Ground page) const;
    void PutButtons(Ground page);
    void ReturnToMenu();
    static void Leave();

    void StartFlight();
    static std::optional<int> ChooseTip();
    void ShowTip(int reward);
    void BeginFlight();
    void OpenRewards();
    bool ShowLeaderboardAfterLevel();
    void OpenEditor();
    void OpenTips();
    void OpenSettings();
    void OpenParents();
    void ShowParentApp(bool isAdult);
    void OpenDashboard(PopupAnswer answer);

    PageStack* pages = nullptr;
    Ref<GameObject> home;     // what the first page shows
    Ref<GameObject> newSign;  // on the way to the parents' page, until somebody has been there
    bool isLoading = false;
    bool isBrushKnown = false;
};

}  // namespace App
