#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/shell/GenericPopupController.h"
#include "engine/scene/SingleInstance.h"

namespace Engine {
class Canvas;
}

namespace App {

// The layer over every scene: the loading ring, alerts, questions and the parents' gate.
class GlobalUIController final : public SingleInstance<GlobalUIController> {
public:
    // Shown until it is hidden, however often it was asked for.
    static void ShowLoadingLayer(bool blocksTouches = true, bool isVisible = true);
    static void ShowInvisibleLoadingLayer() { ShowLoadingLayer(true, false); }
    static void HideLoadingLayer();
    static bool IsLoading();

    // Alerts are closed by a tap; a later one takes the place of an earlier one.
    static void ShowTextAlert(std::string text);
    static void ShowErrorMessage(std::string text, Receiver<PopupAnswer> closed);
    static void ShowInternetConnectionError(Receiver<PopupAnswer> closed = {});
    static void ShowServerFailedResponseError(std::string_view code, Receiver<PopupAnswer> closed = {});
    // Asks until it is answered; without labels of their own the buttons say yes and no.
    static void ShowConfirmationMessage(std::string text, Receiver<PopupAnswer> answered, std::string confirmLabel = {},
                                        std::string cancelLabel = {});
    static void ForceHideAlertPopup();

    // Lets only grown-ups on: asks for the year of birth. In the adults' edition everybody passes.
    static void GenericAgeRequest(Receiver<bool> answered);

private:
    struct Choice {
        std::string Label;
        PopupAnswer Answer;
    };

    void OnFirstCreated() override;
    void ShowPopup(std::string text, Receiver<PopupAnswer> answered, std::vector<Choice> choices);

    Canvas* canvas = nullptr;
    Ref<GameObject> loading;
    Ref<GameObject> popup;
};

}  // namespace App
