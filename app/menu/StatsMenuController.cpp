/*
 * Loads the children's week summaries and builds a page of cards from them, with unclaimed
 * brushings as bubbles above the list. A load starts in ShowProfileSummaryPage and runs through
 * SummaryResponse, where unclaimed names lead on to earlier weeks, to UpdateSummaryPage, which may
 * wait for a profile sync before it draws. isLoading covers that chain and, like isChildShown,
 * stops OnFrame from starting another load. The widgets belong to the current page and are held
 * here as plain pointers, so whoever empties or replaces the page has to clear profileOverview and
 * offlineBubbles too.
 */
#include "app/menu/StatsMenuController.h"

#include <algorithm>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/menu/ChildStatsPage.h"
#include "app/menu/DayLook.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/MenuTutorial.h"
#include "app/menu/OfflineSummaryBox.h"
#include "app/menu/ProfileSummaryBox.h"
#include "app/menu/Row.h"
#include "app/profiles/ChildLookup.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/KeepAwake.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/WallClock.h"
#include "engine/core/Waits.h"
#include "engine/motion/Tween.h"
#include "engine/storage/Setting.h"
#include "engine/ui/Group.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Stack.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;

namespace {

constexpr std::size_t MostChildren = 6;
constexpr std::size_t MostBubbles = 4;
// The present week counts as one of them, so 3 means weeks 0, 1 and 2.
constexpr int WeeksOfOfflineData = 3;
constexpr int WeeksOfFetchedData = 13;  // a brush may come back from a whole summer
constexpr float SlideSeconds = 0.25f;
constexpr float HeaderHeight = 80;

constexpr Duration SyncStall = 100s;  // without any progress
// Ends a fetch even if its progress still moves.
constexpr Duration SyncLimit = 800s;
constexpr Duration UploadTime = 3s;

// When parents have fetched last what a brush remembers.
Setting<WallTime> LastFetch() {
    return {Services::Current().Settings, "FetchedBrushings"};
}

}  // namespace

void StatsMenuController::OnStart() {
    touches = &Object().Add<Group>();
    // Only UpdateSummaryPage sets isSyncing, so a sync that this page is not waiting for changes
    // nothing here.
    ProfileSync::Instance()->SyncedAll.Add(this, [this] {
        if (isSyncing) UpdateSummaryPage();
    });
    ShowProfileSummaryPage();
}

// Puts an empty page in place and returns it for the caller to fill. With a width of 1000 and
// direction 1 it starts at x = 1000 and moves to 0, while the old page leaves towards -1000;
// direction -1 mirrors this. The first page appears without any movement.
Box& StatsMenuController::Slide(float direction) {
    const float width = GetBox().GetSize().X * direction;
    Box& next = Put<Box>(Fill());
    if (page != nullptr) {
        next.SetPosition({width, 0});
        next.MoveTo({}, SlideSeconds).Done.Add(this, [this] { touches->IsInteractable = true; });
        touches->IsInteractable = false;
        // By the time the movement ends, the page field points to the new page, so the callback
        // has to hold the old object itself.
        const Ref<GameObject> old = page->Object();
        page->MoveTo({-width, 0}, SlideSeconds).Done.Add(this, [old] {
            if (old) old->Destroy();
        });
    }
    // Changes at once and not after the slide, so that callers can already fill or clear the new
    // page.
    page = &next;
    return next;
}

// Begins a load from scratch. What is on the page stays there until the answer replaces it.
void StatsMenuController::ShowProfileSummaryPage() {
    isChildShown = false;
    shownDay = Today();
    // Remembers the state that the page is being built for. If the brush changes during the load,
    // OnFrame finds the difference once isLoading is cleared, and loads again.
    offeredSync = IsDataInBrush();
    isLoading = true;
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->RetrieveSummary(0, Receiver(this, &StatsMenuController::SummaryResponse));
}

