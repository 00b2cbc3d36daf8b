/*
 * Keeps a list of reminders in the settings and shows those whose time has come, as long as the
 * app runs. SetPostGameNotifications replaces the whole list with three that count from now;
 * PutOffNotifications does the same, but only if there is a list already, so nothing starts
 * unasked. ShowDue looks at the wall clock each minute, drops what is over, moves on what repeats,
 * and keeps the outcome.
 */
#include "app/session/LocalNotificationController.h"

#include <array>
#include <string_view>

#include "app/shell/AppStartHook.h"
#include "app/shell/Services.h"
#include "app/shell/Texts.h"
#include "app/shell/WallClock.h"
#include "engine/device/Phone.h"
#include "engine/net/Json.h"
#include "engine/storage/Settings.h"

namespace App {

JSON_RECORD(LocalNotificationController::Reminder, time, repeatHours, title, text)

namespace {

using std::chrono::hours;
using Reminder = LocalNotificationController::Reminder;

constexpr std::string_view SettingsKey = "LocalNotifications";
constexpr std::string_view ShowPermission = "android.permission.POST_NOTIFICATIONS";

// What stands before each of the texts, in their order.
using Signs = std::array<std::string_view, 6>;
constexpr Signs ThirdDaySigns{"😷", "👅", "👍", "🚀", "🍕 🍔 🍟", "👆"};
constexpr Signs SixthDaySigns{"😷", "📈", "💊", "📊", "😃", "💯"};

std::string DrawText(std::string_view key, const Signs& signs) {
    // The signs count from 0 and the text keys from 1: index 2 takes the third sign and the key
    // that ends in 3.
    const int index = Loop::Current().GetRandom().Range(0, static_cast<int>(signs.size()));
    const std::string text = Text(std::string(key) + std::to_string(index + 1));
    if (AppStartHook::Current().IsKindle()) return text;
    return " " + std::string(signs[static_cast<std::size_t>(index)]) + " " + text;
}

void Keep(const std::vector<Reminder>& reminders) {
    Services::Current().Settings.Set(SettingsKey, std::string_view(ToJson(reminders)));
    Services::Current().Settings.Save();
}

}  // namespace

void LocalNotificationController::OnFirstCreated() {
    Phone& phone = Services::Current().Phone;
    if (phone.GetPermission(ShowPermission) != Permission::Granted) {
        phone.RequestPermission(std::string(ShowPermission));
    }
    const std::string kept = Services::Current().Settings.Get(SettingsKey, std::string_view());
    // Where nothing readable was kept, the list starts empty.
    reminders = FromJson<std::vector<Reminder>>(kept).value_or(std::vector<Reminder>());
    ShowDue();
}

void LocalNotificationController::SetPostGameNotifications() {
    const WallTime now = Now();
    const std::string title = Text("_Notifications_Alert_Title");
    Instance()->reminders = {
        {now + hours(23), 0, title, Text("_Notifications_ReturnMessage_WashHands")},
        {now + hours(72), 0, title, DrawText("_Notifications_ThirdDayMessage_Short_Option_", ThirdDaySigns)},
        {now + hours(144), 72, title, DrawText("_Notifications_SixthDayMessage_Option_", SixthDaySigns)},
    };
    Keep(Instance()->reminders);
}

void LocalNotificationController::PutOffNotifications() {
    // The last reminder repeats and so never leaves the list: once set, there is always something
    // to put off.
    if (!Instance()->reminders.empty()) SetPostGameNotifications();
}

void LocalNotificationController::ShowDue() {
    // Whoever opens a laptop after days has a wall clock that has jumped: it is looked at again and again.
    nextLook.Start(1min, [this] { ShowDue(); });
    const WallTime now = Now();
    Phone& phone = Services::Current().Phone;
    const bool mayShow = phone.GetPermission(ShowPermission) == Permission::Granted;
    std::vector<Reminder> coming;
    bool hasChanged = false;
    for (Reminder reminder : reminders) {
        if (reminder.time <= now) {
            hasChanged = true;
            const hours step(reminder.repeatHours);
            // With a step of 72 hours and a reminder 150 hours late, 150 / 72 gives 2 whole steps.
            // It moves on by 144 and is 6 hours late, so it is shown once and not three times.
            if (step > 0h) reminder.time += (now - reminder.time) / step * step;  // the latest one
            // What is a day late or more is passed over silently, and so is everything while the
            // permission is lacking.
            if (mayShow && now - reminder.time < 24h) phone.Notify(reminder.title, reminder.text);
            if (step <= 0h) continue;
            reminder.time += step;
        }
        coming.push_back(std::move(reminder));
    }
    reminders = std::move(coming);
    // Saves only after a change, so that the look each minute does not write the settings every
    // time.
    if (hasChanged) Keep(reminders);
}

}  // namespace App
