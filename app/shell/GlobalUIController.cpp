/*
 * Builds one canvas with the loading layer, the parents' gate and a single alert, and lets any
 * code reach them through static calls. Without an instance these calls do nothing and the
 * questions about state answer false. Messages of all kinds end in ShowPopup, which hands text,
 * labels and receiver to the alert. The loading layer goes another way: the calls set a flag, and
 * OnFrame carries it over to the screen.
 */
#include "app/shell/GlobalUIController.h"

#include <fmt/chrono.h>

#include <utility>

#include "app/shell/AgeGate.h"
#include "app/shell/AppCanvas.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/LoadingRing.h"
#include "app/shell/TimeTexts.h"
#include "app/shell/WallClock.h"
#include "engine/ui/BackKey.h"

namespace App {

void GlobalUIController::OnFirstCreated() {
    Object().Name = "GlobalUI";
    const Canvas& canvas = AddCanvas(Object(), Cover::Global);
    loading = &canvas.Put<Image>(Fill());
    const Color color = AppStartHook::Current().IsMXKidsApp() ? CorporateColors::loadingRing : Colors::White;
    ring = &loading->Put<LoadingRing>(At(Anchor::Center, {0, 0}, {180, 180}), color);
    loading->Object().Add<BackKey>();  // nobody leaves a page that waits
    loading->Object().SetActive(false);
    ageGate = &canvas.Put<AgeGate>(Fill());
    alert = &canvas.Put<GenericPopupController>(Fill());
}

void GlobalUIController::OnFrame() {
    // The layer follows the flag once a frame, so a Show and a Hide within the same frame leave no
    // trace on the screen.
    loading->Object().SetActive(isLoading);
}

void GlobalUIController::ShowLoadingLayer(bool blocksTouches, bool isVisible) {
    GlobalUIController* self = Instance();
    if (self == nullptr) return;
    // This is a flag and no counter: after two calls one HideLoadingLayer is enough, and the later
    // call decides on touches and looks. An invisible layer is clear and has no ring, but it can
    // still catch touches.
    self->isLoading = true;
    self->loading->CatchesTouches = blocksTouches;
    self->loading->Tint = isVisible ? Palette::Ink.WithAlpha(0.3f) : Colors::Clear;
    self->ring->Object().SetActive(isVisible);
}

void GlobalUIController::HideLoadingLayer() {
    if (Instance() != nullptr) Instance()->isLoading = false;
}

bool GlobalUIController::IsLoading() {
    return Instance() != nullptr && Instance()->isLoading;
}

void GlobalUIController::ShowPopup(PopupMessage message, Receiver<PopupAnswer> answered) {
    // Without an instance the receiver is dropped along with the message and never hears an
    // answer.
    if (Instance() != nullptr) Instance()->alert->Show(std::move(message), std::move(answered));
}

void GlobalUIController::ForceHideAlertPopup() {
    if (Instance() != nullptr) Instance()->alert->Hide();
}

bool GlobalUIController::IsAlertShown() {
    return Instance() != nullptr && Instance()->alert->IsShown();
}

void GlobalUIController::ShowErrorMessage(Wording text, Receiver<PopupAnswer> closed) {
    ShowPopup({.Text = std::move(text)}, std::move(closed));
}

void GlobalUIController::ShowInternetConnectionError(Receiver<PopupAnswer> closed) {
    ShowErrorMessage(Key("_ICR"), std::move(closed));
}

void GlobalUIController::ShowServerFailedResponseError(std::string_view code, Receiver<PopupAnswer> closed) {
    ShowErrorMessage(GetServerFailedText(code), std::move(closed));
}

// With what a helper at the other end of the line will ask for.
Wording GlobalUIController::GetServerFailedText(std::string_view code) {
    // The text goes in as a key, while the code is copied and the time is fixed at this call. Code
    // 500 on 3 March 2024 gives the generic text, then "500", an empty line and "03/03/2024
    // 14:05:09".
    return Wording("%TEXT%\n%CODE%\n\n%TIME%")
        .With("%TEXT%", Key("_ServerResponse_Error_Generic"))
        .With("%CODE%", std::string(code))
        .With("%TIME%", fmt::format("{:%d/%m/%Y %H:%M:%S}", ToCalendar(Now())));
}

void GlobalUIController::ShowConfirmationMessage(Wording text, Receiver<PopupAnswer> answered, Wording confirmLabel,
                                                 Wording cancelLabel) {
    // Each label is filled in on its own, so a caller may name one button and leave the other to
    // the default.
    if (confirmLabel.IsEmpty()) confirmLabel = Key("_GenericText_Confirm");
    if (cancelLabel.IsEmpty()) cancelLabel = Key("_GenericText_Cancel");
    ShowPopup({.Text = std::move(text), .ConfirmLabel = std::move(confirmLabel), .CancelLabel = std::move(cancelLabel)},
              std::move(answered));
}

void GlobalUIController::AskToDelete(Wording text, Receiver<PopupAnswer> answered, Wording deleteLabel,
                                     Wording keepLabel) {
    // Empty labels are not filled in here, unlike in ShowConfirmationMessage; the defaults stand
    // in the declaration.
    ShowPopup({.Text = std::move(text),
               .ConfirmLabel = std::move(deleteLabel),
               .CancelLabel = std::move(keepLabel),
               .IsDeletion = true},
              std::move(answered));
}

void GlobalUIController::GenericAgeRequest(Receiver<bool> answered) {
    if (IsAdultApp()) {
        // Here the receiver runs before the call returns; otherwise it runs once the gate has its
        // answer. Callers must be ready for both.
        answered(true);
    } else if (Instance() != nullptr) {
        Instance()->ageGate->Ask(std::move(answered));
    }
}

void GlobalUIController::ForceHideAgeRequest() {
    if (Instance() != nullptr) Instance()->ageGate->Refuse();
}

}  // namespace App
