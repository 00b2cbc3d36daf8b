#pragma once

#include <functional>
#include <vector>

#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

namespace Engine {

class Group;

// Pages that lie on each other. The phone's back key closes the topmost, and reaches no other.
//
//     PageStack& pages = canvas.Put<PageStack>(Fill());
//     pages.Open(BuildProfiles);
//     pages.OpenOver([&](Box& sheet) { BuildQuestion(sheet, "Delete it?"); });
class PageStack final : public Widget {
public:
    using Builder = std::function<void(Box& page)>;

    // A page in place of the present one, which rests meanwhile: it is inactive, and hears
    // OnEnabled when it is seen again.
    Box& Open(const Builder& build);
    // A popup: what lies below stays visible and goes on.
    Box& OpenOver(const Builder& build);

    // The topmost page, or one with all that lies on it.
    void Close();
    void Close(const Box& page);
    void CloseAll();

    // How long a page takes to push the last one out, and to be pushed out again; popups don't slide.
    float SlideSeconds = 0;
    bool IsSliding() const { return bool(leaving); }

    void OnFrame() override;

    std::size_t Count() const { return pages.size(); }
    Box& Top() const { return *pages.back().Box; }

    // What the back key does on the first page.
    Event<> Left;

private:
    struct Page {
        Engine::Box* Box;
        bool IsOver;
    };

    Box& Add(const Builder& build, bool isOver);
    void GoBack();
    // Down to the first that hides the rest.
    void ShowVisible();
    // Lets the page that is the ground now push out the one before.
    void BeginSlide(Box* before, bool goesForward);
    void Slide();
    void EndSlide();
    // The first one from the top that hides the rest.
    Box* Ground() const;

    std::vector<Page> pages;
    Ref<Box> arriving;
    Ref<Box> leaving;
    Ref<Group> touches;  // which rest meanwhile
    bool isForward = true;
    float slideTime = 0;
};

}  // namespace Engine
