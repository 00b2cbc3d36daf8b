/*
 * Reads packs.json from the resources folder and makes each pack it lists into the served folder,
 * stopping at the first error.
 */
#include <fmt/format.h>

#include <exception>
#include <filesystem>

#include "engine/content/PackMaker.h"
#include "engine/storage/Files.h"

// molarix-packs RESOURCES SERVED    makes all packs that a server hands out
int main(int count, char** arguments) try {
    // The program's own name counts too, so two arguments make 3.
    if (count != 3) {
        fmt::print(stderr, "usage: molarix-packs RESOURCES SERVED\n");
        return 2;
    }
    const std::filesystem::path resources = arguments[1];
    const Engine::Bytes list = Engine::ReadFile(resources / "packs.json");
    for (const auto& [name, folders] : Engine::ReadPackList(Engine::ToText(list))) {
        Engine::MakePack(name, resources, folders, arguments[2]);
    }
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
