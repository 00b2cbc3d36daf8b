#include <fmt/format.h>

#include <cstdlib>
#include <exception>
#include <iostream>
#include <string>

#include "program/Rooms.h"
#include "sim/world/Script.h"

// molarix-look [--shown] [COMMAND]…    plays the app without a display; without commands, from the input
//
// Nothing is drawn before somebody looks, and minutes take no time, unless it is shown: then the app works as it does
// in a window.
int main(int count, char** arguments) {
    const std::string_view first = count > 1 ? arguments[1] : "";
    if (first == "--help") {
        fmt::print("{}", Sim::Script::Help);
        return 0;
    }
    const bool isShown = first == "--shown";
    if (isShown) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_DISPLAY_USABLE_BOUNDS", "0,0,4096,4096", 1);  // a display with room for any window
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }
    const int begin = isShown ? 2 : 1;
    std::string line;
    try {
        Sim::Script script({.Rooms = Rooms(),
                            .Loop = {.VirtualTime = !isShown, .Seed = 1},
                            .Screen = {.Width = 720, .Height = 1280, .IsHidden = !isShown}});
        for (int i = begin; i < count; ++i) script.Run(line = arguments[i]);
        while (count == begin && std::getline(std::cin, line)) script.Run(line);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", line, error.what());
        return 1;
    }
}
