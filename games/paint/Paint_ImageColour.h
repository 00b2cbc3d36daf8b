#pragma once

#include <vector>

#include "engine/core/Task.h"
#include "engine/ui/Widget.h"
#include "games/paint/Paint_PlayerInfo.h"

namespace Engine {
class Image;
}

namespace App {

// A picture on a page, painted in four colours, or white. It is read as soon as it is shown, and
// fills as much of its box as its shape allows.
class Paint_ImageColour final : public Widget {
public:
    static constexpr PaintColours White{};

    explicit Paint_ImageColour(int number = 0, const PaintColours& colours = White)
        : number(number), colours(colours) {}

    void ShowImage(int replacement, const PaintColours& painted);
    void SetColour(const PaintColours& painted);

    void OnEnabled() override { Begin(); }
    void OnLateFrame() override;

private:
    void Begin();
    Task<> Load();

    int number;
    PaintColours colours;
    Ref<GameObject> sheet;
    std::vector<std::pair<Image*, Direction>> shapes;
};

// The ground of a chapter, behind everything else on a page.
class PaintGround final : public Widget {
public:
    explicit PaintGround(int chapter) : chapter(chapter) {}

    void ShowChapter(int replacement);

    void OnEnabled() override { ShowChapter(chapter); }

private:
    Task<> Load();

    int chapter;
    int shown = -1;
    Image* picture = nullptr;
};

}  // namespace App
