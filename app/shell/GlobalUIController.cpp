#include "app/shell/GlobalUIController.h"

#include <utility>

#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/Texts.h"
#include "engine/core/Loop.h"

namespace App {

void GlobalUIController::OnFirstCreated() {
    Object().Name = "GlobalUI";
    canvas = &AddCanvas(Object(), Cover::Global);
}

void GlobalUIController::ShowLoadingLayer(bool blocksTouches, bool isVisible) {
    HideLoadingLayer();
    GlobalUIController& self = *Instance();
    Image& ground = self.canvas->Put<Image>(Fill(), isVisible ? Palette::Ink.WithAlpha(0.3f) : Colors::Clear);
    ground.CatchesTouches = blocksTouches;
    ground.Object().MoveToBack();
    if (isVisible) ground.Put<LoadingRing>(At(Anchor::Center, {0, 0}, {180, 180}));
    self.loading = ground.Object();
}

void GlobalUIController::HideLoadingLayer() {
    if (IsLoading()) Instance()->loading->Destroy();
}

bool GlobalUIController::IsLoading() {
    return bool(Instance()->loading);
}

void GlobalUIController::ShowTextAlert(std::string text) {
    ShowErrorMessage(std::move(text), {});
}

void GlobalUIController::ShowErrorMessage(std::string text, Receiver<PopupAnswer> closed) {
    Instance()->ShowPopup(std::move(text), std::move(closed), {{"OK", PopupAnswer::Exit}});
}

void GlobalUIController::ShowInternetConnectionError(Receiver<PopupAnswer> closed) {
    ShowErrorMessage(Text("_ICR"), std::move(closed));
}

void GlobalUIController::ShowServerFailedResponseError(std::string_view code, Receiver<PopupAnswer> closed) {
    ShowErrorMessage(Text(code), std::move(closed));
}

void GlobalUIController::ShowConfirmationMessage(std::string text, Receiver<PopupAnswer> answered,
                                                 std::string confirmLabel, std::string cancelLabel) {
    if (confirmLabel.empty()) confirmLabel = Text("_GenericPopup_Confirm");
    if (cancelLabel.empty()) cancelLabel = Text("_GenericPopup_Cancel");
    Instance()->ShowPopup(
        std::move(text), std::move(answered),
        {{std::move(cancelLabel), PopupAnswer::Cancel}, {std::move(confirmLabel), PopupAnswer::Confirm}});
}

void GlobalUIController::ForceHideAlertPopup() {
    if (Instance()->popup) Instance()->popup->Destroy();
}

void GlobalUIController::ShowPopup(std::string text, Receiver<PopupAnswer> answered, std::vector<Choice> choices) {
    ForceHideAlertPopup();
    Image& ground = canvas->Put<Image>(Fill(), Palette::Ink.WithAlpha(0.5f));
    popup = ground.Object();
    Image& panel = PutPanel(ground, At(Anchor::Center, {0, 0}, {820, 640}));
    panel.Put<Label>(Fill({.Left = 60, .Bottom = 190, .Right = 60, .Top = 50}), std::move(text), Texts::Centered)
        .FitBetween(28, 42);
    const float share = 1.0f / static_cast<float>(choices.size());
    for (std::size_t i = 0; i < choices.size(); ++i) {
        const Place place = Part({{share * static_cast<float>(i), 0}, {share, 0.28f}}, 35);
        const PopupAnswer answer = choices[i].Answer;
        PutButton(panel, place, choices[i].Label, answer == PopupAnswer::Cancel ? Palette::Plum : Palette::Leaf)
            .Clicked.Add(this, [answered, answer] {
                ForceHideAlertPopup();
                answered(answer);
            });
    }
}

}  // namespace App
