#pragma once

#include <string>
#include <vector>

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Shows one of several names between two arrows, and slides to the next; after the last one the
// first comes again.
class Dance_InfiniteScroll final : public Widget {
public:
    explicit Dance_InfiniteScroll(std::vector<Wording> names, int first = 0)
        : names(std::move(names)), currentIndex(first) {}

    // As soon as the slide is over.
    Event<int> Chosen;
    void ScrollUp(bool positive);

    void OnCreated() override;
    void OnFrame() override;

private:
    void PutArrow(Vector2 side, const char* picture, bool positive);

    const std::vector<Wording> names;
    int currentIndex;
    float way = 0;  // that is left to go, in widths of the window
    Box* window = nullptr;
    Label* shown = nullptr;
    Label* coming = nullptr;
};

}  // namespace App
