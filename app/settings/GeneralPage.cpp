/*
 * Fills the page with rows and keeps two of them, flight mode and sound, in step with the state
 * they show. OnCreated builds the rows, keeps pointers to the parts that change and draws both
 * states once. Later OnFrame redraws flight mode when the connection changes, and the handlers
 * redraw their own row. Terms, privacy and feedback go through Ask and Continue, which hold the
 * action back until the age question is answered.
 */
#include "app/settings/GeneralPage.h"

#include "app/account/MolarixAPIHandler.h"
#include "app/session/FeedBack.h"
#include "app/session/FlightMode.h"
#include "app/settings/DebugMenu.h"
#include "app/settings/LogSettingsButton.h"
#include "app/settings/ParentMenuControl.h"
#include "app/shell/CorporateColors.h"
#include "app/shell/Form.h"
#include "app/shell/GlobalSoundManager.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/Sdk.h"
#include "app/shell/Services.h"
#include "engine/core/Build.h"
#include "engine/core/EnumName.h"
#include "engine/device/Phone.h"

namespace App {

using Molarix::Mobile::UIKit::ConnectionState;
using Molarix::Mobile::UIKit::DeviceFeature;

namespace {

bool IsBrushReady() {
    return Sdk().GetConnectionState(1) == ConnectionState::Ready;
}

}  // namespace

void GeneralPage::OnCreated() {
    Form form(*this);
    const auto putRow = [&](std::string_view sign, const char* text) { return PutListRow(form, sign, Key(text)); };
    // Keeps 200 free at the right for the state. The row only refers to its label, so the pointer
    // stays good after the local ListRow is gone.
    const auto putState = [](const ListRow& row) {
        row.Text.GetBox().SetPlace(Fill({.Left = 136, .Right = 200}));
        return &row.State;
    };
    const ListRow flight = putRow("flight-mode-off", "_SettingsPage_General_ButtonLabel_FlightMode");
    flightMode = &flight.Touch;
    flightSign = &flight.Sign;
    flightState = putState(flight);
    flightMode->Clicked.Add(this, &GeneralPage::Button_TriggerFlightMode);

    const ListRow sound = putRow("sound-on", "_SettingsPage_General_ButtonLabel_Sound");
    soundSign = &sound.Sign;
    soundState = putState(sound);
    sound.Touch.Clicked.Add(this, &GeneralPage::Button_ToggleSound);

    putRow("language", "_SettingsPage_General_ButtonLabel_Language").Touch.Clicked.Add(this, [this] {
        GlobalSoundManager::PlayButtonSound(true);
        LanguageWanted.Raise();
    });

    // What leads out of the app looks like a link.
    const auto putLink = [&](std::string_view sign, const char* text, void (GeneralPage::*action)()) {
        const ListRow row = putRow(sign, text);
        row.Text.SetStyle({.Size = 42, .IsUnderlined = true});
        row.Text.Tint = CorporateColors::ZendaRebrandColours::blue;
        // The action is captured by value, because putLink's parameters no longer exist when the
        // tap comes.
        row.Touch.Clicked.Add(this, [this, action] { Ask(action); });
    };
    putLink("terms", "_SettingsPage_General_ButtonLabel_Terms", &GeneralPage::Button_OpenTermsLink);
    putLink("terms", "_SettingsPage_General_ButtonLabel_Privacy", &GeneralPage::Button_OpenPrivacyLink);
    putLink("support", "_SettingsPage_General_ButtonLabel_Feedback", &GeneralPage::Button_ShowFeedback);
    if (!IsProductionBuild()) {
        PutButton(form, form.Next(110), "DEBUG MENU", Palette::Mist).Clicked.Add(this, [this] {
            DebugMenu::Show(GetScene());
        });
    }

    ShowSound();
    // A brush that is ready cannot still be in flight mode. The flag is cleared before
    // ShowFlightMode reads it, or the row would open as on and locked.
    if (IsBrushReady()) BrushInFlightMode() = false;
    ShowFlightMode();
}

void GeneralPage::OnFrame() {
    const ConnectionState state = Sdk().GetConnectionState(1);
    // The exchange stores the new state and returns the old one, so a frame without a change ends
    // here. From Connecting to Ready it goes on, clears the flag and redraws; from Ready to Ready
    // it does nothing.
    if (std::exchange(lastConnectionState, state) == state) return;
    if (state == ConnectionState::Ready) BrushInFlightMode() = false;
    ShowFlightMode();
}

// The row can be tapped only while the flag is off and a ready brush has the feature. There is no
// way to switch it off here: the flag falls when the brush connects again.
void GeneralPage::ShowFlightMode() {
    const bool isOn = BrushInFlightMode();
    flightState->SetText(Key(isOn ? "_GenericText_On" : "_GenericText_Off"));
    flightSign->Sprite = GetSign(isOn ? "flight-mode-on" : "flight-mode-off");
    const bool canFly = IsBrushReady() && Sdk().IsFeatureAvailable(DeviceFeature::AirplaneMode, 1);
    flightMode->IsInteractable = !isOn && canFly;
}

void GeneralPage::Button_TriggerFlightMode() {
    LogSettingsButton("Trigger Flight Mode", "General");
    GlobalUIController::ShowConfirmationMessage(
        Wording("%1\n\n%2").With("%1", Key("_AIRPLANEMODE1")).With("%2", Key("_AIRPLANEMODE2")),
        Receiver(this, &GeneralPage::FlightModeConfirmation));
}

// The brush may have gone while somebody was thinking.
void GeneralPage::FlightModeConfirmation(PopupAnswer answer) {
    if (answer != PopupAnswer::Confirm || !IsBrushReady()) return;
    Sdk().ActivateAirplaneMode(1);
    // OnFrame clears the flag only on a change to Ready, so it holds while the connection simply
    // goes on reading Ready.
    BrushInFlightMode() = true;
    ShowFlightMode();
    GlobalUIController::ShowTextAlert(
        Wording("%1\n\n%2").With("%1", Key("_AIRPLANEMODE4")).With("%2", Key("_AIRPLANEMODE3")));
}

void GeneralPage::ShowSound() {
    const bool isOn = GlobalSoundManager::GetAllowSound();
    soundState->SetText(Key(isOn ? "_GenericText_On" : "_GenericText_Off"));
    soundSign->Sprite = GetSign(isOn ? "sound-on" : "sound-off");
}

void GeneralPage::Button_ToggleSound() {
    LogSettingsButton("Toggle Sound", "General");
    // Played before the toggle, so the old setting decides about this sound.
    GlobalSoundManager::PlayButtonSound(true);
    GlobalSoundManager::ToggleSound();
    ShowSound();
}

void GeneralPage::Ask(void (GeneralPage::*action)()) {
    // Must be set before the question: on a page inside the parents' menu AskForGrownUp answers
    // within the call, and Continue reads this field at once. A later Ask replaces the earlier
    // action.
    asked = action;
    ParentMenuControl::AskForGrownUp(*this, Receiver(this, &GeneralPage::Continue));
}

void GeneralPage::Continue(bool isAdult) {
    if (isAdult) (this->*asked)();
}

void GeneralPage::Button_ShowFeedback() {
    GlobalSoundManager::PlayButtonSound(true);
    FeedBack::Instance()->Ask();
}

void GeneralPage::OpenLink(const char* button, const char* linkType) {
    LogSettingsButton(button, "General");
    GlobalSoundManager::PlayButtonSound(true);
    // Read at each tap, so the link follows a language changed since the page was built.
    const std::string language = EnumName(Localization::Instance()->GetLanguage());
    Services::Current().Phone.OpenLink(MolarixAPIHandler::GetMultiRedirectLink(linkType, language));
}

}  // namespace App
