/*
 * Builds a jaw from six stacked pictures and tints each by its share.
 */
#include "app/menu/ToothJawUITemplate.h"

#include <algorithm>

#include "engine/graphics/Pictures.h"
#include "engine/ui/Image.h"
#include "engine/ui/Palette.h"

namespace App {

void ToothJawUITemplate::OnCreated() {
    // In the order of JawSide, whose values SetSideValue uses as indices into toothImages.
    constexpr std::array parts = {"left-outer",  "left-surface",  "left-inner",
                                  "right-outer", "right-surface", "right-inner"};
    if (isLower) Object().Transform.Scale = {1, -1, 1};
    for (std::size_t i = 0; i < parts.size(); ++i) {
        toothImages[i] = &Put<Image>(Fill(), GetPicture(std::string("statistics/jaw-") + parts[i]));
        toothImages[i]->KeepsAspect = true;
    }
}

// Call it after OnCreated, since the pictures are null until then. Shares outside 0 to 1 count as
// the nearer end.
void ToothJawUITemplate::SetSideValue(JawSide side, float share) {
    toothImages[static_cast<std::size_t>(side)]->Tint =
        Mix(Palette::Mist, Palette::Leaf, std::clamp(share, 0.0f, 1.0f));
}

}  // namespace App
