/*
 * Counts down the life of a brush head and lets the user start it anew. The one lasting value is
 * the date in NoticeHistory, which is the day the head is due and not the day it was put on. Reset
 * and Confirm store a new due date and then call ShowToothbrushReminderPage, which reads it back
 * and refreshes texts, gauge and pictures together. OnCreated builds the widgets first, since that
 * refresh writes through the pointers it fills.
 */
#include "app/settings/ToothbrushReminderPage.h"

#include <algorithm>
#include <string>

#include "app/settings/LogSettingsButton.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/DatePicker.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/BackKey.h"

namespace App {

namespace {

using std::chrono::days;
using std::chrono::local_days;

// Days from a change to the due date. It also caps the days left and divides the gauge, so it must
// stay above zero.
constexpr int Lifetime = NoticeHistory::defaultReminderDuration;
constexpr int BrushingsADay = 2;

// The day on which the present brush head was put on.
std::chrono::year_month_day LastChange() {
    // Undoes the sum made in Reset and Confirm. Rounding down to whole days drops any time of day
    // in the stored date.
    return std::chrono::year_month_day(floor<days>(NoticeHistory().GetCurrentReminderDate()) - days(Lifetime));
}

}  // namespace

void ToothbrushReminderPage::OnCreated() {
    using namespace CorporateColors;
    const bool isForAdults = IsAdultApp();
    Form form(*this);
    // Left empty here; the refresh at the end of OnCreated fills it in.
    subheaderText = &form.GetView().Content().Put<Label>(form.Next(110), Wording(), Texts::Heading);
    subheaderText->FitBetween(30, Texts::Heading.Size);

    Box& middle = form.GetView().Content().Put<Box>(form.Next(340));
    // Three discs lie on one another: the dark ring, the gauge over it, and a paper disc inset by
    // 34 that leaves a rim of that width in view. The paper disc has to come after the gauge, or
    // the gauge would cover it.
    Image& ring = middle.Put<Image>(At(Anchor::Left, {10, 0}, {340, 340}), Shapes::Circle(), RebrandColours::darkBlue);
    gauge = &ring.Put<Image>(Fill(), Shapes::Circle());
    gauge->FillKind = Image::Fill::Round;
    Image& inside = ring.Put<Image>(Fill(34), Shapes::Circle(), Palette::Paper);
    brushHead = &inside.Put<Image>(Fill(12));
    brushHead->KeepsAspect = true;
    // The worn picture lies over the new one and fades in with use. Other apps do not get it, so
    // code that uses wear must test for null.
    if (isForAdults) {
        wear = &brushHead->Put<Image>(Fill(), GetPicture("manual/head-worn"));
        wear->KeepsAspect = true;
    }
    // The row is as wide as its parent less 380 and moved 190 to the right. It thus starts at 380,
    // past the ring that ends at 350, and reaches the right edge.
    const auto putCount = [&middle](float y, const char* icon) {
        Box& row = middle.Put<Box>(
            {.AnchorMin = Anchor::Left, .AnchorMax = Anchor::Right, .Position = {190, y}, .Size = {-380, 124}});
        row.Put<Image>(At(Anchor::Left, {0, 0}, {72, 72}), GetPicture(icon));
        Label& text = row.Put<Label>(Fill({.Left = 92}), Wording(), TextStyle{.Size = 40, .IsBold = true});
        text.FitBetween(28, 40);
        return &text;
    };
    dayCount = putCount(65, "icons/calendar");
    sessionCount = putCount(-65, "icons/brush");

    tipText = &form.GetView().Content().Put<Label>(form.Next(100), Wording(), Texts::Centered);
    tipText->FitBetween(28, Texts::Centered.Size);
    PutButton(form, form.Next(130, 640), Key("_SettingsPage_Reminder_Plover_ReplacementCompleteButton"))
        .Clicked.Add(this, &ToothbrushReminderPage::Reset);
    PutButton(form, form.Next(110, 640), Key("_SettingsPage_Reminder_ManualSetButton"), Palette::Plum)
        .Clicked.Add(this, &ToothbrushReminderPage::Button_Reminder_ShowSetManualPopup);

    form.Skip(30);
    form.PutText(
        Key(isForAdults ? "_SettingsPage_Reminder_Plover_InfoHeader" : "_SettingsPage_Reminder_Kestrel_InfoHeader"),
        Texts::Heading);
    form.PutText(Key("_SettingsPage_Reminder_Plover_InfoText"), Texts::Centered);
    // Must come last, as it writes to the labels and images made above.
    ShowToothbrushReminderPage();
}

// Somebody may leave it open overnight.
void ToothbrushReminderPage::OnFrame() {
    // The refresh sets shownDay, so this does the work once per change of day and costs a
    // comparison on other frames. Testing for inequality also catches a clock that was set back.
    if (Today() != shownDay) ShowToothbrushReminderPage();
}

// The popup hangs on the canvas and not on this page, so it would stay open when the page goes
// away.
void ToothbrushReminderPage::OnDisabled() {
    ClosePopup();
}

void ToothbrushReminderPage::ShowToothbrushReminderPage() {
    using namespace CorporateColors;
    const auto end = floor<days>(NoticeHistory().GetCurrentReminderDate());
    shownDay = Today();
    // A head due five days ago gives -5, which becomes 0. The due day itself also gives 0 and so
    // counts as overdue.
    const int left = std::clamp(static_cast<int>((end - shownDay).count()), 0, Lifetime);
    const bool isOverdue = left == 0;
    subheaderText->SetText(
        Key(isOverdue ? "_SettingsPage_Reminder_Plover_Subheader_Overdue" : "_SettingsPage_Reminder_Plover_Subheader"));
    const char* tip = IsAdultApp() ? "_SettingsPage_Reminder_Plover_TipText" : "_SettingsPage_Reminder_Kestrel_TipText";
    tipText->SetText(Key(isOverdue ? "_SettingsPage_Reminder_Plover_TipText_Overdue" : tip));
    gauge->Tint = isOverdue ? RebrandColours::pink : RebrandColours::lightGreen;
    // Shows the share used up, not what is left: with a Lifetime of 90 and 30 days left it is 60 /
    // 90, about 0.67. The cast comes before the division, which would otherwise drop the fraction.
    gauge->FillAmount = static_cast<float>(Lifetime - left) / Lifetime;
    brushHead->Sprite = GetPicture(isOverdue ? "manual/head-worn" : "manual/head-new");
    if (wear != nullptr) wear->Tint.A = gauge->FillAmount;
    // Both counts come from the same days. With 12 of 90 days left, the day label gets 12 and 90,
    // the session label 24 and 180.
    const auto show = [=](Label& label, const char* text, int perDay) {
        label.SetText(Key(text)
                          .With("%#LEFT#%", std::to_string(left * perDay))
                          .With("%#ALL#%", std::to_string(Lifetime * perDay)));
        label.Tint = isOverdue ? brivonRed : Palette::Ink;
    };
    show(*dayCount, "_SettingsPage_Reminder_Plover_DayCount", 1);
    show(*sessionCount, "_SettingsPage_Reminder_Plover_SessionCount", BrushingsADay);
}

void ToothbrushReminderPage::Reset() {
    GlobalSoundManager::PlayButtonSound(true);
    // Store first, then refresh, because the refresh reads the date back from NoticeHistory.
    NoticeHistory().SetCurrentReminderDate(Today() + days(Lifetime));
    ShowToothbrushReminderPage();
    GlobalUIController::ShowPopup({.Text = Key("_SettingsPage_Reminder_DateResetConfirmation_Text"),
                                   .Header = Key("_SettingsPage_Reminder_DateResetConfirmation_Header"),
                                   .Picture = GetPicture("parents/reminder")});
}

void ToothbrushReminderPage::Button_Reminder_ShowSetManualPopup() {
    LogSettingsButton("Edit Date", "Toothbrush Reminder");
    GlobalSoundManager::PlayButtonSound(true);
    const Canvas& canvas = *Object().GetAbove<Canvas>();
    const PopupPanel sheet = PutPopupPanel(canvas, {PopupWidth(canvas.GetBox()), 1330});
    popup = sheet.Ground.Object();
    popup->Add<BackKey>().Pressed.Add(this, &ToothbrushReminderPage::ClosePopup);
    sheet.Panel
        .Put<Label>(Along(Anchor::Top, 130, 40), Key("_SettingsPage_Reminder_ManualSetPopup_Header"), Texts::Heading)
        .FitBetween(30, Texts::Heading.Size);
    // Kept for Confirm, which reads the chosen day from it; it belongs to the popup and goes with
    // it.
    datePicker = &sheet.Panel.Put<DatePicker>(Fill({.Left = 40, .Bottom = 200, .Right = 40, .Top = 200}));
    // Opens on the day that the stored date implies. With future days ruled out, the new due date
    // lies at most Lifetime days ahead.
    datePicker->Show(LastChange(), {.AllowsFuture = false});
    Box& buttons = sheet.Panel.Put<Box>(Along(Anchor::Bottom, 120, 50));
    PutButton(buttons, Part({{0, 0}, {0.5f, 1}}, {.Right = 12}), Key("_SettingsPage_Reminder_ManualSetPopup_Cancel"),
              Palette::Plum)
        .Clicked.Add(this, &ToothbrushReminderPage::ClosePopup);
    PutButton(buttons, Part({{0.5f, 0}, {0.5f, 1}}, {.Left = 12}), Key("_SettingsPage_Reminder_ManualSetPopup_Confirm"))
        .Clicked.Add(this, &ToothbrushReminderPage::Confirm);
}

void ToothbrushReminderPage::Confirm() {
    // The picker holds the day of the change, so Lifetime is added: 1 March with 90 days is stored
    // as 30 May, and LastChange turns that back into 1 March.
    NoticeHistory().SetCurrentReminderDate(local_days(datePicker->GetDate()) + days(Lifetime));
    ShowToothbrushReminderPage();
    // Closing comes after the date has been read, since the picker is part of the popup.
    ClosePopup();
}

void ToothbrushReminderPage::ClosePopup() {
    // OnDisabled calls this whether or not a popup was opened, hence the test.
    if (popup) popup->Destroy();
}

}  // namespace App
