#pragma once

#include <map>
#include <string>

#include "app/shell/Namespace.h"
#include "engine/storage/Setting.h"

namespace App {

// What this phone has shown of news, questions and reminders, so that it does not get on anybody's
// nerves. It lives in the settings: make one wherever it is needed.
//
//     NoticeHistory().LogPopupView(popup.id);
class NoticeHistory {
public:
    NoticeHistory();

    // The question whether one likes the app
    Setting<bool> ratedApp;
    Setting<int> rateAppViewCount;
    Setting<WallTime> rateAppViewDate;
    Setting<int> goodCoverageCount;  // of brushings that went well, and so of good moments to ask

    // News from the backend
    Setting<WallTime> lastRemotePopupCheckDate;
    int GetRemotePopupViewCount(const std::string& popupID) const;
    void LogPopupView(const std::string& popupID);
    bool ViewedNewsItem(int newsID) const;
    void LogViewedNewsItem(int newsID);

    // The next change of the brush head; without a date of its own, 60 days from now.
    static constexpr int defaultReminderDuration = 60;
    WallTime GetCurrentReminderDate();
    void SetCurrentReminderDate(WallTime date);
    Setting<WallTime> lastReminderViewDate;
    Setting<int> overdueReminderViewCount;  // for the present brush head

private:
    std::map<std::string, int> RemotePopupViews() const;

    Setting<std::string> viewedNewsItems;
    Setting<std::string> remotePopupViews;
    Setting<std::string> reminderDate;
};

}  // namespace App
