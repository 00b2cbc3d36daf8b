#pragma once

#include <string_view>

#include "app/shell/GenericPopupController.h"
#include "engine/scene/SingleInstance.h"

namespace Engine {
class Image;
}

namespace App {

class AgeGate;
class LoadingRing;

// The layer over every scene: the loading ring, alerts, questions and the parents' gate.
class GlobalUIController final : public SingleInstance<GlobalUIController> {
public:
    // Shown until it is hidden, however often it was asked for.
    static void ShowLoadingLayer(bool blocksTouches = true, bool isVisible = true);
    static void HideLoadingLayer();
    static bool IsLoading();

    // Alerts are closed by a tap; a later one takes the place of an earlier one.
    static void ShowTextAlert(Wording text) { ShowErrorMessage(std::move(text), {}); }
    static void ShowErrorMessage(Wording text, Receiver<PopupAnswer> closed);
    static void ShowInternetConnectionError(Receiver<PopupAnswer> closed = {});
    static void ShowServerFailedResponseError(std::string_view code, Receiver<PopupAnswer> closed = {});
    // The same words, for another place.
    static Wording GetServerFailedText(std::string_view code);
    // Asks until it is answered; without labels of their own the buttons say OK and Cancel.
    static void ShowConfirmationMessage(Wording text, Receiver<PopupAnswer> answered, Wording confirmLabel = {},
                                        Wording cancelLabel = {});
    // The same before something is deleted for good; Confirm deletes it.
    static void AskToDelete(Wording text, Receiver<PopupAnswer> answered, Wording deleteLabel = Key("_DELETE"),
                            Wording keepLabel = Key("_GenericPopup_Cancel"));
    // Any other message.
    static void ShowPopup(PopupMessage message, Receiver<PopupAnswer> answered = {});
    static void ForceHideAlertPopup();
    static bool IsAlertShown();

    // Lets only grown-ups on: asks for the year of birth. In the adults' edition everybody passes.
    static void GenericAgeRequest(Receiver<bool> answered);
    static void ForceHideAgeRequest();  // as if a child had closed it

    void OnFrame() override;

private:
    void OnFirstCreated() override;

    bool isLoading = false;
    Image* loading = nullptr;
    LoadingRing* ring = nullptr;
    GenericPopupController* alert = nullptr;
    AgeGate* ageGate = nullptr;
};

}  // namespace App
