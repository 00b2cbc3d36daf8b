#pragma once

#include <filesystem>
#include <span>

#include "engine/scene/Component.h"
#include "engine/ui/Box.h"

namespace Engine {

class Label;
struct Runtime;

// A page of the gallery. Its interface goes into the box, and what lives in the world behind it
// under the other object, where a camera sees at least ten units from top to bottom and thirteen from side to side.
struct GalleryPage {
    const char* Title;
    void (*Build)(Box& page, GameObject& world);
};

// One for each thing that the engine can do.
std::span<const GalleryPage> GalleryPages();

// Shows what there is, page by page.
class Gallery final : public Component {
public:
    explicit Gallery(std::span<const GalleryPage> pages) : pages(pages) {}

    void Show(int page);
    int GetPage() const { return page; }

    void OnCreated() override;

private:
    void Next() { Show(page + 1); }
    void Back() { Show(page - 1); }

    const std::span<const GalleryPage> pages;
    int page = 0;
    Label* title = nullptr;
    Label* number = nullptr;
    Box* ground = nullptr;
    Ref<GameObject> shown;
    Ref<GameObject> world;
};

void BuildGallery(GameObject& root, std::span<const GalleryPage> pages = GalleryPages());

// The devices that each page is looked at on, in pixels.
struct GalleryDevice {
    const char* Name;
    int Width;
    int Height;
};
std::span<const GalleryDevice> GalleryDevices();

// Turns the pages of a gallery that has been loaded. Saves a picture of each as every device shows
// it, and tells what is wrong.
void SavePictures(Runtime& runtime, std::span<const GalleryPage> pages, const std::filesystem::path& folder);

}  // namespace Engine
