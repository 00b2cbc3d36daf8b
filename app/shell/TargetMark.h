#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

// Shows on a progress bar how far it should come: a pale part of the same colour, up to that share.
// At present only the gallery has one.
//
//     Slider& bar = PutProgressBar(page, at, Palette::Leaf);
//     PutTargetMark(bar, 0.75f, Palette::Leaf);
inline Image& PutTargetMark(const Slider& bar, float share, Color color) {
    const float radius = bar.GetBox().GetSize().Y / 2;
    Image& mark = bar.Put<Image>(Part({{0, 0}, {share, 1}}), Shapes::Rounded(radius), color.WithAlpha(0.5f));
    mark.CatchesTouches = false;
    return mark;
}

}  // namespace App
