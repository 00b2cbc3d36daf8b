#pragma once

#include <string>
#include <string_view>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"

namespace App {

// The Nubo tokens that the child who plays has collected today: up to ten in games, and one bonus
// from a score page. The counts begin anew each day.
class MiniGameNuboTokenManagement final : public SingleInstance<MiniGameNuboTokenManagement> {
public:
    static constexpr int MaxTokensADay = 10;
    static constexpr int BonusTokens = 10;

    // Reads the counts of the child who plays, or begins a new day. For the start of every game.
    void VerifyDateAndCoinsCollected();

    // Games show a token only while one can be collected.
    bool CanCollect() const { return coinsCollected < MaxTokensADay; }
    int GetCoinsCollected() const { return coinsCollected; }
    // Counts one token and credits it to the child.
    void Collect();

    // True once a day: the score page then shows the bonus, which is the child's already.
    bool GrantBonus();

private:
    std::string KeyOf(std::string_view name) const;
    void MoveToId();

    std::string child;  // who plays; it may get its id meanwhile
    int coinsCollected = 0;
    bool hasEarnedBonus = false;
};

}  // namespace App
