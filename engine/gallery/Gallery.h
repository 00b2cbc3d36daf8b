#pragma once

#include <span>

#include "engine/scene/Component.h"
#include "engine/ui/Box.h"

namespace Engine {

class Label;

// A page of the gallery. Its interface goes into the box, and what lives in the world behind it
// under the other object, where a camera sees at least ten units from top to bottom and thirteen from side to side.
struct GalleryPage {
    const char* Title;
    void (*Build)(Box& page, GameObject& world);
};

// One for each thing that the engine can do.
std::span<const GalleryPage> GalleryPages();

// Shows what the engine can do, page by page.
class Gallery final : public Component {
public:
    void Show(int page);
    int GetPage() const { return page; }

    void OnCreated() override;

private:
    void Next() { Show(page + 1); }
    void Back() { Show(page - 1); }

    int page = 0;
    Label* title = nullptr;
    Label* number = nullptr;
    Box* ground = nullptr;
    Ref<GameObject> shown;
    Ref<GameObject> world;
};

void BuildGallery(GameObject& root);

}  // namespace Engine
