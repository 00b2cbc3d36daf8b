/*
 * Remembers in the settings which notices were shown. Each NoticeHistory reads and writes the same
 * stored values, so a new one sees what an earlier one wrote. Lists are packed into one text with
 * separators, unpacked for each question and written back whole.
 */
#include "app/shell/NoticeHistory.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <algorithm>

#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "engine/core/Text.h"

namespace App {

namespace {

constexpr std::string_view NewsIDSeparator = "|&|";
constexpr std::string_view RecordSeparator = "%#%";
constexpr std::string_view FieldSeparator = "$*$";
constexpr std::string_view ReminderPrefix = "TR=";
constexpr WallTime NoDate = std::chrono::local_days(std::chrono::year(2014) / 10 / 5);  // or earlier

std::string NewsRecord(int newsID) {
    return fmt::format("{:04}", newsID);
}

}  // namespace

NoticeHistory::NoticeHistory()
    : ratedApp(Services::Current().Settings, "ratedApp"),
      rateAppViewCount(Services::Current().Settings, "rateAppViewCount"),
      rateAppViewDate(Services::Current().Settings, "rateAppViewedDate"),
      goodCoverageCount(Services::Current().Settings, "goodCoverageCount"),
      lastRemotePopupCheckDate(Services::Current().Settings, "LastRemotePopupCheck"),
      lastReminderViewDate(Services::Current().Settings, "LastReminderViewDate"),
      overdueReminderViewCount(Services::Current().Settings, "OverdueReminderViewCount"),
      viewedNewsItems(Services::Current().Settings, "ViewedNewsItems"),
      remotePopupViews(Services::Current().Settings, "RemotePopupViewcount"),
      reminderDate(Services::Current().Settings, "reminderDate") {
    // A clock that was once ahead would silence them for as long.
    for (Setting<WallTime>* shown : {&rateAppViewDate, &lastRemotePopupCheckDate, &lastReminderViewDate}) {
        // A date ahead of the clock goes back to the zero of WallTime, which counts as long ago.
        // This happens when a NoticeHistory is made, not when a date is set.
        if (shown->Get() > Now()) *shown = WallTime();
    }
}

std::map<std::string, int> NoticeHistory::RemotePopupViews() const {
    std::map<std::string, int> views;
    for (const std::string_view record : Split(remotePopupViews.Get(), RecordSeparator)) {
        const std::vector<std::string_view> fields = Split(record, FieldSeparator);
        // Anything but an ID and a number is passed over, so an empty setting gives an empty map.
        // A count that can't be read is 0.
        if (fields.size() == 2) views[std::string(fields[0])] = ToNumber<int>(fields[1]).value_or(0);
    }
    return views;
}

int NoticeHistory::GetRemotePopupViewCount(const std::string& popupID) const {
    const std::map<std::string, int> views = RemotePopupViews();
    const auto found = views.find(popupID);
    return found != views.end() ? found->second : 0;
}

void NoticeHistory::LogPopupView(const std::string& popupID) {
    std::map<std::string, int> views = RemotePopupViews();
    // A new ID starts from 0. After "spring", "autumn" and "spring" the setting holds
    // "autumn$*$1%#%spring$*$2", sorted by the map.
    ++views[popupID];
    std::vector<std::string> records;
    for (const auto& [id, count] : views) records.push_back(fmt::format("{}{}{}", id, FieldSeparator, count));
    remotePopupViews = fmt::format("{}", fmt::join(records, RecordSeparator));
}

bool NoticeHistory::ViewedNewsItem(int newsID) const {
    // The IDs are views into this copy, so it must outlive them. Whole records are compared: in
    // "0012|&|0007" there is no "0001", though 12 begins with a 1.
    const std::string viewed = viewedNewsItems;
    const std::vector<std::string_view> ids = Split(viewed, NewsIDSeparator);
    return std::ranges::find(ids, NewsRecord(newsID)) != ids.end();
}

void NoticeHistory::LogViewedNewsItem(int newsID) {
    const std::string viewed = viewedNewsItems;
    viewedNewsItems =
        viewed.empty() ? NewsRecord(newsID) : fmt::format("{}{}{}", viewed, NewsIDSeparator, NewsRecord(newsID));
}

WallTime NoticeHistory::GetCurrentReminderDate() {
    // A date with the prefix is returned as it is. One without it is read in either notation and
    // written back with the prefix, so this is done once.
    const std::string stored = reminderDate;
    const bool hasPrefix = stored.starts_with(ReminderPrefix);
    std::optional<WallTime> date = FromWallText(std::string_view(stored).substr(hasPrefix ? ReminderPrefix.size() : 0));
    if (!date) date = Format().Read(stored);  // older versions wrote it as people of the region do
    // An empty date compares as smaller than any other and passes through here unharmed.
    if (date <= NoDate) date.reset();
    if (date && hasPrefix) return *date;
    const WallTime agreed = date.value_or(Now() + std::chrono::days(defaultReminderDuration));
    // The date made up from today is stored as well, or it would move on with each call. Storing
    // also sets the count of overdue reminders to 0.
    SetCurrentReminderDate(agreed);
    return agreed;
}

void NoticeHistory::SetCurrentReminderDate(WallTime date) {
    overdueReminderViewCount = 0;
    reminderDate = std::string(ReminderPrefix) + ToWallText(date);
}

}  // namespace App
