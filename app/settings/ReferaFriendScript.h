#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Offers parents a reward for recommending the brushes: a code for their friends, and the way to
// send it to them.
class ReferaFriendScript final : public Widget {
public:
    // The campaign tells the shop from where the friends were invited.
    explicit ReferaFriendScript(std::string campaign) : campaign(std::move(campaign)) {}

    // As money of the region; empty without an offer.
    static std::string GetReward();

    void OnCreated() override;

private:
    void CopytoClipboard();
    void ClicktoShare();
    void OpenTermsandConditions();

    const std::string campaign;
    Toggle* terms = nullptr;
    Label* warningText = nullptr;
    Image* copySign = nullptr;
};

}  // namespace App
