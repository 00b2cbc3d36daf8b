/*
 * Follows a prize draw between the backend and three settings kept on the phone. After the login
 * it fetches the dates of the campaign, then the flags of the account, and raises Changed once
 * these are taken over. Which window is due is worked out afresh from dates and settings at each
 * question, and the answers from that window come back through Join, Enter, GiveUp and
 * CollectReward.
 */
#include "games/dance/Dance_RaffleComp.h"

#include <algorithm>

#include "app/account/MolarixAPIHandler.h"
#include "app/account/UserAccount.h"
#include "app/shell/Services.h"
#include "app/shell/WallClock.h"
#include "engine/core/Waits.h"
#include "games/dance/Dance_GameData.h"

namespace App {

namespace {

constexpr std::string_view CampaignFlag = "dance_competition_may_2020";
constexpr std::string_view RedeemFlag = "dance_competition_may_2020_reward_redeemed";
constexpr int CoinsForGivingUp = 25;
constexpr int CoinsForDancing = 50;

// Only the text is put in lower case, so the flag has to be given in lower case.
bool IsFlag(std::string_view text, std::string_view flag) {
    return ToLower(text) == flag;
}

}  // namespace

// compOptIn is -1 before any answer, 1 for a family that takes part and 0 once it has declined,
// given up or been rewarded.
Dance_RaffleComp::Dance_RaffleComp()
    : compOptIn(Services::Current().Settings, "Dance_Spring2020RaffleOptIn", NeverAnswered),
      compComplete(Services::Current().Settings, "Dance_Spring2020RaffleEntered"),
      isRewardAsked(Services::Current().Settings, "Dance_Spring2020RaffleRewardAsked") {}

void Dance_RaffleComp::OnFirstCreated() {
    StartRoutine(CheckCampaigns());
}

Task<> Dance_RaffleComp::CheckCampaigns() {
    co_await Until([] { return UserAccount::Instance()->IsUserLoggedIn(); });
    MolarixAPIHandler::Instance()->RetrieveCampaigns(Receiver(this, &Dance_RaffleComp::CheckCampaignsResult));
}

void Dance_RaffleComp::CheckCampaignsResult(const Reply<std::vector<campaign>>& reply) {
    const std::vector<campaign>* campaigns = reply.Value();
    // Without an answer the dates keep their default, and no window becomes due.
    if (campaigns == nullptr) return;
    for (const campaign& each : *campaigns) {
        if (!IsFlag(each.name, CampaignFlag)) continue;
        start = each.start;
        end = each.end;
    }
    // The default date stands for "no such campaign", so the flags are not asked for.
    if (end == WallTime()) return;
    MolarixAPIHandler::Instance()->CheckUserCampaignFlags(Receiver(this, &Dance_RaffleComp::CheckUserFlagsResult));
}

// The account knows more than this phone.
void Dance_RaffleComp::CheckUserFlagsResult(const Reply<std::vector<std::string>>& reply) {
    const std::vector<std::string>* flags = reply.Value();
    if (flags == nullptr) return;
    const auto has = [flags](std::string_view flag) {
        return std::ranges::any_of(*flags, [flag](const std::string& each) { return IsFlag(each, flag); });
    };
    // Restores the entry on a phone that has not stored it. It must come before the redeem flag,
    // whose Reward sets compOptIn back to 0.
    if (has(CampaignFlag)) {
        compComplete = true;
        compOptIn = 1;
    }
    if (has(RedeemFlag)) Reward();
    Changed.Raise();
}

bool Dance_RaffleComp::IsOpen() const {
    return start < Now() && Now() < end;
}

std::optional<Dance_RaffleComp::WindowMode> Dance_RaffleComp::GetDueInMenu() const {
    if (IsOpen() && compOptIn == NeverAnswered && !compComplete) return WindowMode::Intro;
    if (end != WallTime() && end <= Now() && compOptIn == 1 && compComplete) return WindowMode::CompEnd;
    return {};
}

std::optional<Dance_RaffleComp::WindowMode> Dance_RaffleComp::GetDueAfterDance(bool hasBrushedWell) const {
    if (!IsOpen() || compOptIn != 1 || compComplete) return {};
    return hasBrushedWell ? WindowMode::CompEntry : WindowMode::CompFail;
}

void Dance_RaffleComp::Join(bool wants) {
    compOptIn = wants ? 1 : 0;
}

void Dance_RaffleComp::Enter() {
    MolarixAPIHandler::Instance()->PostCampaignFlag(std::string(CampaignFlag),
                                                    Receiver(this, &Dance_RaffleComp::EnterResult));
}

void Dance_RaffleComp::EnterResult(const Reply<bool>& reply) {
    if (reply.Value() != nullptr) compComplete = true;
}

void Dance_RaffleComp::GiveUp() {
    compOptIn = 0;
    GiveCoins(CoinsForGivingUp);
    Dance_GameData::Instance()->showPostGameEditPage = true;
}

void Dance_RaffleComp::CollectReward() {
    // Stored before the request: if the answer is lost, the flag found at a later start still pays
    // the coins.
    isRewardAsked = true;
    MolarixAPIHandler::Instance()->PostCampaignFlag(std::string(RedeemFlag),
                                                    Receiver(this, &Dance_RaffleComp::RewardResult));
}

void Dance_RaffleComp::RewardResult(const Reply<bool>& reply) {
    if (reply.Value()) {
        Reward();
    } else if (IsUndone(reply.Failure())) {
        // Withdrawn only if the request counts as undone; after other failures the question stays
        // open.
        isRewardAsked = false;
    }
}

void Dance_RaffleComp::Reward() {
    compOptIn = 0;
    // A phone that has not asked gives no coins, even if it finds the flag. Clearing the mark
    // first makes one request pay once.
    if (!isRewardAsked) return;
    isRewardAsked = false;
    GiveCoins(CoinsForDancing);
    Dance_GameData::Instance()->showPostGameEditPage = true;
    // Raised last, because the listener in the menu reads the flag set just above.
    Rewarded.Raise();
}

// To every child of the family.
void Dance_RaffleComp::GiveCoins(int coins) {
    Dance_GameData& store = *Dance_GameData::Instance();
    for (int slot = 0; slot < store.Count(); ++slot) store.Get(slot).coins += coins;
    store.SAVE();
}

}  // namespace App
