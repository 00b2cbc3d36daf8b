#include "app/session/MiniGameNuboTokenManagement.h"

#include <chrono>
#include <utility>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/shell/AppStartHook.h"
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
constexpr std::string_view Unsent = "tokensunsent";

Settings& Stored() {
    return Services::Current().Settings;
}

}  // namespace

std::string MiniGameNuboTokenManagement::KeyOf(std::string_view name) {
    return std::string(name) + UserAccount::Instance()->GetActiveProfile();
}

void MiniGameNuboTokenManagement::VerifyDateAndCoinsCollected() {
    const auto today = Today();
    const auto day = static_cast<int>(static_cast<unsigned>(std::chrono::year_month_day(today).day()));
    const std::string date = ToWallText(today);
    // Older versions have kept only the day of the month.
    const bool isToday =
        Stored().Has(KeyOf(Date)) ? Stored().Get(KeyOf(Date), "") == date : Stored().Get(KeyOf(Day), 0) == day;
    if (!isToday) {
        Stored().Set(KeyOf(Collected), 0);
        Stored().Set(KeyOf(Bonus), 0);
    }
    Stored().Set(KeyOf(Day), day);
    Stored().Set(KeyOf(Date), std::string_view(date));
    coinsCollected = Stored().Get(KeyOf(Collected), 0);
    hasEarnedBonus = Stored().Get(KeyOf(Bonus), 0) != 0;

    const int unsent = Stored().Get(KeyOf(Unsent), 0);
    Stored().Set(KeyOf(Unsent), 0);
    if (unsent > 0) Credit(unsent);
    Stored().Save();
}

void MiniGameNuboTokenManagement::Collect() {
    Stored().Set(KeyOf(Collected), ++coinsCollected);
    Credit(1);
}

bool MiniGameNuboTokenManagement::GrantBonus() {
    if (std::exchange(hasEarnedBonus, true)) return false;
    Stored().Set(KeyOf(Bonus), 1);
    Stored().Save();
    return true;
}

// A credit has no number by which the backend could know it again: it is sent later only if it was
// certainly never sent before.
void MiniGameNuboTokenManagement::Credit(int tokens) {
    if (AppStartHook::Current().HasInternetConnection()) {
        MolarixAPIHandler::Instance()->SendNuboTokens(tokens);
    } else {
        Stored().Set(KeyOf(Unsent), Stored().Get(KeyOf(Unsent), 0) + tokens);
    }
    Stored().Save();
}

}  // namespace App
