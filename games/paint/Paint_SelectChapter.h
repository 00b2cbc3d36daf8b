#pragma once

#include "engine/ui/Look.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace Engine {
class PageStrip;
}

namespace App {

class PaintGround;

// All pictures, four to a chapter: white until they are kept, and behind a lock until the one before is
// painted.
class Paint_SelectChapter final : public Widget {
public:
    Event<int> Chosen;  // the picture's number

    void OnCreated() override;

private:
    void PutArrow(Vector2 edge, const char* name, int direction);
    void FillPage(int chapter);
    void UnlockAllCharacter(int chapter);
    void PutPicture(Ground page, int number);
    void ShowChapter(int chapter);

    PaintGround* ground = nullptr;
    PageStrip* strip = nullptr;
    std::vector<Box*> chapters;
    Button* previous = nullptr;
    Button* next = nullptr;
};

}  // namespace App