void StatsMenuController::SummaryResponse(const Reply<WeekSummary>& reply) {
    // Also reached when an earlier week has failed. isLoading must be cleared here, because the
    // AskAgain that ShowOutage starts gives up while it is set.
    if (!reply.Value()) {
        isLoading = false;
        LoadingOverlay::Hide();
        return ShowOutage();
    }
    summaryData = *reply.Value();
    // Without this, the weeks of a previous load would be counted a second time.
    offlineProfileSummaryData = {};
    // Unclaimed brushings arrive as profiles with a special kind of name. If the present week has
    // none, earlier weeks are not asked for.
    const bool hasOfflineData =
        std::ranges::any_of(summaryData.profiles, OfflineBrushings::IsOfflineName, &WeekSummary::profile::name);
    if (summaryData.is_fallback_data || !hasOfflineData) return UpdateSummaryPage();
    offlineProfileSummaryData.Add(summaryData);
    // The present week is in already. The number is also the index of the next week to ask for.
    collatedWeeks = 1;
    MolarixAPIHandler::Instance()->RetrieveSummary(1, Receiver(this, &StatsMenuController::EarlierWeekResponse));
}

void StatsMenuController::ClearPage() {
    // There is no page before the first answer. Slide then just creates one, and the direction has
    // no effect.
    if (page == nullptr) Slide(-1);
    // From the last to the first, so that the remaining indices stay valid even if a destroyed
    // child leaves the list at once.
    for (std::size_t i = page->Object().ChildCount(); i > 0; --i) page->Object().Child(i - 1).Destroy();
    legend = nullptr;
    profileOverview.clear();
    offlineBubbles.clear();
}

void StatsMenuController::ShowOutage() {
    // Cards that are already there are kept, and the failure is merely reported. The outage page
    // and its repeated request are for when there is nothing to show.
    if (!profileOverview.empty()) return GlobalUIController::ShowServerFailedResponseError("");
    ClearPage();
    PutNubo(*page, At(Anchor::Center, {0, 160}, {436, 400}), "waving");
    PutPanel(*page, At(Anchor::Center, {0, -170}, {820, 200}))
        .Put<Label>(Fill(24), Key("_StatsPage_Unavailable"), Texts::Centered)
        .FitBetween(28, 42);
    StartRoutine(AskAgain());
}

// Asks a single time. The repetition comes about because another failure leads through
// SummaryResponse to ShowOutage, which starts this routine again.
Task<> StatsMenuController::AskAgain() {
    co_await GameTime(10s);
    // Within the ten seconds another load may have begun, a child may have been opened or cards
    // may have arrived.
    if (isLoading || isChildShown || !profileOverview.empty()) co_return;
    MolarixAPIHandler::Instance()->RetrieveSummary(0, Receiver(this, &StatsMenuController::SummaryResponse));
}

void StatsMenuController::EarlierWeekResponse(const Reply<WeekSummary>& reply) {
    // One failed week fails the whole load; SummaryResponse then takes the overlay away.
    if (!reply.Value()) return SummaryResponse(reply.Failure());
    // An old stored report is left out but still counted below, so the chain comes to its end.
    if (!reply.Value()->is_fallback_data) offlineProfileSummaryData.Add(*reply.Value());
    // What was fetched lately is offered for as long as if it had been brushed then.
    const bool isFetched = Now() - LastFetch().Get() < std::chrono::weeks(WeeksOfOfflineData);
    // Weeks are asked for one after another. With a limit of 3, the answer for week 1 raises the
    // count to 2 and week 2 is requested; its answer raises it to 3 and the page is built.
    if (++collatedWeeks >= (isFetched ? WeeksOfFetchedData : WeeksOfOfflineData)) return UpdateSummaryPage();
    MolarixAPIHandler::Instance()->RetrieveSummary(collatedWeeks,
                                                   Receiver(this, &StatsMenuController::EarlierWeekResponse));
}

// Somebody unknown may be a new child, or one that has got another name on another phone.
bool StatsMenuController::HasStranger() const {
    // Names of unclaimed lists are left out, since they would otherwise count as unknown children
    // and set off a sync.
    return std::ranges::any_of(summaryData.profiles, [](const WeekSummary::profile& profile) {
        return !OfflineBrushings::IsOfflineName(profile.name) &&
               GameData::Instance()->GetProfileFromName(profile.name) == nullptr;
    });
}

