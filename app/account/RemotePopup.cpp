/*
 * Shows a notice at most once a day, if it is running, has content for the region and has not been
 * seen too often. Confirming it opens the link kept from the last one shown.
 */
#include "app/account/RemotePopup.h"

#include "app/shell/AppStartHook.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"
#include "engine/device/Phone.h"
#include "engine/graphics/Picture.h"

namespace App {

namespace {

using namespace std::chrono;

// The case of the region is ignored, and if several contents match, the last one wins. The result
// points into popup, or is null if none match.
const popupContent* ContentFor(const popupData& popup, const std::string& region) {
    const popupContent* chosen = nullptr;
    for (const popupContent& content : popup.content) {
        for (const std::string& other : content.regions) {
            if (ToLower(other) == ToLower(region)) chosen = &content;
        }
    }
    return chosen;
}

}  // namespace

void RemotePopup::Show(const popupData& popup) {
    RemotePopup* self = Instance();
    NoticeHistory history;
    const WallTime now = Now();
    // Midnight, so a check stored today blocks, and one from yesterday doesn't.
    const WallTime today = floor<days>(now);
    if (self == nullptr || history.lastRemotePopupCheckDate.Get() >= today || popup.content.empty()) return;
    if (now <= popup.start_ts || now >= popup.end_ts) return;
    // Set before region and views are looked at, so a notice that fails those still uses up the
    // day.
    history.lastRemotePopupCheckDate = today;

    const popupContent* content = ContentFor(popup, AppStartHook::Current().GetCurrentRegion());
    if (content == nullptr || history.GetRemotePopupViewCount(popup.id) >= popup.times_to_view) return;
    // Kept in the object because the answer comes later.
    self->link = Trim(content->button_link);
    GlobalUIController::ShowPopup({.Text = content->text,
                                   .Header = content->title,
                                   .Picture = Sprite(DecodePicture(Bytes(popup.image.begin(), popup.image.end()))),
                                   .ConfirmLabel = std::string(Trim(content->button_text))},
                                  Receiver(self, &RemotePopup::OnAnswer));
    // Being shown counts as a view, whatever the answer.
    history.LogPopupView(popup.id);
}

void RemotePopup::OnAnswer(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) Services::Current().Phone.OpenLink(link);
}

}  // namespace App
