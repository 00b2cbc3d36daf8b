/*
 * Shows the brush's name in a bar and carries a new name from a window to the backend. OnFrame
 * polls through Refresh, which decides from isEditing and the connection whether the bar is seen
 * and whether an open window must go. The pen opens that window; confirming closes it and hands
 * the text to SaveUpdatedMXName, whose answer comes to MXNameUpdateResult, which refreshes the bar
 * and raises Done.
 */
#include "app/profiles/MXNameEditor.h"

#include "app/account/UserAccount.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/LoadingOverlay.h"
#include "app/shell/Names.h"
#include "app/shell/PopupPanel.h"
#include "app/shell/Sdk.h"
#include "engine/graphics/Pictures.h"
#include "engine/ui/Look.h"
#include "engine/ui/PageStack.h"
#include "engine/ui/Sender.h"

namespace App {

namespace {

using Molarix::Mobile::UIKit::ConnectionState;

constexpr float RefreshSeconds = 0.25f;

bool IsBrushReady() {
    return Sdk().GetConnectionState(1) == ConnectionState::Ready;
}

// Empty when the account does not know a brush with this serial number.
std::string CurrentName() {
    const molarixData* brush = UserAccount::Instance()->FindMolarix(Sdk().GetSerial(1));
    return brush != nullptr ? brush->name : "";
}

}  // namespace

void MXNameEditor::OnCreated() {
    bar = &Put<Box>(Fill());
    bar->Put<Image>(Fill(), Shapes::Rounded(60), Palette::Paper);
    bar->Put<Image>(At(Anchor::Left, {30, 0}, {70, 90}), GetPicture("icons/brush")).KeepsAspect = true;
    name = &bar->Put<Label>(Fill({.Left = 120, .Bottom = 10, .Right = 130, .Top = 10}), "", Texts::Heading);
    name->FitBetween(28, 48);
    Button& rename = PutIconButton(*bar, At(Anchor::Right, {-6, 0}, {108, 108}), GetPicture("icons/pen"), Palette::Sun);
    rename.Object().Name = "RenameBrush";
    rename.Clicked.Add(this, &MXNameEditor::ShowMXNameEditWindow);
    // Hides the bar at once, as isEditing starts out false.
    Refresh();
}

void MXNameEditor::SetEditing(bool editing) {
    isEditing = editing;
    Refresh();
}

void MXNameEditor::OnFrame() {
    sinceRefresh += FrameSeconds();
    if (sinceRefresh > RefreshSeconds) Refresh();
}

void MXNameEditor::Refresh() {
    sinceRefresh = 0;
    const bool isShown = isEditing && IsBrushReady();
    bar->Object().SetActive(isShown);
    if (isShown) name->SetText(CurrentName());
    // Stands apart from isShown, so losing the brush closes the window even when editing has
    // ended.
    if (window && !IsBrushReady()) Object().GetAbove<PageStack>()->Close(*window);
}

void MXNameEditor::ShowMXNameEditWindow() {
    GlobalSoundManager::PlayButtonSound(true);
    PageStack& stack = *Object().GetAbove<PageStack>();
    window = stack.OpenOver([&](Box& page) {
        Image& sheet = PutPopupPanel(page, {800, 640}).Panel;
        sheet.GetBox().SetPosition({0, 200});
        sheet.Put<Label>(Along(Anchor::Top, 110, 30), Key("_MainMenu_SelectProfile_EditMXName_Header"), Texts::Title)
            .FitBetween(32, 56);
        Label& text = sheet.Put<Label>(Along(Anchor::Top, 80, 40), Key("_MainMenu_SelectProfile_EditMXName_Text"),
                                       Texts::Centered);
        text.GetBox().SetPosition({0, -160});
        text.FitBetween(28, 40);
        Box& line = sheet.Put<Box>(At(Anchor::Center, {0, -10}, {640, 130}));
        InputField& field = PutInputField(line, Fill(), Key("_GenericText_Name"));
        field.MostCharacters = LongestName;
        field.SetText(CurrentName());
        field.Ended.Add(this, [&field] { field.SetText(FormatProfileName(field.GetText())); });
        PutSender(sheet, At(Anchor::Bottom, {0, 50}, {420, 130}), Key("_GenericText_Confirm"))
            .Clicked.Add(this, [this, &stack, &page, &field] {
                // Read before Close, since the field belongs to the page that goes. Formatted here
                // too, so the result does not depend on Ended having come first.
                const std::string typed = FormatProfileName(field.GetText());
                stack.Close(page);
                SaveUpdatedMXName(typed);
            });
    });
}

void MXNameEditor::SaveUpdatedMXName(const std::string& typed) {
    // The brush may have left while the window was open. An empty or unchanged name is dropped
    // without a request, and then Done is not raised.
    if (!IsBrushReady() || typed.empty() || IsSameName(typed, CurrentName())) return;
    LoadingOverlay::Show();
    UserAccount::Instance()->RenameMolarix(Sdk().GetSerial(1), typed,
                                           Receiver(this, &MXNameEditor::MXNameUpdateResult));
}

void MXNameEditor::MXNameUpdateResult(const Reply<AccountInfo>& reply) {
    LoadingOverlay::Hide();
    // Failures other than a refusal pass without a message; Done is raised after them, too.
    const bool isRefused = !reply.Value() && reply.Failure().Why == Failure::Reason::Refused;
    if (isRefused) GlobalUIController::ShowServerFailedResponseError("");
    Refresh();
    Done.Raise();
}

}  // namespace App
