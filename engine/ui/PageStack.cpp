/*
 * Keeps pages on top of each other and slides between full ones, those not opened over another.
 * Opening and closing first end a running slide, then change the list, and BeginSlide compares the
 * topmost full page before and after. OnFrame moves the two until the time is up; EndSlide puts
 * them in place and destroys the old one if it has left the list.
 */
#include "engine/ui/PageStack.h"

#include <algorithm>

#include "engine/motion/Curve.h"
#include "engine/scene/Scene.h"
#include "engine/ui/BackKey.h"
#include "engine/ui/Group.h"

namespace Engine {

Box& PageStack::Open(const Builder& build) {
    return Add(build, false);
}

Box& PageStack::OpenOver(const Builder& build) {
    return Add(build, true);
}

Box& PageStack::Add(const Builder& build, bool isOver) {
    EndSlide();
    Box* const before = Ground();
    GetScene().Build(&Object(), [&](GameObject& root) {
        Box& page = root.Add<Box>(Fill());
        root.Add<BackKey>().Pressed.Add(this, &PageStack::GoBack);
        pages.push_back({&page, isOver});
        build(page);
        // Needs the new page in the list, and must precede ShowVisible, which would otherwise hide
        // the page that slides away.
        BeginSlide(before, true);
        ShowVisible();
    });
    return Top();
}

void PageStack::Close() {
    if (!pages.empty()) Close(Top());
}

void PageStack::Close(const Box& page) {
    EndSlide();
    const auto first = std::ranges::find(pages, &page, &Page::Box);
    if (first == pages.end()) return;
    Box* const before = Ground();
    const std::vector<Page> closed(first, pages.end());
    pages.erase(first, pages.end());
    BeginSlide(before, false);
    for (const Page& old : closed) {
        // The page that slides away is spared until EndSlide; those above it go at once.
        if (leaving != old.Box) old.Box->Object().Destroy();
    }
    ShowVisible();
}

void PageStack::CloseAll() {
    // Takes all pages above the lowest along; with none left to arrive, nothing slides.
    if (!pages.empty()) Close(*pages.front().Box);
}

void PageStack::GoBack() {
    if (IsSliding()) return;
    if (pages.size() > 1) {
        Close();
    } else {
        Left.Raise();
    }
}

void PageStack::ShowVisible() {
    bool isCovered = false;
    // From the top down to the first full page: of full, full and over, the last two are shown.
    for (std::size_t i = pages.size(); i-- > 0;) {
        pages[i].Box->Object().SetActive(!isCovered || leaving == pages[i].Box);
        isCovered = isCovered || !pages[i].IsOver;
    }
}

Box* PageStack::Ground() const {
    for (std::size_t i = pages.size(); i-- > 0;) {
        if (!pages[i].IsOver) return pages[i].Box;
    }
    return nullptr;
}

void PageStack::BeginSlide(Box* before, bool goesForward) {
    Box* const next = Ground();
    if (SlideSeconds <= 0 || before == nullptr || next == nullptr || before == next) return;
    arriving = next;
    leaving = before;
    isForward = goesForward;
    slideTime = 0;
    touches = &Object().Add<Group>();
    touches->IsInteractable = false;
    Slide();
}

void PageStack::OnFrame() {
    if (!IsSliding()) return;
    slideTime += FrameSeconds();
    if (slideTime < SlideSeconds && arriving) {
        Slide();
    } else {
        EndSlide();
    }
}

void PageStack::Slide() {
    // Halfway in time the share is 0.75: going forward at width 1000, the pages stand at 250 and
    // -750, edge to edge.
    const float share = Apply(Curve::OutQuadratic, slideTime / SlideSeconds);
    const float width = isForward ? GetBox().GetSize().X : -GetBox().GetSize().X;
    arriving->SetPosition({width * (1 - share), 0});
    leaving->SetPosition({-width * share, 0});
}

void PageStack::EndSlide() {
    if (touches) touches->Destroy();
    if (arriving) arriving->SetPosition({});
    // Cleared before ShowVisible, so that a page still in the list can be hidden.
    const Ref<Box> left = std::exchange(leaving, nullptr);
    if (!left) return;
    left->SetPosition({});
    if (std::ranges::find(pages, left.Get(), &Page::Box) == pages.end()) left->Object().Destroy();
    ShowVisible();
}

}  // namespace Engine
