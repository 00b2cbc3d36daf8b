#pragma once

#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"
#include "sdk/facade/BrushValues.h"

namespace App {

// What belongs to the app as a whole: sound, language, the brush on a flight, and the makers' ear.
class GeneralPage final : public Widget {
public:
    Event<> LanguageWanted;

    void OnCreated() override;
    void OnFrame() override;

private:
    void ShowFlightMode();
    void Button_TriggerFlightMode();
    void FlightModeConfirmation(PopupAnswer answer);
    void ShowSound();
    void Button_ToggleSound();
    void OpenLink(const char* button, const char* linkType);

    // For parents only.
    void Ask(void (GeneralPage::*action)());
    void Continue(bool isAdult);
    void Button_ShowFeedback();
    void Button_OpenTermsLink() { OpenLink("Show Terms & Conditions", "terms_and_conditions"); }
    void Button_OpenPrivacyLink() { OpenLink("Show Privacy Policy", "privacy_policy"); }

    Button* flightMode = nullptr;
    Image* flightSign = nullptr;
    Label* flightState = nullptr;
    Image* soundSign = nullptr;
    Label* soundState = nullptr;
    Molarix::Mobile::UIKit::ConnectionState lastConnectionState{};
    void (GeneralPage::*asked)() = nullptr;
};

}  // namespace App
