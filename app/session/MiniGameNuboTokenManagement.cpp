/*
 * Keeps the day's token count and the one bonus of a child in the settings, with a copy of both in
 * members. VerifyDateAndCoinsCollected has to run first: it settles whose keys are used, moves or
 * clears what is stored, and loads the members. Collect and GrantBonus then change member and
 * setting together and credit the tokens through RewardPost.
 */
#include "app/session/MiniGameNuboTokenManagement.h"

#include <chrono>
#include <utility>

#include "app/account/UserAccount.h"
#include "app/session/RewardPost.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/core/TimeText.h"
#include "engine/storage/Settings.h"

namespace App {

namespace {

constexpr std::string_view Day = "currentdaysaved";  // of the month
constexpr std::string_view Date = "currentdatesaved";
constexpr std::string_view Collected = "coinscollected";
constexpr std::string_view Bonus = "bonusearned";

Settings& Stored() {
    return Services::Current().Settings;
}

}  // namespace

// Each child has its own set of keys: for a child "42" the count lies under "coinscollected42".
std::string MiniGameNuboTokenManagement::KeyOf(std::string_view name) const {
    return std::string(name) + child;
}

// Until a child has an id, its tokens are kept under its name.
void MiniGameNuboTokenManagement::MoveToId() {
    const std::string name = UserAccount::Instance()->GetChosenProfile();
    const std::string date = Stored().Get(std::string(Date) + name, "");
    // Nothing moves while the child still goes by its name, when nothing is kept under that name,
    // or when the id has a date already, whose counts would be overwritten.
    if (child == name || date.empty() || Stored().Has(KeyOf(Date))) return;
    Stored().Set(KeyOf(Date), std::string_view(date));
    for (const std::string_view key : {Day, Collected, Bonus}) {
        Stored().Set(KeyOf(key), Stored().Get(std::string(key) + name, 0));
    }
    // Deleted only after all four are copied; with the date gone, a later call finds nothing to
    // move.
    for (const std::string_view key : {Date, Day, Collected, Bonus}) Stored().Delete(std::string(key) + name);
}

void MiniGameNuboTokenManagement::VerifyDateAndCoinsCollected() {
    child = RewardPost::GetPlayingChild();
    MoveToId();
    const auto today = Today();
    const auto day = static_cast<int>(static_cast<unsigned>(std::chrono::year_month_day(today).day()));
    const std::string date = ToWallText(today);
    // Older versions have kept only the day of the month.
    const bool isToday =
        Stored().Has(KeyOf(Date)) ? Stored().Get(KeyOf(Date), "") == date : Stored().Get(KeyOf(Day), 0) == day;
    // A child without any entry gets here too, since the default 0 is no day of a month.
    if (!isToday) {
        Stored().Set(KeyOf(Collected), 0);
        Stored().Set(KeyOf(Bonus), 0);
    }
    // Written only after the comparison above, which needs the former day and date.
    Stored().Set(KeyOf(Day), day);
    Stored().Set(KeyOf(Date), std::string_view(date));
    coinsCollected = Stored().Get(KeyOf(Collected), 0);
    hasEarnedBonus = Stored().Get(KeyOf(Bonus), 0) != 0;
    Stored().Save();
}

// The limit is not checked here, so CanCollect has to be asked before.
void MiniGameNuboTokenManagement::Collect() {
    Stored().Set(KeyOf(Collected), ++coinsCollected);
    RewardPost::Instance()->AddTokens(1);
}

bool MiniGameNuboTokenManagement::GrantBonus() {
    // The exchange marks the bonus as earned and yields the former state, so a second call credits
    // nothing.
    if (std::exchange(hasEarnedBonus, true)) return false;
    Stored().Set(KeyOf(Bonus), 1);
    RewardPost::Instance()->AddTokens(BonusTokens);
    return true;
}

}  // namespace App
