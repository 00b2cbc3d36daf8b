#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// The offer for parents on the main menu: it hangs from the upper edge, and comes down when it is
// pulled or tapped.
//
//     page.Put<ReferralMenuSlider>(Along(Anchor::Top, ReferralMenuSlider::Height)).LearnMore.Add(…);
class ReferralMenuSlider final : public Widget {
public:
    static constexpr float Height = 500;
    static constexpr float ClosedHeight = 100;  // what is seen of it then

    Event<> LearnMore;

    bool IsOpen() const { return isOpen; }
    void OnCreated() override;

private:
    float HeightOf(const Finger& finger) const;
    void DragHandler(const Finger& finger);
    void OnEndDrag();
    void SliderActionButton(bool open);

    bool isOpen = false;
    Image* sheet = nullptr;
    float heldAt = 0;  // how far from the finger the sheet hangs
};

}  // namespace App
