#include "app/menu/Results.h"

#include "app/menu/MenuPages.h"
#include "app/menu/RewardsMenu.h"
#include "app/menu/StatsMenuController.h"
#include "app/shell/AppScenes.h"
#include "engine/ui/Box.h"

namespace App {

void AddResults(AppScenes& app) {
    app.AddLasting([](GameObject&) {
        MenuPages& pages = *MenuPages::Instance();
        pages.Add(MenuPage::STATS, [](Box& page) { page.Put<StatsMenuController>(Fill()); });
        pages.Add(MenuPage::REWARDS, [](Box& page) { page.Put<RewardsMenu>(Fill()); });
    });
}

}  // namespace App
