#pragma once

#include <functional>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"

namespace App {

// How a game comes to the pages for parents, which lie above all games:
//
//     ParentsEntry::Instance()->PutParentMenu(canvas, [](Ground page) { page.Put<GameParents>(Fill()); }, nullptr);
//
// It puts a button there that only lets grown-ups on, unless the game has one.
class ParentsEntry final : public SingleInstance<ParentsEntry> {
public:
    using Page = std::function<void(Ground page)>;

    // Behind the button lies the game's own page, and without one the settings at once.
    std::function<void(Ground page, Page first, Button* way)> PutParentMenu;
    // The settings, for the game's page to lead on to.
    Page PutSettings;
};

}  // namespace App