void StatsMenuController::UpdateSummaryPage() {
    // One sync per load at most: on the second pass isSyncing is still set, so a name that remains
    // unknown is shown instead of being synced forever.
    if (!isSyncing && !summaryData.is_fallback_data && HasStranger()) {
        // Set before the call, so that the handler in OnStart would also accept an event raised
        // during SyncAll. isLoading and the overlay stay on until then.
        isSyncing = true;
        return ProfileSync::Instance()->SyncAll();
    }
    isSyncing = false;
    isLoading = false;
    LoadingOverlay::Hide();
    if (summaryData.is_fallback_data) {
        GlobalUIController::ShowTextAlert(Key("_StatsPage_ProfileSelect_Summary_Alert_ViewingOfflineStats"));
    }
    ClearPage();
    page->Put<Label>(Row(0, HeaderHeight), Key("_StatsPage_ProfileSelect_SubHeader"), Texts::Centered)
        .FitBetween(28, 38);
    legend = &page->Put<Box>(Along(Anchor::Bottom, DayLegendHeight));
    PutDayLegend(PutPanel(*legend, Fill({.Left = 20, .Right = 20})).Put<Box>(Fill({.Left = 10, .Right = 10})));

    // The cards have to come first: the legend, the sync button and the choice between invitation
    // and hint depend on whether profileOverview is empty.
    const float height = PutSummaries();
    legend->Object().SetActive(!profileOverview.empty());
    const float top = HeaderHeight + PutOfflineArea();
    profileOverview.empty() ? PutInvitation(top) : PutHint(top + height);
    // The list was created to fill the page, because its upper edge is known only after the
    // offline area has been laid out.
    profileListArea->GetBox().SetPlace(Fill({.Bottom = DayLegendHeight + 10, .Top = top + 10}));
}

// Returns the height of the whole content, which may be more than the visible part of the list.
float StatsMenuController::PutSummaries() {
    profileListArea = &page->Put<ScrollView>(Fill());
    Stack& list = profileListArea->Content().Put<Stack>(Fill(), Stack::Way::Down, 20);
    for (const WeekSummary::profile& profile : summaryData.profiles) {
        // Unclaimed lists become bubbles in PutOfflineArea. Children beyond the limit are left
        // out.
        if (OfflineBrushings::IsOfflineName(profile.name) || profileOverview.size() == MostChildren) continue;
        const bool isKnown = GameData::Instance()->GetProfileFromName(profile.name) != nullptr;
        if (summaryData.is_fallback_data && !isKnown) continue;  // it has been deleted since
        // Leaves 20 on both sides: a width of 600 gives cards of 560, and from 1040 on they stay
        // at 1000.
        const float width = std::min(GetBox().GetSize().X - 40, 1000.0f);
        profileOverview.push_back(&list.Put<ProfileSummaryBox>(At(Anchor::Top, {}, {width, ProfileSummaryBox::Height}),
                                                               profile, summaryData.start_date,
                                                               BorderColourOf(profile.name)));
        profileOverview.back()->Selected.Add(this, &StatsMenuController::SelectProfile);
    }
    const float height = static_cast<float>(profileOverview.size()) * (ProfileSummaryBox::Height + 20);
    profileListArea->SetContentSize({0, height});
    return height;
}

// Nobody has brushed yet.
void StatsMenuController::PutInvitation(float top) {
    Box& room = page->Put<Box>(Fill({.Top = top}));
    PutNubo(room, At(Anchor::Center, {0, 220}, {436, 400}), "waving");
    room.Put<Label>(At(Anchor::Center, {0, -80}, {760, 160}), Key("_StatsPage_ProfileSelect_Summary_NoData"),
                    Texts::Heading)
        .FitBetween(30, Texts::Heading.Size);
    PutButton(room, At(Anchor::Center, {0, -260}, {520, 140}), Key("_StartScreen_PlayHeader")).Clicked.Add(this, [] {
        MainMenuController::Instance()->SwitchTabs(MenuPage::PLAY);
    });
}

// Below a short list there is room for a friend who says what the cards are for.
void StatsMenuController::PutHint(float top) {
    constexpr float figure = 400;
    constexpr float bubble = 150;
    // Needs 400 + 150 + 100 = 650 between the last card and the legend, otherwise there is no
    // hint.
    if (page->GetSize().Y - top - DayLegendHeight < figure + bubble + 100) return;
    Box& room = page->Put<Box>(Fill({.Bottom = DayLegendHeight, .Top = top}));
    // The scroll area reaches down to the legend and so overlaps this room, which therefore has to
    // lie behind it.
    room.Object().MoveToBack();
    Image& nubo = PutNubo(room, At(Anchor::Center, {0, -bubble / 2 - 20}, {figure * 1.09f, figure}), "waving");
    UIAnimator::Bounce(nubo.GetBox(), {0, 1}, 1.8f, 12);
    Image& sheet = PutPanel(
        room, At(Anchor::Center, {0, figure / 2 + 20}, {std::min(GetBox().GetSize().X - 120, 760.0f), bubble}));
    sheet.Put<Label>(Fill(24), Key("_StatsPage_ProfileSelect_Summary_Hint"), Texts::Centered).FitBetween(28, 42);
}

