/*
 * Talks to X directly about a window of SDL, to ask for a size and to learn whether the window is
 * covered. ReadCover depends on WatchCover having been called, as SDL passes on no system events
 * by default.
 */
#include "engine/graphics/XWindow.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>

namespace Engine {

namespace {

constexpr int LongestAnswer = 100;  // milliseconds; who refuses a size may say nothing

bool ReadSystem(SDL_Window* window, SDL_SysWMinfo& system) {
    // SDL wants the version filled in before it answers.
    SDL_VERSION(&system.version);
    return SDL_GetWindowWMInfo(window, &system) == SDL_TRUE && system.subsystem == SDL_SYSWM_X11;
}

}  // namespace

bool AskForSize(SDL_Window* window, int width, int height) {
    SDL_SysWMinfo system;
    if (!ReadSystem(window, system)) return false;
    const auto widthNow = [window] {
        int now = 0;
        SDL_GetWindowSize(window, &now, nullptr);
        return now;
    };
    const int before = widthNow();
    XResizeWindow(system.info.x11.display, system.info.x11.window, static_cast<unsigned>(width),
                  static_cast<unsigned>(height));
    // Pumping events is how SDL learns the new size. It gives up after 100 rounds of a millisecond
    // or more, and doesn't wait at all if the width is already right, as no change would show.
    for (int i = 0; i < LongestAnswer && before != width && widthNow() == before; ++i) {
        SDL_PumpEvents();
        SDL_Delay(1);
    }
    return true;
}

void WatchCover(SDL_Window* window) {
    SDL_SysWMinfo system;
    if (!ReadSystem(window, system)) return;
    Display* display = system.info.x11.display;
    XWindowAttributes known;
    if (XGetWindowAttributes(display, system.info.x11.window, &known) == 0) return;
    // The old mask is passed along, or SDL would lose the events it had asked for.
    XSelectInput(display, system.info.x11.window, known.your_event_mask | VisibilityChangeMask);
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
}

std::optional<bool> ReadCover(const SDL_Event& event) {
    if (event.type != SDL_SYSWMEVENT || event.syswm.msg->subsystem != SDL_SYSWM_X11) return std::nullopt;
    const XEvent& told = event.syswm.msg->msg.x11.event;
    if (told.type != VisibilityNotify) return std::nullopt;
    return told.xvisibility.state == VisibilityFullyObscured;
}

}  // namespace Engine
