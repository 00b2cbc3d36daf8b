#pragma once

#include <string>
#include <vector>

#include "app/menu/StatsPeriod.h"
#include "app/shell/GenericPopupController.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class Label;
}  // namespace Engine

namespace App {

// All about how a single child has brushed: times, a calendar and the sides of its teeth, one of them
// at a time, for a week or a month to choose.
class ChildStatsPage final : public Widget {
public:
    // Without the backend there are only the reports of last time, and nothing to choose.
    ChildStatsPage(std::string child, bool isOffline) : child(std::move(child)), isOffline(isOffline) {}

    Event<> Left;

    void OnCreated() override;
    void OnFrame() override;

private:
    enum class DetailType { BRUSHTIMES, CALENDAR, SURFACES };

    void PutWayBack();
    void PutDetails();
    void PutRange();
    void PutRangeModes();
    void SelectDetailPanel(DetailType type);
    void ButtonAction_ChangeDateRange(int direction);
    void ShowPanel();
    void UpdateRangeSelector();
    void PanelFailed();
    void NoOfflineStatsPopupResult(PopupAnswer) { Left.Raise(); }

    const std::string child;
    const bool isOffline;

    DetailType currentDetail = DetailType::BRUSHTIMES;
    StatsPeriod period;
    std::chrono::local_days shownDay;
    Box* panelArea = nullptr;
    Ref<GameObject> panel;
    Label* rangeLabel = nullptr;
    Button* next = nullptr;
    std::vector<Button*> selectDetailButton;
    std::vector<Button*> rangeModeButton;
};

}  // namespace App
