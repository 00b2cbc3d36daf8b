/*
 * Collect walks each canvas from parent to child and lists the boxes that are shown, so a place in
 * the list is a place in the drawing order. LookAt then asks Input what a finger would touch in
 * the middle of each, and drops those where something later and foreign answers.
 */
#include "engine/ui/Sight.h"

#include <algorithm>
#include <map>

#include "engine/scene/IsBelow.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Group.h"
#include "engine/ui/Input.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"

namespace Engine {

namespace {

// The window is what masks leave free of the screen.
void Collect(GameObject& object, const Canvas& canvas, const Rect* window, std::vector<SeenObject>& seen) {
    // Leaving here skips the children too, as they are hidden along with the object.
    if (!object.IsActiveItself()) return;
    const Canvas* other = object.Get<Canvas>();
    if (other != nullptr && other != &canvas) return;
    const Group* group = object.Get<Group>();
    if (group != nullptr && group->Alpha <= 0) return;
    Rect inner;
    if (const Box* box = object.Get<Box>()) {
        const Label* label = object.Get<Label>();
        const bool hasText = label != nullptr && !label->GetText().empty() && label->Tint.A > 0 && label->IsEnabled();
        const Rect area = box->ToScreen(hasText ? label->TextArea() : box->Area());
        // A box whose middle is masked away is left out, but its children are still visited, since
        // they may lie elsewhere.
        if (window == nullptr || window->Contains(area.Center())) {
            const Rect shown = window == nullptr ? area : Common(area, *window);
            seen.push_back({&object, &canvas, shown, window != nullptr, hasText ? label->GetText() : ""});
        }
        // Set after the object itself was judged: a mask cuts its children, within the window it
        // lies in.
        if (object.Get<Mask>() != nullptr) {
            inner = box->AreaOnScreen();
            if (window != nullptr) inner = Common(inner, *window);
            window = &inner;
        }
    }
    for (std::size_t i = 0; i < object.ChildCount(); ++i) Collect(object.Child(i), canvas, window, seen);
}

}  // namespace

std::vector<SeenObject> LookAt(const std::function<bool(const SeenObject&)>& isSought) {
    std::vector<Canvas*> canvases = Input::Current().Canvases();
    std::ranges::reverse(canvases);
    std::vector<SeenObject> seen;
    for (const Canvas* canvas : canvases) Collect(canvas->Object(), *canvas, nullptr, seen);
    // Spares the finger tests when nothing fits.
    if (isSought && std::ranges::none_of(seen, isSought)) return {};

    std::map<const GameObject*, std::size_t> order;
    for (std::size_t i = 0; i < seen.size(); ++i) order[seen[i].Object] = i;
    // Covered is what a finger in its middle would not reach, but something that is drawn later.
    std::erase_if(seen, [&](const SeenObject& thing) {
        // Sorted out only now, because things that nobody seeks can still cover others and need
        // their place in order.
        if (isSought && !isSought(thing)) return true;
        const GameObject* touched = Input::Current().ObjectAt(thing.Area.Center());
        // Of a panel that is scrolled half away, the list it belongs to is known.
        while (touched != nullptr && !order.contains(touched)) touched = touched->Parent();
        // If a button is 4 and its label 5, touching the label leaves the button seen, as the
        // label is below it; a foreign sheet at 9 covers it.
        if (touched == nullptr || order[touched] <= order[thing.Object]) return false;
        return !IsBelow(touched, *thing.Object);
    });
    return seen;
}

}  // namespace Engine
