/*
 * Builds the start page for adults and keeps it in step with their brush. Creation puts the
 * widgets and keeps pointers to those that change; from then on each frame reads the connection,
 * swaps picture and clock and sets the texts. Taps go the other way, to the connection, to the
 * settings or to a page laid over this one on the page stack.
 */
#include "app/menu/AdultStartPage.h"

#include <algorithm>

#include "app/menu/AdultResults.h"
#include "app/menu/MenuPages.h"
#include "app/session/MXConnectUI.h"
#include "app/shell/BrushHeadReminder.h"
#include "app/shell/Chronos.h"
#include "app/shell/GamePicture.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/SplashScreen.h"
#include "app/shell/TimeTexts.h"
#include "engine/core/Waits.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"

namespace App {

namespace {

using Molarix::Mobile::UIKit::ConnectionState;

constexpr float ClockSize = 560;

}  // namespace

void AdultStartPage::OnCreated() {
    Put<Image>(Fill(), Palette::Mist);
    Put<Image>(At(Anchor::Top, {0, -260}, {600, 200}), GetLogo());
    // Shares its centre with the clock; OnFrame shows one of the two at a time.
    picture = &Put<Image>(At(Anchor::Center, {0, 120}, {700, 487}), GetPicture("connect/wake"));
    PutClock();
    // The caption stays empty here because OnFrame sets it from whether a brushing is running.
    brushButton = &PutButton(*this, At(Anchor::Bottom, {0, 360}, {680, 170}), "");
    brushButton->Clicked.Add(this, &AdultStartPage::ToggleBrushing);
    PutButton(*this, At(Anchor::Bottom, {-175, 150}, {330, 150}), Key("_AdultResults_Button"), Palette::Plum)
        .Clicked.Add(this, [this] { OpenOver([](Box& page) { page.Put<AdultResults>(Fill()); }); });
    PutButton(*this, At(Anchor::Bottom, {175, 150}, {330, 150}), Key("_SettingsPage_Header"), Palette::Plum)
        .Clicked.Add(this, &AdultStartPage::OpenSettings);
    Put<MXConnectUI>(Fill(), MXConnectUI::Menu{});
}

// Also when what the login has led to is closed.
void AdultStartPage::OnEnabled() {
    StartRoutine(RemindOfBrushHead());
}

// Some phones keep an app for weeks.
void AdultStartPage::OnFocus(bool hasFocus) {
    if (hasFocus) StartRoutine(RemindOfBrushHead());
}

Task<> AdultStartPage::RemindOfBrushHead() {
    // Both must hold at the same moment, so the reminder never comes up over the splash screen or
    // another alert.
    co_await Until([] { return !SplashScreen::IsShown() && !GlobalUIController::IsAlertShown(); });
    ToothbrushReminderCheck(Receiver(this, &AdultStartPage::ReminderContinue));
}

void AdultStartPage::ReminderContinue(PopupAnswer answer) {
    if (answer != PopupAnswer::Confirm) return;
    // Set before the settings are built, so that the link is already there when they are.
    MenuPages::Instance()->Link = MenuLink::Reminder;
    OpenSettings();
}

void AdultStartPage::ToggleBrushing() {
    MXConnectUI& connection = *MXConnectUI::Instance();
    // A running brushing can be stopped even if the brush is no longer ready, since either
    // condition is enough.
    if (connection.IsBackgroundBrushing() || Sdk().GetConnectionState(1) == ConnectionState::Ready) {
        return connection.ToggleBackgroundBrushing();
    }
    GlobalSoundManager::PlayButtonSound(false);
    connection.AskForBrush();
}

void AdultStartPage::PutClock() {
    constexpr float Width = 44;
    clock = &Put<Image>(At(Anchor::Center, {0, 120}, {ClockSize, ClockSize}), Shapes::Circle(), Palette::Paper);
    // Half of the 560 is 280, less 20 gives 260: the radius of the area that Fill(20) leaves. Both
    // rings use this frame, so the green one covers the pale one exactly.
    const Sprite frame = Shapes::Frame(ClockSize / 2 - 20, Width);
    clock->Put<Image>(Fill(20), frame, Palette::Mist);
    ring = &clock->Put<Image>(Fill(20), frame, Palette::Leaf);
    ring->FillKind = Image::Fill::Round;
    TextStyle large = Texts::Title;
    large.Size = 150;
    time = &clock->Put<Label>(Fill(90), Wording(), large);
    time->FitBetween(80, large.Size);  // some forget to switch off
}

void AdultStartPage::OnFrame() {
    MXConnectUI& connection = *MXConnectUI::Instance();
    // Popups are held back while another page lies over this one.
    connection.AllowPopups = Object().GetAbove<PageStack>()->Count() == 1;
    const bool isBrushing = connection.IsBackgroundBrushing();
    const auto seconds = static_cast<int>(connection.GetBackgroundSeconds());
    // The seconds are cut to whole ones, so the picture stays during the first second.
    const bool showsClock = seconds > 0;  // until the brush runs, the picture says what to do
    clock->Object().SetActive(showsClock);
    picture->Object().SetActive(!showsClock);
    time->SetText(LengthText(seconds));
    // A brushing longer than the play time keeps the ring full: 150 of 120 seconds would be 1.25
    // and becomes 1.
    ring->FillAmount = std::min(connection.GetBackgroundSeconds() / static_cast<float>(Chronos::GetPlayTime()), 1.0f);
    brushButton->Caption->SetText(Key(isBrushing ? "_AdultStart_Stop" : "_AdultStart_Brush"));
}

void AdultStartPage::OpenSettings() {
    if (!MenuPages::Instance()->Has(MenuPage::SETTINGS)) return;
    OpenOver([](Box& page) { MenuPages::Instance()->Build(MenuPage::SETTINGS, page); });
}

// The start page goes on below: what is brushed meanwhile counts, too.
void AdultStartPage::OpenOver(void (*build)(Box& page)) {
    // The lambdas below refer to the stack itself, not to a local copy, so they stay valid after
    // this method has returned.
    PageStack& pages = *Object().GetAbove<PageStack>();
    pages.OpenOver([&pages, build](Box& page) {
        build(page);
        PutIconButton(page, At(Anchor::TopRight, {-24, -24}, {110, 110}), GetPicture("icons/close"))
            .Clicked.Add(&pages, [&pages] { pages.Close(); });
    });
}

}  // namespace App
