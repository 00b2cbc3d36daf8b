#pragma once

#include <chrono>
#include <string>
#include <vector>

#include "app/account/BrushingReports.h"
#include "app/account/ProfileInfo.h"
#include "app/menu/OfflineBrushings.h"
#include "app/shell/GenericPopupController.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Group;
class ScrollView;
}  // namespace Engine

namespace App {

class OfflineSummaryBox;
class ProfileSummaryBox;

// The statistics: a summary of each child's week. A tap on it leads to the ChildStatsPage.
//
// Below the summaries lies what brushes have recorded alone. Brushings that are still in a brush are
// fetched by a button; those that nobody has claimed are dragged to the child that has brushed.
class StatsMenuController final : public Widget {
public:
    void OnStart() override;
    void OnFrame() override;

private:
    void ShowProfileSummaryPage();
    void SummaryResponse(const Reply<WeekSummary>& reply);
    void EarlierWeekResponse(const Reply<WeekSummary>& reply);
    void ClearPage();
    // In place of the summaries, until they can be fetched.
    void ShowOutage();
    Task<> AskAgain();
    bool HasStranger() const;
    void UpdateSummaryPage();
    float PutSummaries();  // gives back their height
    void PutInvitation(float top);
    void PutHint(float top);
    Color BorderColourOf(const std::string& name) const;

    // What brushes have recorded alone
    float PutOfflineArea();  // gives back its height
    ProfileSummaryBox* TargetOf(const OfflineSummaryBox& bubble) const;
    void DropOfflineBubble(const OfflineSummaryBox& bubble);
    void ConfirmOfflineAssignment(PopupAnswer answer);
    void ChildRead(const Reply<ProfileInfo>& reply);
    void OfflineAssignmentResult(const Reply<std::vector<ProfileInfo>>& reply);
    bool IsDataInBrush() const;
    void ForceMXRetrieveData();
    Task<> MXSyncInProgress();

    // A single child
    void SelectProfile(const std::string& name);
    void BackToProfileSelect();

    // Brings another page in from the right or the left.
    Box& Slide(float direction);

    Group* touches = nullptr;  // which rest while a page slides
    Box* page = nullptr;
    Box* legend = nullptr;
    ScrollView* profileListArea = nullptr;
    std::vector<ProfileSummaryBox*> profileOverview;
    std::vector<OfflineSummaryBox*> offlineBubbles;
    WeekSummary summaryData;
    OfflineBrushings offlineProfileSummaryData;
    int collatedWeeks = 0;
    std::chrono::local_days shownDay;
    bool isChildShown = false;
    bool isLoading = false;
    bool isSyncing = false;
    bool offeredSync = false;
    struct {
        std::string Child;
        std::string ListName;
        Color Colour;
    } assignment;
};

}  // namespace App
