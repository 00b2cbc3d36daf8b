#pragma once

#include "engine/ui/Look.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace App {

class PaintGround;
class Paint_ImageColour;

// The pictures that a child has kept, one at a time in their own colours. It can name them.
class Paint_GalleryManager final : public Widget {
public:
    void OnCreated() override;

private:
    void PutArrow(Vector2 edge, const char* name, int direction);
    void SetImage(int replacement);
    void OpenNameEntry();
    void CloseNameEntry();
    void SaveImageName();

    int number = -1;
    PaintGround* ground = nullptr;
    Paint_ImageColour* picture = nullptr;
    Label* name = nullptr;
    Button* previous = nullptr;
    Button* next = nullptr;
    Image* entry = nullptr;
    InputField* typed = nullptr;
};

}  // namespace App