Color StatsMenuController::BorderColourOf(const std::string& name) const {
    const UserAccount& account = *UserAccount::Instance();
    Color colour = Palette::Ink;
    // If several brushes are linked to the child, the last one found decides. Without a linked
    // brush that the account can find, the colour stays ink.
    for (const auto& [brush, child] : account.GetLinkedMolarixes()) {
        if (child != name) continue;
        if (const molarixData* named = account.FindMolarix(brush)) colour = named->GetColour();
    }
    return colour;
}

bool StatsMenuController::IsDataInBrush() const {
    // Data in a brush that is not ready count as absent, so losing the connection also makes
    // OnFrame rebuild the page without the button.
    return Sdk().GetConnectionState(1) == ConnectionState::Ready && Sdk().IsOfflineDataAvailable(1);
}

float StatsMenuController::PutOfflineArea() {
    const std::vector<OfflineBrushings::OfBrush>& brushes = offlineProfileSummaryData.All();
    const std::size_t count = std::min(brushes.size(), MostBubbles);
    // Without any card the button is left out, even if the brush holds data.
    const bool isOffered = offeredSync && !profileOverview.empty();
    if (count == 0 && !isOffered) return 0;

    constexpr float introHeight = 84;  // two lines
    constexpr float buttonHeight = 130;
    // Two bubbles to a row, rounded up: 3 bubbles give (3 + 1) / 2 = 2 rows, and none give 0.
    const float rows = static_cast<float>((count + 1) / 2);
    // With the button alone this is 84 + 0 + 130 = 214, so the list starts below 80 + 214 = 294.
    const float height = introHeight + rows * (OfflineSummaryBox::Size.Y + 20) + (isOffered ? buttonHeight : 0);
    Box& area = page->Put<Box>(Row(HeaderHeight, height));  // over the list: bubbles are dragged there
    area.Put<Label>(Row(0, introHeight),
                    Key(isOffered ? "_StatsPage_OfflineData_SyncRequired" : "_StatsPage_OfflineData_Intro"),
                    Texts::Centered)
        .FitBetween(28, 34);
    float top = introHeight;
    if (isOffered) {
        PutButton(area, At(Anchor::Top, {0, -top}, {560, buttonHeight - 20}), Key("_StatsPage_OfflineData_SyncButton"))
            .Clicked.Add(this, &StatsMenuController::ForceMXRetrieveData);
        top += buttonHeight;
    }
    for (std::size_t i = 0; i < count; ++i) {
        // A single bubble stands in the middle. Otherwise even indices go left and odd ones right,
        // so index 3 is on the right of the second row.
        const float x = count == 1 ? 0 : (i % 2 == 0 ? -200 : 200);
        const float y = top + static_cast<float>(i / 2) * (OfflineSummaryBox::Size.Y + 20);
        OfflineSummaryBox& bubble = area.Put<OfflineSummaryBox>(At(Anchor::Top, {x, -y}, OfflineSummaryBox::Size),
                                                                brushes[i].Name, brushes[i].TimesBrushed);
        bubble.Dropped.Add(this, [this, &bubble] { DropOfflineBubble(bubble); });
        offlineBubbles.push_back(&bubble);
    }
    UserAccount::Instance()->UpdateAccountInfo();  // brushes may have got their first names
    std::vector steps{MenuTutorial::BrushMemory};
    if (count > 0) steps.push_back(MenuTutorial::DragBrushings);
    ShowMenuTutorials(std::move(steps), area);
    return height;
}

