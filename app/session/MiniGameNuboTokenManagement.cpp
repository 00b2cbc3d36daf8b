#include "app/session/MiniGameNuboTokenManagement.h"

#include <chrono>
#include <utility>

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

std::string MiniGameNuboTokenManagement::KeyOf(std::string_view name) {
    return std::string(name) + RewardPost::GetPlayingChild();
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
    Stored().Save();
}

void MiniGameNuboTokenManagement::Collect() {
    Stored().Set(KeyOf(Collected), ++coinsCollected);
    RewardPost::Instance()->AddTokens(1);
}

bool MiniGameNuboTokenManagement::GrantBonus() {
    if (std::exchange(hasEarnedBonus, true)) return false;
    Stored().Set(KeyOf(Bonus), 1);
    RewardPost::Instance()->AddTokens(BonusTokens);
    return true;
}

}  // namespace App
