/*
 * Command line tool that renders a drawing file into a PNG. It returns 0 on success, 1 after
 * printing the message of an exception and 2 when called wrongly.
 */
#include <fmt/format.h>

#include <exception>
#include <filesystem>

#include "engine/graphics/Picture.h"
#include "engine/storage/Files.h"

// molarix-jigsaw DRAWING PICTURE    draws a puzzle as the backend hands it out
int main(int count, char** arguments) try {
    // The program's own name counts too, so 3 means two arguments.
    if (count != 3) {
        fmt::print(stderr, "usage: molarix-jigsaw DRAWING PICTURE\n");
        return 2;
    }
    const std::filesystem::path file = arguments[1];
    const auto drawing = Engine::Drawing::Parse(Engine::ReadFile(file));
    if (drawing == nullptr) throw std::runtime_error(file.native() + " is no drawing");
    Engine::WriteFile(arguments[2], Engine::EncodePng(drawing->Pixels()));
} catch (const std::exception& error) {
    fmt::print(stderr, "{}\n", error.what());
    return 1;
}
