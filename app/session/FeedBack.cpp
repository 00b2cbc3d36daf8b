/*
 * Leads through two popups in a row: the answer to Ask picks the second question in
 * Feedback_Continue, and a yes there opens the store or a mail.
 */
#include "app/session/FeedBack.h"

#include "app/shell/AppStartHook.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/MailLink.h"
#include "app/shell/Services.h"
#include "engine/device/Phone.h"
#include "engine/storage/Settings.h"

namespace App {

void FeedBack::Ask() {
    // Saved before the popup opens, so the note remains even if the app is closed with the
    // question unanswered.
    Services::Current().Settings.Set("isFeedBackPopupShowed", 1);
    Services::Current().Settings.Save();
    GlobalUIController::ShowConfirmationMessage(
        Key("_FEEDBACK1").With("%#APP#%", Services::Current().Phone.Description().ProductName),
        Receiver(this, &FeedBack::Feedback_Continue), Key("_FEEDBACK4"), Key("_FEEDBACK5"));
}

void FeedBack::Feedback_Continue(PopupAnswer answer) {
    // Anything but Confirm counts as a no and leads to the mail question, where again only Confirm
    // opens something.
    const bool isLiked = answer == PopupAnswer::Confirm;
    GlobalUIController::ShowConfirmationMessage(Key(isLiked ? "_FEEDBACK2" : "_FEEDBACK3"),
                                                isLiked ? Receiver(this, &FeedBack::Feedback_Complete_GoToStore)
                                                        : Receiver(this, &FeedBack::Feedback_Complete_GoToEmail),
                                                Key("_FEEDBACK4"), Key("_FEEDBACK6"));
}

void FeedBack::Feedback_Complete_GoToStore(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) Services::Current().Phone.OpenLink(AppStartHook::Current().GetStoreLink());
}

void FeedBack::Feedback_Complete_GoToEmail(PopupAnswer answer) {
    if (answer == PopupAnswer::Confirm) Services::Current().Phone.OpenLink(FeedbackMailLink());
}

}  // namespace App
