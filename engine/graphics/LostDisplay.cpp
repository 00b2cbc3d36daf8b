/*
 * Turns the loss of an X display or window into a single SIGTERM with a time limit, and lets
 * others ask whether it has happened.
 */
#include "engine/graphics/LostDisplay.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>
#include <unistd.h>

#include <csignal>
#include <utility>

namespace Engine {

namespace {

constexpr unsigned LongestEnding = 10;  // seconds

volatile std::sig_atomic_t isLost = 0;

int OnLoss(Display*) {
    // One loss can bring many errors; only the first may start the alarm and raise the signal.
    if (std::exchange(isLost, 1) != 0) return 0;
    alarm(LongestEnding);
    std::raise(SIGTERM);
    return 0;
}

}  // namespace

void OutliveDisplay(SDL_Window* window) {
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (SDL_GetWindowWMInfo(window, &system) == SDL_FALSE || system.subsystem != SDL_SYSWM_X11) return;
    // The window may go first: then drawing in it fails.
    XSetErrorHandler([](Display* display, XErrorEvent*) { return OnLoss(display); });
    XSetIOErrorHandler(OnLoss);
    // Xlib would otherwise exit the process once the handler above returns.
    XSetIOErrorExitHandler(system.info.x11.display, [](Display*, void*) {}, nullptr);
}

bool IsDisplayLost() {
    return isLost != 0;
}

}  // namespace Engine
