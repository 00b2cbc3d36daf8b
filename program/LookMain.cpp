#include <fmt/format.h>

#include <exception>
#include <iostream>
#include <string>

#include "program/Rooms.h"
#include "sim/world/Script.h"

// molarix-look [COMMAND]…    plays the app without a display; without commands, from the input
int main(int count, char** arguments) {
    if (count == 2 && std::string_view(arguments[1]) == "--help") {
        fmt::print("{}", Sim::Script::Help);
        return 0;
    }
    std::string line;
    try {
        Sim::Script script({.Rooms = Rooms()});
        for (int i = 1; i < count; ++i) script.Run(line = arguments[i]);
        while (count == 1 && std::getline(std::cin, line)) script.Run(line);
        return 0;
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", line, error.what());
        return 1;
    }
}
