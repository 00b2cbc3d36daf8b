/*
 * Takes the light from the clock: it is night from 17 hours after Today() until Today() moves on,
 * so the early morning is day.
 */
#include "games/sky/SkyWorld.h"

#include "app/shell/AppStartHook.h"
#include "app/shell/WallClock.h"

namespace App {

namespace {

constexpr std::chrono::hours Evening{17};

}  // namespace

SkyWorld SkyWorld::OfNow(float width) {
    SkyWorld world(width);
    world.NIGHT = Now() - Today() >= Evening;
    world.IsChristmas = AppStartHook::Current().IsChristmasActive();
    return world;
}

}  // namespace App
