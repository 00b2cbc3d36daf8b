#include <fmt/format.h>

#include <exception>

#include "engine/content/PackMaker.h"

// molarix-packs PACKS SERVED    makes what a server hands out
int main(int count, char** arguments) try {
    if (count != 3) {
        fmt::print(stderr, "usage: molarix-packs PACKS SERVED\n");
        return 2;
    }
    Engine::MakePacks(arguments[1], arguments[2]);
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
