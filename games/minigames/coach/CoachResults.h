#pragma once

#include <map>

#include "engine/ui/Look.h"
#include "games/minigames/coach/Jaws.h"

namespace App {

class BonusCoinsPage;

// How much of the mouth was reached. What is still to be done shines, and can be done in an extra
// lesson.
class CoachResults final : public Widget {
public:
    // From 0 to 1, of all areas.
    void Show(const std::map<BrushArea, float>& completions, bool offersMore);

    Event<> Extended;

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutMouth(Vector2 at, const char* picture, const std::map<std::string, AreaPlace>& places);
    void Continue();

    Image* panel = nullptr;
    Image* mascot = nullptr;
    Image* ring = nullptr;
    Label* percent = nullptr;
    Label* message = nullptr;
    Label* tokens = nullptr;
    std::multimap<std::string, Image*> lights;
    Button* extend = nullptr;
    Label* extendMessage = nullptr;
    BonusCoinsPage* bonus = nullptr;
    float coverage = 0;
    float seconds = 0;  // since it is shown
};

}  // namespace App
