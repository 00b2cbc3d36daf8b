#pragma once

struct SDL_Window;

namespace Engine {

// The end of the display or of its window, as when its user logs out. X would end the program on the spot, with all
// that it has yet to store; now it is told to end as by the system's task manager, and has a few seconds for it.
void OutliveDisplay(SDL_Window* window);
// Then whatever waits for the display would wait for ever.
bool IsDisplayLost();

}  // namespace Engine
