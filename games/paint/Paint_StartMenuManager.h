#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

class PaintGround;
class Paint_ImageColour;

// The first page of the paint game: today's picture in four colours, and the ways to everything else.
class Paint_StartMenuManager final : public Widget {
public:
    enum class Way { Back, Pictures, Colours, Gallery, Goals, Settings, Level };

    Event<Way> Taken;

    void OnCreated() override;
    // Something may have changed on another page.
    void OnEnabled() override { Refresh(); }

private:
    void PutButtons();
    void Refresh();

    PaintGround* ground = nullptr;
    Paint_ImageColour* picture = nullptr;
    Label* progress = nullptr;
};

}  // namespace App
