#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"
#include "engine/ui/Wording.h"

namespace App {

// Asks whether one child plays, or two, with a large card for each answer. Its scene loads "players".
//
//     page.Put<PlayerCountChoice>(Fill(), Key("_SINGLEPLAYER"), Key("_MULTIPLAYER")).Chosen.Add(this, &Menu::StartFor);
class PlayerCountChoice final : public Widget {
public:
    PlayerCountChoice(Wording one, Wording two) : one(std::move(one)), two(std::move(two)) {}

    Event<int> Chosen;

    void OnCreated() override;

private:
    const Wording one;
    const Wording two;
};

}  // namespace App
