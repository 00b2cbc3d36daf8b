/*
 * Finds out through X events whether a window is wholly covered. ReadCover depends on WatchCover
 * having asked X and SDL for such events.
 */
#include "engine/graphics/WindowCover.h"

#include <SDL2/SDL.h>
#include <SDL2/SDL_syswm.h>

namespace Engine {

void WatchCover(SDL_Window* window) {
    SDL_SysWMinfo system;
    SDL_VERSION(&system.version);
    if (SDL_GetWindowWMInfo(window, &system) == SDL_FALSE || system.subsystem != SDL_SYSWM_X11) return;
    Display* display = system.info.x11.display;
    XWindowAttributes known;
    if (XGetWindowAttributes(display, system.info.x11.window, &known) == 0) return;
    // XSelectInput replaces the whole mask, so what was already asked for is passed again.
    XSelectInput(display, system.info.x11.window, known.your_event_mask | VisibilityChangeMask);
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
}

std::optional<bool> ReadCover(const SDL_Event& event) {
    if (event.type != SDL_SYSWMEVENT || event.syswm.msg->subsystem != SDL_SYSWM_X11) return std::nullopt;
    const XEvent& told = event.syswm.msg->msg.x11.event;
    if (told.type != VisibilityNotify) return std::nullopt;
    // A window that is partly hidden counts as seen.
    return told.xvisibility.state == VisibilityFullyObscured;
}

}  // namespace Engine
