/*
 * Carries values between a GameChild and the backend's record, and brings dates and lists of days
 * into line on the way. Dates leave as universal time and come back as the wall time of this
 * phone, where one that cannot be read becomes Never and one to come becomes today. The Translate
 * overloads convert where the two sides differ in type. JoinDays merges the brushed days of two
 * records.
 */
#include "games/frame/RecordBase.h"

#include <algorithm>

#include "app/account/UserAccount.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/DateTimeExtensions.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/core/TimeText.h"
#include "engine/device/Phone.h"

namespace App {

void FillRecord(const GameChild& child, MXAPI_GameDataModel::GameDataStruct& record) {
    record._id = child.parseID;
    record.Name = child.Name;
    record.displayName = child.GetDisplayName();
    record.Region = AppStartHook::Current().GetCurrentRegion();
    record.PlayerEmail = UserAccount::Instance()->GetPlayerEmail();
    record.GamesPlayed = child.Games;
    record.MolarixID = child.DeviceIDs;
    record.AppBuildNumber = Services::Current().Phone.Description().AppVersion;
}

void TakeBase(const MXAPI_GameDataModel::GameDataStruct& record, GameChild& child) {
    child.parseID = record._id;
    // A record without a Name still gives the child one, from displayName.
    child.Name = record.Name.empty() ? record.displayName : record.Name;
    child.Games = std::max(record.GamesPlayed, 0);
    child.DeviceIDs = record.MolarixID;
}

// What the clock on the wall showed then becomes the universal time of that moment.
std::string ToServerDate(WallTime date) {
    const Instant asIfUniversal(date.time_since_epoch());
    // The offset can only be looked up for a universal moment, which is not known yet, so the
    // first lookup is a guess and the second corrects it. Say the offset goes from +1 to +2 at
    // 01:00 universal time: for 01:30 on the wall the first lookup finds +2 and guesses 23:30, the
    // second finds +1 there and gives the right 00:30.
    const Instant guess = asIfUniversal - Loop::Current().ToLocal(asIfUniversal).Offset;
    const Instant moment = asIfUniversal - Loop::Current().ToLocal(guess).Offset;
    return ToWallText(WallTime(std::chrono::floor<std::chrono::seconds>(moment.time_since_epoch()))) + "Z";
}

WallTime FromServerDate(std::string_view text) {
    const std::optional<LocalTime> date = Engine::FromIsoText(text);
    if (!date) return GameChild::Never;
    return TodayAtLatest(std::chrono::floor<std::chrono::seconds>(Loop::Current().ToLocal(date->Utc).Wall()));
}

// Thirteen hours after a midnight between Hawaii and New Zealand it is the same day in universal time.
WallTime FromServerDay(std::string_view text) {
    const std::optional<LocalTime> midnight = Engine::FromIsoText(text);
    if (!midnight) return GameChild::Never;
    // Midnight at +12 is 12:00 universal time of the day before, and 13 hours later it is 01:00 of
    // the right day. Midnight at -10 is 10:00, which becomes 23:00 of the same day.
    const LocalTime inTheDay{midnight->Utc, std::chrono::hours(13)};
    return std::chrono::floor<std::chrono::days>(
        TodayAtLatest(std::chrono::floor<std::chrono::seconds>(inTheDay.Wall())));
}

void Translate(WallTime from, std::string& to) {
    to = ToServerDate(from);
}
void Translate(const std::string& from, WallTime& to) {
    to = FromServerDate(from);
}
void Translate(int from, float& to) {
    to = static_cast<float>(from);
}
void Translate(float from, int& to) {
    // Negative numbers and NaN become 0. The upper limit keeps the cast within the range of int,
    // beyond which its result would be undefined.
    to = from > 0 ? static_cast<int>(std::min(from, 1e9f)) : 0;
}
void Translate(const std::vector<int>& from, std::vector<bool>& to) {
    // Any number but 0 becomes true, and the way back makes it 1, so a 2 does not survive both.
    to.assign(from.begin(), from.end());
}
void Translate(const std::vector<bool>& from, std::vector<int>& to) {
    to.assign(from.begin(), from.end());
}

bool IsFromEarlierWeek(WallTime day, WallTime other) {
    using std::chrono::days;
    using std::chrono::floor;
    // The later day goes first; the other way round the answer would be about the wrong one.
    return DateTimeExtensions::Vestrin_IsDateFromLastWeek(floor<days>(other), floor<days>(day));
}

void EndToday(std::string& text) {
    const std::optional<LocalTime> date = Engine::FromIsoText(text);
    if (!date) return;
    const auto wall = std::chrono::floor<std::chrono::seconds>(Loop::Current().ToLocal(date->Utc).Wall());
    // Written only when the date lies ahead, so any other text stays exactly as it came.
    if (TodayAtLatest(wall) != wall) text = ToServerDate(Today());
}

// Both lists end on their own last day, so they are lined up from the end. Say here is 1, 1 up to
// the 5th and online is 0, 1, 1 up to the 3rd: apart is 2, here fills the last two of three
// places, and online moves back by two, so its 3rd lands in the first. The result is 1, 1, 1 up to
// the 5th, and the 2nd drops out.
void JoinDays(const std::vector<int>& here, std::string_view lastHere, std::vector<int>& online,
              std::string& lastOnline) {
    using std::chrono::days;
    using std::chrono::floor;
    const auto since = floor<days>(FromServerDay(lastHere)) - floor<days>(FromServerDay(lastOnline));
    const int apart = static_cast<int>(since.count());
    std::vector<int> joined(std::max(here.size(), online.size()));
    // Counted back from the later of the two days.
    const auto add = [&joined](const std::vector<int>& marks, int daysBack) {
        for (std::size_t i = 0; i < marks.size(); ++i) {
            const std::size_t back = static_cast<std::size_t>(daysBack) + marks.size() - i;
            if (marks[i] != 0 && back <= joined.size()) joined[joined.size() - back] = marks[i];
        }
    };
    // Only the list with the earlier last day is moved back; the other one gets 0.
    add(here, std::max(-apart, 0));
    add(online, std::max(apart, 0));
    online = std::move(joined);
    if (apart > 0) lastOnline = lastHere;
}

}  // namespace App