void StatsMenuController::OnFrame() {
    // While a child is shown there are no cards here to work on, and a reload would take the
    // child's page away.
    if (isChildShown || isLoading) return;
    for (const OfflineSummaryBox* bubble : offlineBubbles) {
        if (!bubble->IsHeld()) continue;
        const ProfileSummaryBox* target = TargetOf(*bubble);
        // Goes through all cards every frame, so the one that the bubble has just left loses its
        // highlight. Without a target none keeps it.
        for (ProfileSummaryBox* child : profileOverview) child->HighlightProfile(child == target);
        // At its edges the list scrolls on.
        const Rect list = profileListArea->GetBox().AreaOnScreen();
        const Rect held = bubble->GetBox().AreaOnScreen();
        // One card height per second, whatever the frame rate.
        const float way = ProfileSummaryBox::Height * FrameSeconds();
        // In a list 800 high, the strips at both ends that scroll are 40 high. The bubbles rest
        // above the list, so the second case also asks that the bubble reaches down into it;
        // otherwise lifting one would already scroll.
        if (held.Position.Y < list.Position.Y + list.Size.Y * 0.05f) {
            profileListArea->SetOffset(profileListArea->GetOffset() + Vector2(0, way));
        } else if (held.End().Y > list.End().Y - list.Size.Y * 0.05f && held.Position.Y < list.End().Y) {
            profileListArea->SetOffset(profileListArea->GetOffset() - Vector2(0, way));
        }
        // No reload while a bubble is held, since that would destroy it in the middle of the drag.
        return;
    }
    const bool isOvernight = Today() != shownDay;  // somebody has left it open
    // The reload stores the new day and brush state, so this does not hold again in the next
    // frame.
    if (isOvernight || IsDataInBrush() != offeredSync) ShowProfileSummaryPage();
}

// Compares areas on the screen, and for a card just the part visible within the list, so one that
// is scrolled out of sight cannot be hit. If the bubble touches two cards, the upper one in list
// order is taken.
ProfileSummaryBox* StatsMenuController::TargetOf(const OfflineSummaryBox& bubble) const {
    const Rect held = bubble.GetBox().AreaOnScreen();
    const Rect list = profileListArea->GetBox().AreaOnScreen();
    for (ProfileSummaryBox* child : profileOverview) {
        const Rect seen = Common(child->GetBox().AreaOnScreen(), list);
        if (seen.Size.X > 0 && seen.Size.Y > 0 && seen.Overlaps(held)) return child;
    }
    return nullptr;
}

void StatsMenuController::DropOfflineBubble(const OfflineSummaryBox& bubble) {
    const ProfileSummaryBox* target = TargetOf(bubble);
    for (ProfileSummaryBox* child : profileOverview) child->HighlightProfile(false);
    if (target == nullptr) return;
    // Copies, because the page may be rebuilt before the question is answered, and card and bubble
    // would be gone.
    assignment = {target->GetProfileName(), bubble.GetListName(), bubble.GetColour()};
    GlobalUIController::ShowConfirmationMessage(
        Wording("%1%\n\n%2%")
            .With("%1%", Key("_StatsPage_ProfileSelect_Summary_Offline_Confirmation_Line1")
                             .With("%#MXNAME#%", bubble.GetBrushName())
                             .With("%#PROFILE#%", assignment.Child))
            .With("%2%", Key("_StatsPage_ProfileSelect_Summary_Offline_Confirmation_Line2")
                             .With("%#PLACE#%", Wording("%1% > %2% > %3%")
                                                    .With("%1%", Key("_SettingsPage_Header"))
                                                    .With("%2%", Key("_SettingsPage_Main_ButtonLabel_BrushSettings"))
                                                    .With("%3%", Key("_SettingsPage_Main_ButtonLabel_OfflineData")))),
        Receiver(this, &StatsMenuController::ConfirmOfflineAssignment));
}

void StatsMenuController::ConfirmOfflineAssignment(PopupAnswer answer) {
    // ChildRead empties ListName, so a second confirmation of the same drop does nothing.
    if (answer != PopupAnswer::Confirm || assignment.ListName.empty()) return;
    for (ProfileSummaryBox* child : profileOverview) {
        // Found again by name, as the cards may be new ones since the drop. The colour appears
        // before the backend has answered.
        if (child->GetProfileName() == assignment.Child) child->SetBorderColour(assignment.Colour);
    }
    // Keeps OnFrame from reloading until OfflineAssignmentResult clears it, on success and on
    // failure.
    isLoading = true;
    ChildLookup::Instance()->Ask(assignment.Child, Receiver(this, &StatsMenuController::ChildRead));
}

