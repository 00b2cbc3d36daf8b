#pragma once

#include <functional>
#include <map>
#include <utility>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/scene/SingleInstance.h"

namespace Engine {
class Box;
}

namespace App {

// The tabs of the main menu, from left to right.
enum class MenuPage { PLAY, HOME, STATS, REWARDS, SETTINGS };

// Pages of the settings that others lead to.
enum class MenuLink { None, Reminder, ReferAFriend };

// What lies behind the tabs. Each room adds its own pages when the app starts:
//
//     app.AddLasting([](GameObject&) {
//         MenuPages::Instance()->Add(MenuPage::STATS, [](Box& page) { page.Put<StatsMenuController>(Fill()); });
//     });
//
// A page is built whenever its tab is opened; only the games stay as a child has left them. Below a
// header it has the width of the screen; that of the settings reaches to the top and has its own.
class MenuPages final : public SingleInstance<MenuPages> {
public:
    using Builder = std::function<void(Box& page)>;

    void Add(MenuPage page, Builder build) { builders[page] = std::move(build); }
    // A tab without a page is not shown.
    bool Has(MenuPage page) const { return builders.contains(page); }
    void Build(MenuPage page, Box& box) const { builders.at(page)(box); }

    // Where the menu opens next time.
    MenuPage Target = MenuPage::PLAY;
    // Where the settings open next time.
    MenuLink Link = MenuLink::None;

    // For whatever lies over the games of the child that plays: gifts, riddles, news.
    Event<Box*> GamesOpened;

private:
    std::map<MenuPage, Builder> builders;
};

}  // namespace App
