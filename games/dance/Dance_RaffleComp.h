#pragma once

#include <optional>
#include <string>
#include <vector>

#include "app/account/BackendClient.h"
#include "app/account/RewardRecords.h"
#include "engine/core/Time.h"
#include "engine/scene/SingleInstance.h"
#include "engine/storage/Setting.h"

namespace App {

// The prize draw, while the makers hold one: who takes part, and what it is time to say.
//
// A family joins once. After a dance in which every side was brushed well it can enter the draw, and
// when that is over it gets coins. Both count as soon as the backend knows of it.
class Dance_RaffleComp final : public SingleInstance<Dance_RaffleComp> {
public:
    enum class WindowMode { Intro, CompEntry, CompFail, CompEnd };

    Dance_RaffleComp();

    // In the menu, and after a dance; nothing when nothing is to be said.
    std::optional<WindowMode> GetDueInMenu() const;
    std::optional<WindowMode> GetDueAfterDance(bool hasBrushedWell) const;
    Event<> Changed;   // the backend has told about it
    Event<> Rewarded;  // with coins to be spent

    void Join(bool wants);
    void Enter();
    // Instead of trying again.
    void GiveUp();
    void CollectReward();
    WallTime GetEnd() const { return end; }

private:
    static constexpr int NeverAnswered = -1;

    void OnFirstCreated() override;
    Task<> CheckCampaigns();
    void CheckCampaignsResult(const Reply<std::vector<campaign>>& reply);
    void CheckUserFlagsResult(const Reply<std::vector<std::string>>& reply);
    void EnterResult(const Reply<bool>& reply);
    void RewardResult(const Reply<bool>& reply);
    void Reward();
    static void GiveCoins(int coins);
    bool IsOpen() const;

    WallTime start{};
    WallTime end{};
    Setting<int> compOptIn;
    Setting<bool> compComplete;
    Setting<bool> isRewardAsked;  // the answer may get lost
};

}  // namespace App
