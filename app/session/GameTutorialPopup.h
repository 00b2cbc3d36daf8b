#pragma once

#include "app/shell/AppState.h"
#include "engine/ui/Look.h"

namespace App {

// Tells in one picture and one sentence how a game is played.
class GameTutorialPopup final : public Widget {
public:
    static bool Has(AppState game);

    void Show(AppState game);
    Event<> Closed;

    void OnCreated() override;

private:
    void Close();

    Image* panel = nullptr;
    Image* picture = nullptr;
    Label* text = nullptr;
};

}  // namespace App
