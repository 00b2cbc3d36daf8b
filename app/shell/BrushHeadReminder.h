#pragma once

#include <chrono>

#include "app/shell/GenericPopupController.h"

namespace App {

enum class BrushHeadReminder {
    None,
    Alert,  // in a few weeks
    Overdue,
};

// Which one is due: a week long from 45 and from 30 days before the day on which the brush head
// should be changed, and twice when that has passed.
BrushHeadReminder DueReminder(std::chrono::local_days changeDay, std::chrono::local_days lastShown, int overdueCount,
                              std::chrono::local_days today);

// Shows it. Whoever confirms wants to read more.
void ToothbrushReminderCheck(Receiver<PopupAnswer> answered);

}  // namespace App
