/*
 * Shows the statistics of one child: a panel of brush times, calendar or surfaces for a chosen
 * week or month. Buttons change the detail, the mode or the period, and each change ends in
 * ShowPanel, which replaces the panel by a new one for the current period. The period is shared
 * both ways, for a panel that shows an older report moves it back. A new day also leads to a new
 * panel.
 */
#include "app/menu/ChildStatsPage.h"

#include <array>
#include <type_traits>

#include "app/menu/DayLook.h"
#include "app/menu/MainMenuController.h"
#include "app/menu/Row.h"
#include "app/menu/StatsPanels.h"
#include "app/profiles/GameData.h"
#include "app/shell/AppSystem.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Look.h"

namespace App {

namespace {

// Icon is the button's picture and Name the name of its object, while LoggedName is what the
// button event reports.
struct Detail {
    const char* Icon;
    const char* Name;
    const char* LoggedName;
};
// By DetailType.
constexpr std::array Details{
    Detail{"icons/clock", "BrushTimes", "Brush Times"},
    Detail{"icons/calendar", "Calendar", "Calendar"},
    Detail{"icons/tooth", "Surfaces", "Coverage"},
};

}  // namespace

void ChildStatsPage::OnCreated() {
    PutWayBack();
    PutDetails();
    PutRange();
    PutRangeModes();
    panelArea = &Put<Box>(Fill());
    // Comes last because it colours the buttons, sets the range text and fills the panel area,
    // which must all exist by then.
    SelectDetailPanel(DetailType::BRUSHTIMES);
}

// It says whose page it is.
void ChildStatsPage::PutWayBack() {
    const BrusherProfile* known = GameData::Instance()->GetProfileFromName(child);
    // An unknown child gets a default profile, so the button still has colours and an avatar; the
    // name shown is the one the page was given.
    const BrusherProfile profile = known != nullptr ? *known : BrusherProfile();
    Button& back = Put<Button>(At(Anchor::TopLeft, {20, 0}, {440, 110}));
    back.Object().Name = "Back";
    back.Clicked.Add(this, [this] { Left.Raise(); });
    Object().Add<BackKey>().Pressed.Add(this, [this] { Left.Raise(); });
    back.Put<Image>(Fill(), Shapes::Rounded(55), profile.GetNameTagColour());
    back.Put<Image>(At(Anchor::Left, {20, 0}, {56, 56}), Shapes::Of(Shapes::Icon::Left));
    back.Put<Image>(At(Anchor::Left, {90, 0}, {100, 100}), Shapes::Circle(), profile.GetMainColour())
        .Put<Image>(Fill(), AppSystem::GetProfileAvatar(profile.avatarIndex));
    PutName(back, Fill({.Left = 204, .Right = 24}), child, 44);
}

void ChildStatsPage::PutDetails() {
    for (std::size_t i = 0; i < Details.size(); ++i) {
        // Places the three from left to right, the last one at the edge: -280, -150 and -20.
        const Place place = At(Anchor::TopRight, {-20 - 130 * static_cast<float>(2 - i), 0}, {110, 110});
        Button& button = PutIconButton(*this, place, GetPicture(Details[i].Icon));
        button.Object().Name = Details[i].Name;
        button.Clicked.Add(this, [this, i] { SelectDetailPanel(static_cast<DetailType>(i)); });
        // The position in this list is the DetailType, which SelectDetailPanel relies on to colour
        // the chosen button.
        selectDetailButton.push_back(&button);
    }
}

void ChildStatsPage::PutRange() {
    Box& range = Put<Box>(Row(140, 100));
    Button& previous = PutIconButton(range, At(Anchor::Left, {20, 0}, {100, 100}), GetPicture("icons/back"));
    previous.Object().Name = "Previous";
    previous.Clicked.Add(this, [this] { ButtonAction_ChangeDateRange(-1); });
    next = &PutIconButton(range, At(Anchor::Right, {-20, 0}, {100, 100}), GetPicture("icons/forward"));
    next->Object().Name = "Next";
    next->Clicked.Add(this, [this] { ButtonAction_ChangeDateRange(1); });
    rangeLabel = &range.Put<Label>(Fill({.Left = 140, .Right = 140}), "", Texts::Heading);
    rangeLabel->FitBetween(28, 44);
}

void ChildStatsPage::PutRangeModes() {
    // The order must be that of the DateMode values, as ShowPanel turns the position of a button
    // back into its mode.
    for (const auto mode : {StatsPeriod::DateMode::WEEKLY, StatsPeriod::DateMode::MONTHLY}) {
        const bool isWeek = mode == StatsPeriod::DateMode::WEEKLY;
        Button& button = PutButton(*this, At(Anchor::Top, {isWeek ? -205.0f : 205.0f, -260}, {390, 100}),
                                   Key(isWeek ? "_StatsPage_DetailPage_ButtonLabel_WeekAverage"
                                              : "_StatsPage_DetailPage_ButtonLabel_MonthAverage"),
                                   Palette::Mist);
        button.Clicked.Add(this, [this, mode] {
            GlobalSoundManager::PlayButtonSound(true);
            // Begins at today again, so changing the mode leaves any earlier week or month.
            period = StatsPeriod(mode, Today());
            ShowPanel();
        });
        rangeModeButton.push_back(&button);
    }
}

// Each detail starts at the present period, brush times by week and the others by month; a period
// chosen before is not carried over.
void ChildStatsPage::SelectDetailPanel(DetailType type) {
    AppSystem::LogButtonEvent(Details[static_cast<std::size_t>(type)].LoggedName, "Statistics");
    GlobalSoundManager::PlayButtonSound(true);
    currentDetail = type;
    for (std::size_t i = 0; i < selectDetailButton.size(); ++i) {
        SetColor(*selectDetailButton[i], static_cast<DetailType>(i) == type ? Palette::Sun : Palette::Plum);
    }
    period = StatsPeriod(
        type == DetailType::BRUSHTIMES ? StatsPeriod::DateMode::WEEKLY : StatsPeriod::DateMode::MONTHLY, Today());
    ShowPanel();
}

void ChildStatsPage::ButtonAction_ChangeDateRange(int direction) {
    // Offline the period and its panel stay as they are, and a message says why.
    if (isOffline) {
        return GlobalUIController::ShowTextAlert(Key("_StatsPage_DetailPage_Alert_CannotChangeDates"));
    }
    GlobalSoundManager::PlayButtonSound(true);
    period.Move(direction);
    ShowPanel();
}

// Who has left the present week or month open finds the present one, and any other stays.
void ChildStatsPage::OnFrame() {
    // ShowPanel notes the day, so the rest runs once after midnight and not in each frame.
    if (Today() == shownDay) return;
    StatsPeriod present(period.GetMode(), Today());
    // The old period is asked: if it had a next one it was a past one, and the new object goes
    // back to its start. Otherwise the new object stays at today, so an open present week moves on
    // by itself.
    if (period.HasNext()) present.MoveTo(period.Start());
    period = present;
    ShowPanel();
}

void ChildStatsPage::ShowPanel() {
    shownDay = Today();
    const bool hasModes = currentDetail == DetailType::SURFACES;
    const bool hasLegend = currentDetail == DetailType::CALENDAR;
    for (std::size_t i = 0; i < rangeModeButton.size(); ++i) {
        rangeModeButton[i]->Object().SetActive(hasModes);
        // Positions in the list serve as DateMode values here.
        const bool isChosen = static_cast<StatsPeriod::DateMode>(i) == period.GetMode();
        SetColor(*rangeModeButton[i], isChosen ? Palette::Sun : Palette::Mist);
    }
    UpdateRangeSelector();
    if (panel) panel->Destroy();
    // The mode buttons begin 260 below the top and are 100 high, so with them the panel starts at
    // 380; without them it can start at 270.
    Box& place = panelArea->Put<Box>(Fill({.Left = 30, .Bottom = 20, .Right = 30, .Top = hasModes ? 380.0f : 270.0f}));
    panel = place.Object();
    PutPanel(place, Fill({.Left = -16, .Bottom = -10, .Right = -16, .Top = -10}));
    if (hasLegend) PutDayLegend(place.Put<Box>(Along(Anchor::Bottom, DayLegendHeight)), true);
    const Place area = Fill({.Bottom = hasLegend ? DayLegendHeight + 10 : 0});
    // A plain call can't name the template argument of a lambda, so the type of the panel travels
    // in an empty type_identity object. All three panels get the same area, child, period and
    // handlers this way.
    const auto put = [&]<typename Panel>(std::type_identity<Panel>) -> Panel& {
        Panel& shown = place.Put<Panel>(area, child, period);
        shown.Failed.Add(this, &ChildStatsPage::PanelFailed);
        // The panel already shows the older report, so only the text and the arrow follow. Calling
        // ShowPanel here would throw away the very panel that is reporting.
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
        // Only the calendar has this event, which is why put returns the panel with its own type.
        put(std::type_identity<CalendarPanel>()).ReminderChosen.Add(this, [] {
            MainMenuController::Instance()->FollowLink(MenuLink::Reminder);
        });
    }
}

void ChildStatsPage::UpdateRangeSelector() {
    rangeLabel->SetText(period.Text());
    // Without a next period the arrow is off, so nobody can tap beyond the present one.
    next->IsInteractable = period.HasNext();
}

void ChildStatsPage::PanelFailed() {
    // What happens next depends on the answer to the message, which goes to
    // NoOfflineStatsPopupResult.
    GlobalUIController::ShowErrorMessage(Key("_StatsPage_DetailPage_Alert_NoOfflineStatsAvailable"),
                                         Receiver(this, &ChildStatsPage::NoOfflineStatsPopupResult));
}

}  // namespace App
