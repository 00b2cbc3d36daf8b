#include <fmt/format.h>

#include <filesystem>
#include <string_view>

#include "engine/gallery/Gallery.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/Visitor.h"

using namespace Engine;

namespace {

struct Device {
    const char* Name;
    int Width;
    int Height;
};
constexpr Device Devices[] = {{"tablet", 1440, 1080},        {"phone", 1920, 1080},
                              {"long-phone", 2340, 1080},    {"upright-tablet", 1440, 1920},
                              {"upright-phone", 1080, 1920}, {"upright-long-phone", 886, 1920}};

// Without a display: turns every page and saves a picture of it, as each kind of device shows it.
void TakePictures(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    Runtime runtime({.VirtualTime = true, .Seed = 1}, {.IsHidden = true});
    runtime.Scene.Load("Gallery", BuildGallery);
    runtime.Loop.RunFor(100ms);
    const Visitor visitor;
    int number = 1;
    for (const GalleryPage& page : GalleryPages()) {
        visitor.Wait(1500ms);
        for (const Device& device : Devices) {
            runtime.Screen.Resize(device.Width, device.Height);
            visitor.Wait(100ms);
            runtime.Stage.SavePicture(folder / fmt::format("{:02}-{}-{}.png", number, page.Title, device.Name));
            for (const std::string& fault : FindFaults())
                fmt::print("{} on a {}: {}\n", page.Title, device.Name, fault);
        }
        visitor.Tap("Next");
        ++number;
    }
}

}  // namespace

// gallery                      opens a window
// gallery --pictures FOLDER    draws all pages without one
int main(int count, char** arguments) {
    if (count == 3 && std::string_view(arguments[1]) == "--pictures") {
        TakePictures(arguments[2]);
        return 0;
    }
    if (count != 1) {
        fmt::print(stderr, "usage: gallery [--pictures FOLDER]\n");
        return 2;
    }
    Runtime runtime({}, {.Title = "Gallery"});
    runtime.Scene.Load("Gallery", BuildGallery);
    runtime.Loop.Run();
    return 0;
}
