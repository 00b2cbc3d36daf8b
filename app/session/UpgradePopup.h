#pragma once

#include <optional>
#include <string>

#include "app/session/UpdateProgress.h"
#include "app/shell/GenericPopupController.h"
#include "engine/ui/Look.h"

namespace App {

class QuizController;

// Leads people through the update of player 1's brush: offers it, shows how it goes, and lets
// children play a quiz meanwhile.
//
// The SDK does the work. Nothing is offered while somebody plays, and a brush that is nearly empty
// has to be charged first.
class UpgradePopup final : public Widget {
public:
    enum class PopupState {
        LOWBATTERY,
        UPGRADEAVAILABLE,
        RETRY,
        INPROGRESS,
        COMPLETE,
        FAILED,
        NOBLUETOOTH,
        NOFIRMWARE,
        NONE,
    };

    bool IsVisible() const { return state != PopupState::NONE; }
    bool IsComplete() const { return state == PopupState::COMPLETE; }

    void OnCreated() override;
    void OnFrame() override;
    void OnFocus(bool hasFocus) override;

private:
    Task<> OfferUpdate();
    Task<> ResumeUpdate();
    Task<> FollowUpdate();
    Task<> ExplainMissingFirmware();
    UpdateProgress::Outcome LookAtUpdate();
    void Show(PopupState shown);
    void Take(PopupAnswer given) { answer = given; }
    void ShowProgress();

    PopupState state = PopupState::NONE;
    ConnectionState connection = ConnectionState::None;
    bool isInFront = true;
    std::string updatedBrush;  // its serial number; empty while that is unknown
    UpdateProgress progress;
    std::optional<PopupAnswer> answer;
    GenericPopupController* message = nullptr;
    Image* waiting = nullptr;
    Label* timeLeft = nullptr;
    Slider* bar = nullptr;
    QuizController* quiz = nullptr;
    TaskScope flow;
};

}  // namespace App
