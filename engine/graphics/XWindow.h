#pragma once

#include <optional>

struct SDL_Window;
union SDL_Event;

namespace Engine {

// What SDL leaves to do for a window under X.

// Asks for another size, and waits for it, as pictures are then drawn for it. The window manager may refuse, as in a
// window that fills the display; SDL would go on believing that it was granted. False without X.
bool AskForSize(SDL_Window* window, int width, int height);

// Whether other windows hide all of ours. X tells it to those who ask. Where a compositor keeps every window drawn,
// nobody knows.
void WatchCover(SDL_Window* window);
// Nothing when the event is about something else.
std::optional<bool> ReadCover(const SDL_Event& event);

}  // namespace Engine
