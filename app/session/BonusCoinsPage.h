#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/ui/Look.h"

namespace App {

// Ten tokens at once, among turning rays.
class BonusCoinsPage final : public Widget {
public:
    // Once a day; later it stays hidden.
    void ShowIfEarned();
    // As the child does it; nothing if it is closed.
    void ClosePage();
    // Whatever happens on the page behind it may begin.
    Event<> Closed;

    void OnCreated() override;
    void OnFrame() override;

private:
    GameObject* rays = nullptr;
    Image* burst = nullptr;
    Image* token = nullptr;
};

}  // namespace App
