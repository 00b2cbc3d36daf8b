#include "engine/ui/PageStack.h"

#include <algorithm>

#include "engine/scene/Scene.h"
#include "engine/ui/BackKey.h"

namespace Engine {

Box& PageStack::Open(const Builder& build) {
    return Add(build, false);
}

Box& PageStack::OpenOver(const Builder& build) {
    return Add(build, true);
}

Box& PageStack::Add(const Builder& build, bool isOver) {
    GetScene().Build(&Object(), [&](GameObject& root) {
        Box& page = root.Add<Box>(Fill());
        root.Add<BackKey>().Pressed.Add(this, &PageStack::GoBack);
        pages.push_back({&page, isOver});
        build(page);
        ShowVisible();
    });
    return Top();
}

void PageStack::Close() {
    if (!pages.empty()) Close(Top());
}

void PageStack::Close(const Box& page) {
    const auto first = std::ranges::find(pages, &page, &Page::Box);
    const std::vector<Page> closed(first, pages.end());
    pages.erase(first, pages.end());
    for (const Page& old : closed) old.Box->Object().Destroy();
    ShowVisible();
}

void PageStack::CloseAll() {
    if (!pages.empty()) Close(*pages.front().Box);
}

void PageStack::GoBack() {
    if (pages.size() > 1) {
        Close();
    } else {
        Left.Raise();
    }
}

void PageStack::ShowVisible() {
    bool isCovered = false;
    for (std::size_t i = pages.size(); i-- > 0;) {
        pages[i].Box->Object().SetActive(!isCovered);
        isCovered = isCovered || !pages[i].IsOver;
    }
}

}  // namespace Engine
