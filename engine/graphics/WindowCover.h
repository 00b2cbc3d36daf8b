#pragma once

#include <optional>

struct SDL_Window;
union SDL_Event;

namespace Engine {

// Whether other windows hide all of ours, which SDL doesn't say. X tells it to those who ask. Where a compositor
// keeps every window drawn, nobody knows.
void WatchCover(SDL_Window* window);
// Nothing when the event is about something else.
std::optional<bool> ReadCover(const SDL_Event& event);

}  // namespace Engine
