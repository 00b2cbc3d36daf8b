#include <fmt/format.h>

#include <string_view>

#include "app/gallery/WidgetPages.h"
#include "sim/world/World.h"

using namespace Engine;

// molarix-gallery                      shows the widgets that the app's pages share
// molarix-gallery --pictures FOLDER    draws them without a window
int main(int count, char** arguments) {
    const bool isHidden = count == 3 && std::string_view(arguments[1]) == "--pictures";
    if (!isHidden && count != 1) {
        fmt::print(stderr, "usage: molarix-gallery [--pictures FOLDER]\n");
        return 2;
    }
    Sim::World world(
        {.Loop = {.VirtualTime = isHidden, .Seed = 1}, .Screen = {.Width = 540, .Height = 960, .IsHidden = isHidden}});
    world.Wait(5s);  // until the app has started
    world.Runtime.Scene.Load("Gallery", [](GameObject& root) { BuildGallery(root, App::WidgetPages()); });
    if (isHidden) {
        world.Wait(100ms);
        SavePictures(world.Runtime, App::WidgetPages(), arguments[2]);
    } else {
        world.Runtime.Loop.Run();
    }
    return 0;
}
