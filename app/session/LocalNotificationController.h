#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/core/Loop.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// Calls a child back that has stopped playing: a day, three days and six days after its last game,
// and every three days from then on.
//
// A desktop shows messages only for programs that run. What falls due while the app is closed is
// shown at its next start, unless more than a day has gone by.
class LocalNotificationController final : public SingleInstance<LocalNotificationController> {
public:
    // After each game of the game worlds: forgets the old reminders, and plans new ones.
    static void SetPostGameNotifications();
    // After every other brushing: those that are planned start anew.
    static void PutOffNotifications();

    struct Reminder {
        WallTime time;
        int repeatHours = 0;
        std::string title;
        std::string text;
    };

private:
    void OnFirstCreated() override;
    void ShowDue();

    std::vector<Reminder> reminders;
    Timer nextLook;
};

}  // namespace App
