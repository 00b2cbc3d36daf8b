#pragma once

#include "engine/ui/Look.h"
#include "games/dance/Dance_RaffleComp.h"

namespace App {

// Tells the family about the prize draw, and asks what it wants.
class Dance_RaffleCompWindow final : public Widget {
public:
    explicit Dance_RaffleCompWindow(Dance_RaffleComp::WindowMode mode) : mode(mode) {}

    Event<> Closed;

    void OnCreated() override;

private:
    void Primary();
    void Secondary();

    const Dance_RaffleComp::WindowMode mode;
};

}  // namespace App
