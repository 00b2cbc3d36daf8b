#pragma once

#include <string>

#include "app/shell/Namespace.h"
#include "engine/core/Event.h"
#include "engine/graphics/Color.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
class Label;
class TouchArea;
struct Finger;
}  // namespace Engine

namespace App {

// A bubble with the brushings that a brush has recorded alone. The parents drag it to the child that
// has brushed; let go, it glides back to its place.
class OfflineSummaryBox final : public Widget {
public:
    static constexpr Vector2 Size{360, 210};

    // Takes the name of the backend's list, and the brush's own name and colour from the account.
    OfflineSummaryBox(std::string listName, int timesBrushed);

    const std::string& GetListName() const { return listName; }
    const std::string& GetBrushName() const { return brushName; }
    Color GetColour() const { return colour; }
    bool IsHeld() const { return isHeld; }

    Event<> Dropped;

    void OnCreated() override;

private:
    void ShowBrush();  // another phone may have named it
    void Hold(const Finger& finger);
    void Drag(const Finger& finger);
    void Drop(const Finger& finger);

    const std::string listName;
    const int timesBrushed;
    const std::string id;
    std::string brushName;
    Color colour;
    TouchArea* area = nullptr;
    Image* frame = nullptr;
    Image* plate = nullptr;
    Label* label = nullptr;
    Vector2 grip;
    Vector2 origin;
    bool isHeld = false;
};

}  // namespace App
