#pragma once

#include <string>
#include <vector>

#include "app/account/RewardRecords.h"
#include "engine/scene/Reply.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
class InputField;
class Label;
}  // namespace Engine

namespace App {

// What an option is worth, as its country writes it: €2,5 or £10.
std::string RewardValueText(const RewardStatement::redeemType& option);

// The points that a family has earned by brushing. Parents turn them into credit with the makers or
// into money.
class RewardsMenu final : public Widget {
public:
    void OnCreated() override;
    void OnStart() override;

private:
    void GetRewardsSummary();
    void UpdateRewardsStatus(const Reply<RewardStatement>& reply);

    void ButtonAction_Redeem(RedemptionType method);
    void RewardsAgeGateReturn(bool isAdult);
    void ShowConfirmationPopup();
    void ButtonAction_ConfirmRedeemRequest();
    void RedeemResult(const Reply<bool>& reply);

    struct Option {
        Label* Value;
        Button* Redeem;
    };
    std::vector<Option> options;  // by method
    Label* points = nullptr;
    Label* info = nullptr;
    RewardStatement statement;
    RedemptionType selectedMethod = RedemptionType::MOLARIX;
    Ref<GameObject> confirmPopup;
    InputField* emailField = nullptr;
    bool isSending = false;
};

}  // namespace App
