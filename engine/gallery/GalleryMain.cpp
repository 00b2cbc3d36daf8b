/*
 * Opens the gallery in a window, or walks through it in a hidden one on virtual time and writes
 * pictures to a folder. Both ways load the same scene.
 */
#include <fmt/format.h>

#include <string_view>

#include "engine/gallery/Gallery.h"
#include "engine/ui/Runtime.h"

using namespace Engine;

// gallery                      opens a window
// gallery --pictures FOLDER    draws all pages without one
int main(int count, char** arguments) {
    if (count == 3 && std::string_view(arguments[1]) == "--pictures") {
        Runtime runtime({.VirtualTime = true, .Seed = 1}, {.IsHidden = true});
        runtime.Scene.Load("Gallery", [](GameObject& root) { BuildGallery(root); });
        runtime.Loop.RunFor(100ms);
        SavePictures(runtime, GalleryPages(), arguments[2]);
        // Faults are printed but don't change the exit code. Wrong arguments, such as --pictures
        // without a folder, end with 2.
        return 0;
    }
    if (count != 1) {
        fmt::print(stderr, "usage: gallery [--pictures FOLDER]\n");
        return 2;
    }
    Runtime runtime({}, {.Title = "Gallery"});
    runtime.Scene.Load("Gallery", [](GameObject& root) { BuildGallery(root); });
    runtime.Loop.Run();
    return 0;
}