void StatsMenuController::ChildRead(const Reply<ProfileInfo>& reply) {
    // Taken out before anything else, so that one drop leads to one request at most.
    const std::string listName = std::exchange(assignment.ListName, {});
    if (!reply.Value()) return OfflineAssignmentResult(reply.Failure());
    const std::string& name = reply.Value()->name;
    editProfileJSON request = AsItIs(*reply.Value());
    // This is where the list is tied to the child: its name is entered as a former name next to
    // the child's own.
    request.previous_names = {name, listName};
    LoadingOverlay::Show();
    // The name refers to the reply and not to the request, so moving the request does not affect
    // it.
    MolarixAPIHandler::Instance()->EditProfile(name, std::move(request),
                                               Receiver(this, &StatsMenuController::OfflineAssignmentResult));
}

void StatsMenuController::OfflineAssignmentResult(const Reply<std::vector<ProfileInfo>>& reply) {
    isLoading = false;
    LoadingOverlay::Hide();
    // The account gets the reply before the reload, which reads linked brushes from it for the
    // border colours.
    UserAccount::Instance()->ProfileInfoResponse(reply);
    if (reply.Value()) {
        ShowProfileSummaryPage();
    } else {
        GlobalUIController::ShowServerFailedResponseError("");
    }
}

void StatsMenuController::ForceMXRetrieveData() {
    GlobalSoundManager::PlayButtonSound(true);
    Sdk().SetUserInfo(UserAccount::Instance()->GetUserId(), "", 1);
    Sdk().RetrieveOfflineData(1);
    // Noted when the fetch begins. For the next three weeks EarlierWeekResponse then looks back 13
    // weeks instead of 3.
    LastFetch() = Now();
    // The state of the brush may change during the fetch, and without this OnFrame would answer
    // that with a reload.
    isLoading = true;
    LoadingOverlay::Show();
    StartRoutine(MXSyncInProgress());
}

// Follows the fetch until it is complete, the connection is no longer ready, or one of the two
// time limits is reached. In every case a new load follows.
Task<> StatsMenuController::MXSyncInProgress() {
    // Lives as long as the routine, across all its waits.
    const KeepAwake screen;
    const SteadyTime start = Loop::Current().Now();
    SteadyTime lastChange = start;
    float progress = Sdk().OfflineDataRetrievalProgress(1);
    const auto isUnderWay = [&] {
        const SteadyTime now = Loop::Current().Now();
        return progress < 1 && Sdk().GetConnectionState(1) == ConnectionState::Ready && now - lastChange < SyncStall &&
               now - start < SyncLimit;
    };
    while (isUnderWay()) {
        co_await Delay(333ms);
        const float before = std::exchange(progress, Sdk().OfflineDataRetrievalProgress(1));
        // Any change counts as progress. If the last one came after 40 seconds, the routine gives
        // up at about 140.
        if (progress != before) lastChange = Loop::Current().Now();
    }
    // Decided by the progress alone, so a brush that disconnects after handing over everything
    // still counts as a success.
    if (progress >= 1) {
        co_await Delay(UploadTime);
    } else {
        GlobalUIController::ShowTextAlert(Key("_ServerResponse_Error_Generic"));
        Sdk().DisconnectMolarix(1);
    }
    ShowProfileSummaryPage();
}

// The name may belong to the tapped card. That is fine, as Slide destroys the old page only after
// its movement, when the new page has long been built.
void StatsMenuController::SelectProfile(const std::string& name) {
    AppSystem::LogButtonEvent("Profile Select", "Statistics");
    isChildShown = true;
    // These point into the page that is about to slide away and be destroyed.
    legend = nullptr;
    profileOverview.clear();
    offlineBubbles.clear();
    Slide(1)
        .Put<ChildStatsPage>(Fill(), name, summaryData.is_fallback_data)
        .Left.Add(this, &StatsMenuController::BackToProfileSelect);
}

void StatsMenuController::BackToProfileSelect() {
    // A second event from the same child page finds the flag cleared and does not slide again.
    if (!std::exchange(isChildShown, false)) return;
    GlobalSoundManager::PlayButtonSound(true);
    // The new page stays empty until the load fills it. As there are no cards, a failure shows the
    // outage page here.
    Slide(-1);
    ShowProfileSummaryPage();
}

}  // namespace App
