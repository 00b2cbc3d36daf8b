/*
 * Puts the statistics and rewards pages behind their tabs and the gift and the jigsaw over the
 * games, and tells the jigsaw's store when children are deleted or the family logs out. AddResults
 * does the wiring: page builders and the GamesOpened listener go to MenuPages, and a JigsawKeeper
 * joins the same object. It uses the MenuPages instance without a check, so that has to be added
 * to the app first.
 */
#include "app/menu/Results.h"

#include <algorithm>
#include <utility>

#include "app/menu/BonusGameData.h"
#include "app/menu/MenuPages.h"
#include "app/menu/PuzzleBonusController.h"
#include "app/menu/RewardsMenu.h"
#include "app/menu/StatsMenuController.h"
#include "app/profiles/GameData.h"
#include "app/profiles/ProfileSync.h"
#include "app/session/GiftEntry.h"
#include "app/shell/AppScenes.h"
#include "app/shell/AppStartHook.h"
#include "app/shell/AppSystem.h"
#include "engine/ui/Box.h"

namespace App {

namespace {

// A jigsaw goes with its child, on whichever phone that was deleted.
class JigsawKeeper final : public Component {
public:
    void OnCreated() override {
        // A copy, because a deletion shows only in the difference between this list and the one
        // after a sync.
        children = GameData::Instance()->Profiles;
        ProfileSync::Instance()->SyncedAll.Add(this, &JigsawKeeper::ForgetDeleted);
    }

private:
    void ForgetDeleted() {
        const std::vector<BrusherProfile>& present = GameData::Instance()->Profiles;
        // The loop runs over the old list while the new one is already kept for the next sync.
        for (const BrusherProfile& child : std::exchange(children, present)) {
            const bool isThere = std::ranges::any_of(present, [&child](const BrusherProfile& other) {
                // A child that had no ID yet is matched by name, so that getting one in a sync
                // doesn't look like a deletion.
                return child.profileID.empty() ? other.displayName == child.displayName
                                               : other.profileID == child.profileID;
            });
            if (child.Alive && !isThere) BonusGameDataHandler::DeleteData(child);
        }
    }

    std::vector<BrusherProfile> children;
};

// What a child gets for looking in: the pet's gift, where there is a pet, and then the jigsaw. All of
// it anew each time, for another child may be playing now.
void ShowBonus(Box* games) {
    for (PuzzleBonusController* old : games->Object().GetBelow<PuzzleBonusController>()) old->Object().Destroy();
    if (GameObject* old = games->Object().Find("Gift")) old->Destroy();
    const auto showJigsaw = [games] { games->Put<PuzzleBonusController>(Fill()); };
    const GiftEntry* gift = GiftEntry::Instance();
    // Without a gift or the pet's game the jigsaw comes at once; otherwise showJigsaw is handed on
    // to PutGift.
    if (gift == nullptr || !AppSystem::GetDownloadedGames().contains(AppState::Game10)) return showJigsaw();
    Box& page = games->Put<Box>(Fill());
    page.Object().Name = "Gift";
    gift->PutGift(page, showJigsaw);
}

}  // namespace

void AddResults(AppScenes& app) {
    AppStartHook::Current().LoggingOut.Add(&app,
                                           [] { BonusGameDataHandler::ForgetNames(GameData::Instance()->Profiles); });
    app.AddLasting([](GameObject&) {
        MenuPages& pages = *MenuPages::Instance();
        pages.Add(MenuPage::STATS, [](Box& page) { page.Put<StatsMenuController>(Fill()); });
        pages.Add(MenuPage::REWARDS, [](Box& page) { page.Put<RewardsMenu>(Fill()); });
        pages.GamesOpened.Add(&pages, ShowBonus);
        pages.Object().Add<JigsawKeeper>();
    });
}

}  // namespace App
