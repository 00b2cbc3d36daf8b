#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Button;
}

namespace App {

// Where adults begin: their brush, a brushing without a game, and the settings.
class AdultStartPage final : public Widget {
public:
    void OnCreated() override;
    void OnFrame() override;

private:
    void OpenSettings();

    Button* brushButton = nullptr;
};

}  // namespace App
