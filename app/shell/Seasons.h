#pragma once

#include <array>
#include <chrono>
#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Component.h"
#include "engine/ui/Look.h"

// Decorations that follow the season.
namespace App {

enum class Light { Day, OfTheHour };

// Behind the pages of the kids' app: the season's landscape, upright or wide, and snow that falls
// in winter. The menu's grows dark in the evening.
void PutLandscape(Ground page, Light light = Light::Day);
std::string GetLandscape(Light light);  // the name of its picture
// Whether texts on it have to be light.
bool IsLandscapeDark(Light light);

// Shows another sprite on its object, a SpriteRenderer or an Image, while today lies in a window.
// Of several windows the last one counts.
class SeasonGraphicSwitch final : public Component {
public:
    // Day, month and year of its first and last day; both count.
    struct Date {
        static constexpr int ThisYear = -1;
        static constexpr int NextYear = 0;

        int Day;
        int Month;
        int Year = ThisYear;
    };
    struct GraphicSwitch {
        Sprite NewGraphic;
        Date Start;
        Date End;
    };

    explicit SeasonGraphicSwitch(std::vector<GraphicSwitch> switches) : switches(std::move(switches)) {}
    void OnStart() override;

private:
    const std::vector<GraphicSwitch> switches;
};

// Lets four layers of snow fall and turn, again and again: the first children of its object.
class SnowAnimation final : public Component {
public:
    void OnFrame() override;
};

// Mirrors its object twice a second. No page wears it at present.
class AmplitudeFlip final : public Component {
public:
    void OnFrame() override;

private:
    float count = 0;  // seconds since the last time
};

}  // namespace App
