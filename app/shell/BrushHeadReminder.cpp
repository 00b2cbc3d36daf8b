/*
 * Decides from dates alone whether a reminder is due, and shows it as a popup. DueReminder has no
 * state; ToothbrushReminderCheck feeds it from the stored history and writes back what was shown,
 * on which the next decision rests.
 */
#include "app/shell/BrushHeadReminder.h"

#include "app/shell/AppStartHook.h"
#include "app/shell/GlobalUIController.h"
#include "app/shell/NoticeHistory.h"
#include "app/shell/WallClock.h"
#include "engine/graphics/Pictures.h"

namespace App {

using namespace std::chrono;

BrushHeadReminder DueReminder(local_days changeDay, local_days lastShown, int overdueCount, local_days today) {
    for (const days before : {days(45), days(30)}) {
        const local_days first = changeDay - before;
        // For a change on 1 June the weeks are 17 to 23 April and 2 to 8 May. A reminder shown
        // since the week began uses it up.
        if (today >= first && today < first + days(7) && lastShown < first) return BrushHeadReminder::Alert;
    }
    if (today < changeDay) return BrushHeadReminder::None;
    // The second one waits until more than five days after the first: shown on the 3rd, it comes
    // from the 9th on. By then the count is 1; the second raises it to 2, which ends them.
    const bool isAgain = lastShown >= changeDay && today > lastShown + days(5) && overdueCount <= 1;
    return lastShown < changeDay || isAgain ? BrushHeadReminder::Overdue : BrushHeadReminder::None;
}

void ToothbrushReminderCheck(Receiver<PopupAnswer> answered) {
    NoticeHistory history;
    const BrushHeadReminder due =
        DueReminder(floor<days>(history.GetCurrentReminderDate()), floor<days>(history.lastReminderViewDate.Get()),
                    history.overdueReminderViewCount, Today());
    if (due == BrushHeadReminder::None) return;
    PopupMessage message{.ConfirmLabel = Key("_Text_MenuMessage_ToothbrushReminder_ContinueButton")};
    if (due == BrushHeadReminder::Overdue) {
        // Alerts aren't counted, or they would use up the repetition.
        history.overdueReminderViewCount = history.overdueReminderViewCount + 1;
        message.Header = Key("_Text_MenuMessage_ToothbrushReminder_Header_Overdue");
        message.Text = Key("_Text_MenuMessage_ToothbrushReminder_Overdue")
                           .With("%#DAYS#%", std::to_string(NoticeHistory::defaultReminderDuration));
        message.Picture = GetPicture("manual/head-worn");
    } else {
        message.Header = Key("_Text_MenuMessage_ToothbrushReminder_Header_Alert");
        message.Text = AppStartHook::Current().IsMXKidsApp() ? Key("_Text_MenuMessage_ToothbrushReminder_Alert_Kids")
                                                             : Key("_Text_MenuMessage_ToothbrushReminder_Alert");
        message.Picture = GetPicture("manual/head-new");
    }
    GlobalUIController::ShowPopup(std::move(message), std::move(answered));
    history.lastReminderViewDate = WallTime(Today());
}

}  // namespace App
