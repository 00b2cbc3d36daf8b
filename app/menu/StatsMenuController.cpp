#include "app/menu/StatsMenuController.h"

#include <algorithm>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/menu/DayLook.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/MenuTutorial.h"
#include "app/menu/OfflineSummaryBox.h"
#include "app/menu/ProfileSummaryBox.h"
#include "app/menu/Row.h"
#include "app/menu/StatsPanels.h"
#include "app/profiles/GameData.h"
#include "app/shell/BlinkAnimator.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"
#include "app/shell/Services.h"
#include "app/shell/UIAnimator.h"
#include "app/shell/WallClock.h"
#include "engine/core/Waits.h"
#include "engine/device/Phone.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Group.h"
#include "engine/ui/Look.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Stack.h"
#include "sdk/facade/BrushSdkController.h"

namespace App {

using Molarix::Mobile::UIKit::BrushSdkController;
using Molarix::Mobile::UIKit::ConnectionState;

namespace {

constexpr std::size_t MostChildren = 6;
constexpr std::size_t MostBubbles = 4;
constexpr int WeeksOfOfflineData = 3;
constexpr float SlideSeconds = 0.25f;
constexpr float HeaderHeight = 80;
constexpr float LegendHeight = 110;

constexpr Duration SyncStall = 100s;  // without any progress
constexpr Duration SyncLimit = 800s;
constexpr Duration UploadTime = 3s;

}  // namespace

void StatsMenuController::OnStart() {
    ShowProfileSummaryPage();
}

Box& StatsMenuController::Slide(float direction) {
    const float width = GetBox().GetSize().X * direction;
    Box& next = Put<Box>(Fill());
    if (page != nullptr) {
        next.SetPosition({width, 0});
        next.MoveTo({}, SlideSeconds);
        const Ref<GameObject> old = page->Object();
        old->Add<Group>().IsInteractable = false;  // its buttons ask for what is gone
        page->MoveTo({-width, 0}, SlideSeconds).Done.Add(this, [old] {
            if (old) old->Destroy();
        });
    }
    page = &next;
    return next;
}

void StatsMenuController::ShowProfileSummaryPage() {
    Services::Current().Phone.SetSleepTimeout(AppStartHook::Current().GetDefaultScreenTimeout());
    selectedProfile.clear();
    offeredSync = IsDataInBrush();
    isLoading = true;
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->RetrieveSummary(0, Receiver(this, &StatsMenuController::SummaryResponse));
}

void StatsMenuController::SummaryResponse(const Reply<WeekSummary>& reply) {
    if (!reply.Value()) {
        isLoading = false;
        LoadingOverlay::Hide();
        GlobalUIController::ShowServerFailedResponseError("");
        return;
    }
    summaryData = *reply.Value();
    offlineProfileSummaryData = {};
    const bool hasOfflineData =
        std::ranges::any_of(summaryData.profiles, OfflineBrushings::IsOfflineName, &WeekSummary::profile::name);
    if (summaryData.is_fallback_data || !hasOfflineData) return UpdateSummaryPage();
    offlineProfileSummaryData.Add(summaryData);
    weeksToCollate = WeeksOfOfflineData - 1;
    MolarixAPIHandler::Instance()->RetrieveSummary(1, Receiver(this, &StatsMenuController::EarlierWeekResponse));
}

void StatsMenuController::EarlierWeekResponse(const Reply<WeekSummary>& reply) {
    if (!reply.Value()) return SummaryResponse(reply.Failure());
    if (!reply.Value()->is_fallback_data) offlineProfileSummaryData.Add(*reply.Value());
    if (--weeksToCollate == 0) return UpdateSummaryPage();
    MolarixAPIHandler::Instance()->RetrieveSummary(WeeksOfOfflineData - weeksToCollate,
                                                   Receiver(this, &StatsMenuController::EarlierWeekResponse));
}

void StatsMenuController::UpdateSummaryPage() {
    isLoading = false;
    LoadingOverlay::Hide();
    if (summaryData.is_fallback_data) {
        GlobalUIController::ShowTextAlert(Key("_StatsPage_ProfileSelect_Summary_Alert_ViewingOfflineStats"));
    }
    if (page == nullptr || legend == nullptr) Slide(-1);
    for (std::size_t i = page->Object().ChildCount(); i > 0; --i) page->Object().Child(i - 1).Destroy();
    profileOverview.clear();
    offlineBubbles.clear();
    page->Put<Label>(Row(0, HeaderHeight), Key("_StatsPage_ProfileSelect_SubHeader"), Texts::Centered)
        .FitBetween(24, 38);
    legend = &page->Put<Box>(Along(Anchor::Bottom, LegendHeight));
    PutLegend(*legend, false);

    profileListArea = &page->Put<ScrollView>(Fill());
    Stack& list = profileListArea->Content().Put<Stack>(Fill(), Stack::Way::Down, 20);
    for (const WeekSummary::profile& profile : summaryData.profiles) {
        if (OfflineBrushings::IsOfflineName(profile.name) || profileOverview.size() == MostChildren) continue;
        WelcomeChild(profile.name);
        const float width = std::min(GetBox().GetSize().X - 40, 1000.0f);
        profileOverview.push_back(&list.Put<ProfileSummaryBox>(At(Anchor::Top, {}, {width, ProfileSummaryBox::Height}),
                                                               profile, summaryData.start_date,
                                                               BorderColourOf(profile.name)));
        profileOverview.back()->Selected.Add(this, &StatsMenuController::SelectProfile);
    }
    profileListArea->SetContentSize({0, static_cast<float>(profileOverview.size()) * (ProfileSummaryBox::Height + 20)});
    if (profileOverview.empty()) {
        PutNubo(*page, At(Anchor::Center, {0, 260}, {436, 400}), "waving");
        page->Put<Label>(At(Anchor::Center, {0, -40}, {760, 160}), Key("_StatsPage_ProfileSelect_Summary_NoData"),
                         Texts::Heading)
            .FitBetween(30, Texts::Heading.Size);
        PutButton(*page, At(Anchor::Center, {0, -220}, {520, 140}), Key("_StartScreen_PlayHeader"))
            .Clicked.Add(this, [] { MainMenuController::Instance()->SwitchTabs(MenuPage::PLAY); });
    }
    const float offlineHeight = PutOfflineArea();
    PutHint(HeaderHeight + offlineHeight +
            static_cast<float>(profileOverview.size()) * (ProfileSummaryBox::Height + 20));
    profileListArea->GetBox().SetPlace(Fill({.Bottom = LegendHeight + 10, .Top = HeaderHeight + offlineHeight + 10}));
}

// Below a short list there is room for a friend who says what the cards are for.
void StatsMenuController::PutHint(float top) {
    constexpr float figure = 400;
    constexpr float bubble = 150;
    if (profileOverview.empty() || page->GetSize().Y - top - LegendHeight < figure + bubble + 100) return;
    Box& room = page->Put<Box>(Fill({.Bottom = LegendHeight, .Top = top}));
    room.Object().MoveToBack();
    Image& nubo = PutNubo(room, At(Anchor::Center, {0, -bubble / 2 - 20}, {figure * 1.09f, figure}), "waving");
    UIAnimator::Bounce(nubo.GetBox(), {0, 1}, 1.8f, 12);
    Image& sheet = PutPanel(
        room, At(Anchor::Center, {0, figure / 2 + 20}, {std::min(GetBox().GetSize().X - 120, 760.0f), bubble}));
    sheet.Put<Label>(Fill(24), Key("_StatsPage_ProfileSelect_Summary_Hint"), Texts::Centered).FitBetween(28, 42);
}

void StatsMenuController::WelcomeChild(const std::string& name) {
    GameData& data = *GameData::Instance();
    if (data.GetProfileFromName(name) != nullptr) return;
    const auto free = std::ranges::find(data.Profiles, false, &BrusherProfile::Alive);
    if (free == data.Profiles.end()) return;
    *free = BrusherProfile();
    free->Alive = true;
    free->Name = free->displayName = name;
    free->userID = UserAccount::Instance()->GetUserId();
    free->avatarIndex = Loop::Current().GetRandom().Range(0, 6);
    data.SAVE();
}

Color StatsMenuController::BorderColourOf(const std::string& name) const {
    const UserAccount& account = *UserAccount::Instance();
    Color colour = Palette::Ink;
    for (const auto& [brush, child] : account.GetLinkedMolarixes()) {
        if (child != name) continue;
        if (const molarixData* named = account.FindMolarix(brush)) colour = named->GetColour();
    }
    return colour;
}

void StatsMenuController::PutLegend(Box& below, bool isCalendar) {
    if (!isCalendar) PutPanel(below, Fill({.Left = 20, .Right = 20}));
    const std::array<std::pair<Sprite, const char*>, 4> entries = {{
        {DaySprite(2), "_StatsPage_Legend_GoodBrush"},
        {DaySprite(1), "_StatsPage_Legend_OkBrush"},
        {DaySprite(0), "_StatsPage_Legend_BadBrush"},
        {isCalendar ? GetPicture("statistics/day-reminder") : DaySprite(-1),
         isCalendar ? "_StatsPage_Legend_Reminder" : "_StatsPage_Legend_NoData"},
    }};
    for (std::size_t i = 0; i < entries.size(); ++i) {
        Box& entry = below.Put<Box>(Part({{0.25f * static_cast<float>(i), 0}, {0.25f, 1}}, 10));
        entry.Put<Image>(At(Anchor::Top, {}, {54, 54}), entries[i].first);
        entry.Put<Label>(Along(Anchor::Bottom, 40), Key(entries[i].second), Texts::Centered).FitBetween(16, 28);
    }
}

bool StatsMenuController::IsDataInBrush() const {
    const BrushSdkController& sdk = *BrushSdkController::Instance();
    return sdk.GetConnectionState(1) == ConnectionState::Ready && sdk.IsOfflineDataAvailable(1);
}

float StatsMenuController::PutOfflineArea() {
    const std::vector<OfflineBrushings::OfBrush>& brushes = offlineProfileSummaryData.All();
    const std::size_t count = std::min(brushes.size(), MostBubbles);
    const bool isOffered = offeredSync && !profileOverview.empty();
    if (count == 0 && !isOffered) return 0;

    constexpr float introHeight = 70;
    constexpr float buttonHeight = 130;
    const float rows = static_cast<float>((count + 1) / 2);
    const float height = introHeight + rows * (OfflineSummaryBox::Size.Y + 20) + (isOffered ? buttonHeight : 0);
    Box& area = page->Put<Box>(Row(HeaderHeight, height));  // over the list: bubbles are dragged there
    area.Put<Label>(Row(0, introHeight),
                    Key(isOffered ? "_StatsPage_OfflineData_SyncRequired" : "_StatsPage_OfflineData_Intro"),
                    Texts::Centered)
        .FitBetween(22, 34);
    float top = introHeight;
    if (isOffered) {
        PutButton(area, At(Anchor::Top, {0, -top}, {560, buttonHeight - 20}), Key("_StatsPage_OfflineData_SyncButton"))
            .Clicked.Add(this, &StatsMenuController::ForceMXRetrieveData);
        top += buttonHeight;
    }
    for (std::size_t i = 0; i < count; ++i) {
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
    if (!selectedProfile.empty() || isLoading) return;
    for (const OfflineSummaryBox* bubble : offlineBubbles) {
        if (!bubble->IsHeld()) continue;
        const ProfileSummaryBox* target = TargetOf(*bubble);
        for (ProfileSummaryBox* child : profileOverview) child->HighlightProfile(child == target);
        // At its edges the list scrolls on.
        const Rect list = profileListArea->GetBox().AreaInWorld();
        const Rect held = bubble->GetBox().AreaInWorld();
        const float way = ProfileSummaryBox::Height * FrameSeconds();
        if (held.Position.Y < list.Position.Y + list.Size.Y * 0.05f) {
            profileListArea->SetOffset(profileListArea->GetOffset() + Vector2(0, way));
        } else if (held.End().Y > list.End().Y - list.Size.Y * 0.05f && held.Position.Y < list.End().Y) {
            profileListArea->SetOffset(profileListArea->GetOffset() - Vector2(0, way));
        }
        return;
    }
    if (IsDataInBrush() != offeredSync) ShowProfileSummaryPage();
}

ProfileSummaryBox* StatsMenuController::TargetOf(const OfflineSummaryBox& bubble) const {
    const Rect held = bubble.GetBox().AreaInWorld();
    const Rect list = profileListArea->GetBox().AreaInWorld();
    for (ProfileSummaryBox* child : profileOverview) {
        const Rect seen = Common(child->GetBox().AreaInWorld(), list);
        if (seen.Size.X > 0 && seen.Size.Y > 0 && seen.Overlaps(held)) return child;
    }
    return nullptr;
}

void StatsMenuController::DropOfflineBubble(const OfflineSummaryBox& bubble) {
    const ProfileSummaryBox* target = TargetOf(bubble);
    for (ProfileSummaryBox* child : profileOverview) child->HighlightProfile(false);
    if (target == nullptr) return;
    assignment = {target->GetProfileName(), bubble.GetListName(), bubble.GetColour()};
    GlobalUIController::ShowConfirmationMessage(
        Wording("%1%\n\n%2%")
            .With("%1%", Key("_StatsPage_ProfileSelect_Summary_Offline_Confirmation_Line1")
                             .With("%#MXNAME#%", bubble.GetBrushName())
                             .With("%#PROFILE#%", assignment.Child))
            .With("%2%", Key("_StatsPage_ProfileSelect_Summary_Offline_Confirmation_Line2")),
        Receiver(this, &StatsMenuController::ConfirmOfflineAssignment));
}

void StatsMenuController::ConfirmOfflineAssignment(PopupAnswer answer) {
    if (answer != PopupAnswer::Confirm || assignment.ListName.empty()) return;
    // Without what the backend knows of the child, it would be sent back blank.
    const std::vector<ProfileInfo>& profiles = UserAccount::Instance()->GetProfileInfo();
    const auto profile = std::ranges::find_if(
        profiles, [this](const ProfileInfo& each) { return IsSameName(each.name, assignment.Child); });
    if (profile == profiles.end()) return GlobalUIController::ShowServerFailedResponseError("");
    for (ProfileSummaryBox* child : profileOverview) {
        if (child->GetProfileName() == assignment.Child) child->SetBorderColour(assignment.Colour);
    }
    editProfileJSON request{.previous_names = {assignment.Child, assignment.ListName},
                            .profile_ids = profile->profile_ids,
                            .gender = profile->gender,
                            .profile_birthday = profile->profile_birthday,
                            .profile_goals = profile->profile_goals};
    assignment.ListName.clear();
    isLoading = true;
    LoadingOverlay::Show();
    MolarixAPIHandler::Instance()->EditProfile(assignment.Child, std::move(request),
                                               Receiver(this, &StatsMenuController::OfflineAssignmentResult));
}

void StatsMenuController::OfflineAssignmentResult(const Reply<std::vector<ProfileInfo>>& reply) {
    isLoading = false;
    LoadingOverlay::Hide();
    UserAccount::Instance()->ProfileInfoResponse(reply);
    if (reply.Value()) {
        ShowProfileSummaryPage();
    } else {
        GlobalUIController::ShowServerFailedResponseError("");
    }
}

void StatsMenuController::ForceMXRetrieveData() {
    GlobalSoundManager::PlayButtonSound(true);
    Services::Current().Phone.SetSleepTimeout(Phone::NeverSleep);
    BrushSdkController& sdk = *BrushSdkController::Instance();
    sdk.SetUserInfo(UserAccount::Instance()->GetUserId(), "", 1);
    sdk.RetrieveOfflineData(1);
    isLoading = true;
    LoadingOverlay::Show();
    StartRoutine(MXSyncInProgress());
}

Task<> StatsMenuController::MXSyncInProgress() {
    BrushSdkController& sdk = *BrushSdkController::Instance();
    const SteadyTime start = Loop::Current().Now();
    SteadyTime lastChange = start;
    float progress = sdk.OfflineDataRetrievalProgress(1);
    const auto isUnderWay = [&] {
        const SteadyTime now = Loop::Current().Now();
        return progress < 1 && sdk.GetConnectionState(1) == ConnectionState::Ready && now - lastChange < SyncStall &&
               now - start < SyncLimit;
    };
    while (isUnderWay()) {
        co_await Delay(333ms);
        const float before = std::exchange(progress, sdk.OfflineDataRetrievalProgress(1));
        if (progress != before) lastChange = Loop::Current().Now();
    }
    if (progress >= 1) {
        co_await Delay(UploadTime);
    } else {
        GlobalUIController::ShowTextAlert(Key("_ServerResponse_Error_Generic"));
        sdk.DisconnectMolarix(1);
    }
    ShowProfileSummaryPage();
}

void StatsMenuController::SelectProfile(const std::string& name) {
    AppSystem::LogButtonEvent("Profile Select", "Statistics");
    selectedProfile = name;
    legend = nullptr;
    profileOverview.clear();
    offlineBubbles.clear();
    Box& detail = Slide(1);
    const BrusherProfile* known = GameData::Instance()->GetProfileFromName(name);
    const BrusherProfile child = known != nullptr ? *known : BrusherProfile();

    // Whose page it is, and the way back
    Button& back = detail.Put<Button>(At(Anchor::TopLeft, {20, 0}, {440, 110}));
    back.Object().Name = "Back";
    back.Clicked.Add(this, &StatsMenuController::BackToProfileSelect);
    back.Put<Image>(Fill(), Shapes::Rounded(55), child.GetNameTagColour());
    back.Put<Image>(At(Anchor::Left, {20, 0}, {56, 56}), Shapes::Of(Shapes::Icon::Left));
    back.Put<Image>(At(Anchor::Left, {90, 0}, {100, 100}), Shapes::Circle(), child.GetMainColour())
        .Put<Image>(Fill(), AppSystem::GetProfileAvatar(child.avatarIndex));
    PutName(back, Fill({.Left = 204, .Right = 24}), name, 44);

    const std::array icons = {"icons/clock", "icons/calendar", "icons/tooth"};
    selectDetailButton.clear();
    for (std::size_t i = 0; i < icons.size(); ++i) {
        Button& button = PutIconButton(
            detail, At(Anchor::TopRight, {-20 - 130 * static_cast<float>(2 - i), 0}, {110, 110}), GetPicture(icons[i]));
        button.Object().Name = std::array{"BrushTimes", "Calendar", "Surfaces"}[i];
        button.Clicked.Add(this, [this, i] { SelectDetailPanel(static_cast<DetailType>(i)); });
        selectDetailButton.push_back(&button);
    }

    Box& range = detail.Put<Box>(Row(140, 100));
    Button& previous = PutIconButton(range, At(Anchor::Left, {20, 0}, {100, 100}), GetPicture("icons/back"));
    previous.Object().Name = "Previous";
    previous.Clicked.Add(this, [this] { ButtonAction_ChangeDateRange(-1); });
    next = &PutIconButton(range, At(Anchor::Right, {-20, 0}, {100, 100}), GetPicture("icons/forward"));
    next->Object().Name = "Next";
    next->Clicked.Add(this, [this] { ButtonAction_ChangeDateRange(1); });
    rangeLabel = &range.Put<Label>(Fill({.Left = 140, .Right = 140}), "", Texts::Heading);
    rangeLabel->FitBetween(24, 44);

    rangeModeButton.clear();
    for (const auto mode : {StatsPeriod::DateMode::WEEKLY, StatsPeriod::DateMode::MONTHLY}) {
        const bool isWeek = mode == StatsPeriod::DateMode::WEEKLY;
        Button& button = PutButton(detail, At(Anchor::Top, {isWeek ? -205.0f : 205.0f, -260}, {390, 100}),
                                   Key(isWeek ? "_StatsPage_DetailPage_ButtonLabel_WeekAverage"
                                              : "_StatsPage_DetailPage_ButtonLabel_MonthAverage"),
                                   Palette::Mist);
        button.Clicked.Add(this, [this, mode] {
            GlobalSoundManager::PlayButtonSound(true);
            period = StatsPeriod(mode, Today());
            ShowPanel();
        });
        rangeModeButton.push_back(&button);
    }
    panelArea = &detail.Put<Box>(Fill());
    SelectDetailPanel(DetailType::BRUSHTIMES);
}

void StatsMenuController::BackToProfileSelect() {
    GlobalSoundManager::PlayButtonSound(true);
    Slide(-1);
    panelArea = nullptr;
    ShowProfileSummaryPage();
}

void StatsMenuController::SelectDetailPanel(DetailType type) {
    constexpr std::array names = {"Brush Times", "Calendar", "Coverage"};
    AppSystem::LogButtonEvent(names[static_cast<std::size_t>(type)], "Statistics");
    GlobalSoundManager::PlayButtonSound(true);
    currentDetail = type;
    for (std::size_t i = 0; i < selectDetailButton.size(); ++i) {
        SetColor(*selectDetailButton[i], static_cast<DetailType>(i) == type ? Palette::Sun : Palette::Plum);
    }
    period = StatsPeriod(
        type == DetailType::BRUSHTIMES ? StatsPeriod::DateMode::WEEKLY : StatsPeriod::DateMode::MONTHLY, Today());
    ShowPanel();
}

void StatsMenuController::ButtonAction_ChangeDateRange(int direction) {
    if (summaryData.is_fallback_data) {
        return GlobalUIController::ShowTextAlert(Key("_StatsPage_DetailPage_Alert_CannotChangeDates"));
    }
    GlobalSoundManager::PlayButtonSound(true);
    period.Move(direction);
    ShowPanel();
}

void StatsMenuController::ShowPanel() {
    const bool hasModes = currentDetail == DetailType::SURFACES;
    const bool hasLegend = currentDetail == DetailType::CALENDAR;
    for (std::size_t i = 0; i < rangeModeButton.size(); ++i) {
        rangeModeButton[i]->Object().SetActive(hasModes);
        const bool isChosen = static_cast<StatsPeriod::DateMode>(i) == period.GetMode();
        SetColor(*rangeModeButton[i], isChosen ? Palette::Sun : Palette::Mist);
    }
    UpdateRangeSelector();
    if (panel) panel->Destroy();
    Box& place = panelArea->Put<Box>(Fill({.Left = 30, .Bottom = 20, .Right = 30, .Top = hasModes ? 380.0f : 270.0f}));
    panel = place.Object();
    PutPanel(place, Fill({.Left = -16, .Bottom = -10, .Right = -16, .Top = -10}));
    if (hasLegend) PutLegend(place.Put<Box>(Along(Anchor::Bottom, LegendHeight)), true);
    const Place area = Fill({.Bottom = hasLegend ? LegendHeight + 10 : 0});
    const auto put = [&]<typename Panel>(std::type_identity<Panel>) -> Panel& {
        Panel& shown = place.Put<Panel>(area, selectedProfile, period);
        shown.Failed.Add(this, &StatsMenuController::PanelFailed);
        shown.ShowsOldReport.Add(this, [this](std::chrono::local_days day) {
            period.MoveTo(day);
            UpdateRangeSelector();
        });
        return shown;
    };
    if (currentDetail == DetailType::BRUSHTIMES) {
        put(std::type_identity<BrushTimesPanel>());
    } else if (currentDetail == DetailType::SURFACES) {
        put(std::type_identity<SurfacesPanel>());
    } else {
        put(std::type_identity<CalendarPanel>()).ReminderChosen.Add(this, [] {
            MainMenuController::Instance()->FollowLink(MenuLink::Reminder);
        });
    }
}

void StatsMenuController::UpdateRangeSelector() {
    rangeLabel->SetText(period.Text());
    next->IsInteractable = period.HasNext();
}

void StatsMenuController::PanelFailed() {
    GlobalUIController::ShowErrorMessage(Key("_StatsPage_DetailPage_Alert_NoOfflineStatsAvailable"),
                                         Receiver(this, &StatsMenuController::NoOfflineStatsPopupResult));
}

}  // namespace App
