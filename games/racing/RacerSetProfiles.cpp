/*
 * Lays out an icon for each living profile except the active one, and passes the slot of a tapped
 * icon on through Chosen. If there is nobody else, a panel says so instead.
 */
#include "games/racing/RacerSetProfiles.h"

#include <vector>

#include "app/profiles/GameData.h"
#include "app/profiles/ProfileIcon.h"

namespace App {

void RacerSetProfiles::OnCreated() {
    const GameData& data = *GameData::Instance();
    std::vector<int> others;
    for (int slot = 0; slot < static_cast<int>(data.Profiles.size()); ++slot) {
        const bool isAlive = data.Profiles[static_cast<std::size_t>(slot)].Alive;
        if (isAlive && slot != data.ActiveProfileIndex) others.push_back(slot);
    }
    for (std::size_t i = 0; i < others.size(); ++i) {
        // Centres the row: three icons stand at -350, 0 and 350, two at -175 and 175.
        const float x = 350 * (static_cast<float>(i) - static_cast<float>(others.size() - 1) / 2);
        ProfileIcon& icon = Put<ProfileIcon>(At(Anchor::Center, {x, -60}, {320, 400}));
        icon.SetIcon(others[i]);
        icon.Answered.Add(this, [this](ProfileIcon::ProfileIntent, int slot) { Chosen.Raise(slot); });
    }
    if (!others.empty()) return;
    PutPanel(*this, At(Anchor::Center, {0, -40}, {1000, 320}))
        .Put<Label>(Fill(50), Key("_VevozUdov_NobodyElse"), Texts::Centered)
        .FitBetween(30, 44);
}

}  // namespace App
