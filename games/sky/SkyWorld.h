#pragma once

#include "app/shell/Namespace.h"
#include "engine/core/Geometry.h"

namespace App {

// What everything in the level goes by: how much of the world is seen, how high things fly, the
// light, and where the vehicle is now.
struct SkyWorld {
    static constexpr float VisibleHeight = 17.8f;
    static constexpr int GroundLayer = 8;
    static constexpr int UndergroundLayer = 9;  // who touches it has fallen through the ground

    explicit SkyWorld(float width = 0) : ScreenSize(width, VisibleHeight) {}
    // With the light of the hour and the season, if it is switched on.
    static SkyWorld OfNow(float width = 0);

    Vector2 ScreenSize;
    float SeaAltitude = 0;
    float SkyAltitude = VisibleHeight;
    float PlayerMaxAltitude = 0.78f * VisibleHeight;
    float StarMaxAltitude = PlayerMaxAltitude + 0.05f * VisibleHeight;
    float StarMinAltitude = PlayerMaxAltitude - 0.05f * VisibleHeight;
    float StarHeight = 0.1f * VisibleHeight;

    bool NIGHT = false;
    bool IsChristmas = false;
    // A longer brushing spreads everything over a longer way.
    float Relativity = 1;

    Vector3 Origin;   // the vehicle's position
    int StarNum = 0;  // stars that were collected in this round

    // Of a set of pictures: that for Christmas goes before the others.
    const char* Mood() const { return IsChristmas ? "christmas" : Light(); }
    const char* Light() const { return NIGHT ? "night" : "day"; }
};

}  // namespace App
