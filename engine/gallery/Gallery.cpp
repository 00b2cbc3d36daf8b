/*
 * Keeps the ordered list of pages and shows one at a time, under a bar with its title, its number
 * and two buttons. Both buttons and OnCreated go through Show, which replaces the page's box in
 * the interface and its object in the world together. SavePictures works from outside, as a
 * visitor would: it taps "Next" and counts for itself, so the gallery must stand on its first page
 * and hold the same list.
 */
#include "engine/gallery/Gallery.h"

#include <fmt/format.h>

#include "engine/gallery/Pages.h"
#include "engine/graphics/Camera.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Look.h"
#include "engine/ui/Runtime.h"
#include "engine/ui/Visitor.h"

namespace Engine {

std::span<const GalleryPage> GalleryPages() {
    // Static, because the returned span still points into the array after the function has ended.
    // The order here is the order of turning, and gives the numbers in the picture names.
    static constexpr GalleryPage Pages[] = {
        {"Places", BuildPlaces},       {"Pictures", BuildPictures},     {"Texts", BuildTexts},
        {"Languages", BuildLanguages}, {"Buttons", BuildButtons},       {"Choices", BuildChoices},
        {"Typing", BuildTyping},       {"Lists", BuildLists},           {"Fingers", BuildFingers},
        {"Sprites", BuildSprites},     {"Lines and light", BuildLines}, {"Cameras", BuildCameras},
        {"Motion", BuildMotion},       {"Figures", BuildFigures},       {"Physics", BuildPhysics},
        {"Sound", BuildSound},         {"Signs", BuildSigns},           {"Nubo", BuildNubo},
        {"Children", BuildChildren},   {"Creatures", BuildCreatures},   {"Brushes", BuildBrushes},
        {"Grounds", BuildGrounds},     {"Games", BuildGames},           {"More games", BuildMoreGames},
        {"The race", BuildRace},       {"The pet", BuildPet},           {"Rewards", BuildRewards},
    };
    return Pages;
}

std::span<const GalleryDevice> GalleryDevices() {
    static constexpr GalleryDevice Devices[] = {
        {"tablet", 1440, 1080},         {"phone", 1920, 1080},         {"long-phone", 2340, 1080},
        {"upright-tablet", 1440, 1920}, {"upright-phone", 1080, 1920}, {"upright-long-phone", 886, 1920},
    };
    return Devices;
}

void BuildGallery(GameObject& root, std::span<const GalleryPage> pages) {
    // Captions in the world look the camera up by this name.
    GameObject& eye = root.AddChild("Camera");
    eye.Transform.Position = {0, 0, -100};
    Camera& camera = eye.Add<Camera>();
    camera.ClearColor = Palette::Sky;
    // Half of what is seen from side to side: 13.2 units, just over the thirteen that pages may
    // count on.
    camera.HalfWidth = 6.6f;
    root.AddChild("Gallery").Add<Gallery>(pages);
}

void Gallery::OnCreated() {
    Canvas& canvas = Object().Add<Canvas>();
    Box& bar = canvas.Put<Box>(Along(Anchor::Top, 150));
    title = &bar.Put<Label>(Fill({.Left = 150, .Bottom = 50, .Right = 150, .Top = 10}), "", Texts::Title);
    title->FitBetween(36, 72);
    number = &bar.Put<Label>(At(Anchor::Bottom, {0, 0}, {300, 50}), "", Texts::Centered);
    number->FitBetween(20, 32);
    Button& back = PutIconButton(bar, At(Anchor::Left, {30, 0}, {110, 110}), Shapes::Of(Shapes::Icon::Left));
    back.Object().Name = "Back";
    back.Clicked.Add(this, &Gallery::Back);
    Button& next = PutIconButton(bar, At(Anchor::Right, {-30, 0}, {110, 110}), Shapes::Of(Shapes::Icon::Right));
    // SavePictures taps the button by this name, as an icon has no words to look for.
    next.Object().Name = "Next";
    next.Clicked.Add(this, &Gallery::Next);
    ground = &canvas.Put<Box>(Fill({.Left = 40, .Bottom = 20, .Right = 40, .Top = 170}));
    // Comes last, as Show writes to both labels and puts the page into the ground.
    Show(0);
}

void Gallery::Show(int wanted) {
    const int count = static_cast<int>(pages.size());
    // Adding the count keeps the remainder from going below zero: with 27 pages, Back from page 0
    // gives 26 % 27 = 26, and Next from page 26 gives 54 % 27 = 0. The list must not be empty.
    page = (wanted + count) % count;
    title->SetText(pages[page].Title);
    number->SetText(fmt::format("{} / {}", page + 1, count));
    if (shown) shown->Destroy();
    if (world) world->Destroy();
    world = GetScene().Build(nullptr, [&](GameObject& made) {
        Box& box = ground->Put<Box>(Fill());
        shown = box.Object();
        pages[page].Build(box, made);
    });
}

void SavePictures(Runtime& runtime, std::span<const GalleryPage> pages, const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    const Visitor visitor;
    int number = 1;
    for (const GalleryPage& page : pages) {
        visitor.Wait(1500ms);
        for (const GalleryDevice& device : GalleryDevices()) {
            runtime.Screen.Resize(device.Width, device.Height);
            // Gives layouts that follow the shape of the screen, such as PutHalves, some frames to
            // move before the picture is taken.
            visitor.Wait(300ms);
            runtime.Stage.SavePicture(folder / fmt::format("{:02}-{}-{}.png", number, page.Title, device.Name));
            for (const std::string& fault : FindFaults())
                fmt::print("{} on a {}: {}\n", page.Title, device.Name, fault);
        }
        visitor.Tap("Next");
        ++number;
    }
}

}  // namespace Engine
