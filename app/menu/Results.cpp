#include "app/menu/Results.h"

#include "app/menu/MenuPages.h"
#include "app/menu/PuzzleBonusController.h"
#include "app/menu/RewardsMenu.h"
#include "app/menu/StatsMenuController.h"
#include "app/shell/AppScenes.h"
#include "engine/ui/Box.h"

namespace App {

namespace {

// Anew each time: another child may be playing now.
void ShowBonus(Box* games) {
    for (PuzzleBonusController* old : games->Object().GetBelow<PuzzleBonusController>()) old->Object().Destroy();
    games->Put<PuzzleBonusController>(Fill());
}

}  // namespace

void AddResults(AppScenes& app) {
    app.AddLasting([](GameObject&) {
        MenuPages& pages = *MenuPages::Instance();
        pages.Add(MenuPage::STATS, [](Box& page) { page.Put<StatsMenuController>(Fill()); });
        pages.Add(MenuPage::REWARDS, [](Box& page) { page.Put<RewardsMenu>(Fill()); });
        pages.GamesOpened.Add(&pages, ShowBonus);
    });
}

}  // namespace App
