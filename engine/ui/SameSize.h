#pragma once

#include "engine/ui/Label.h"

namespace Engine {

// Texts side by side, such as the names of tabs: all are shown in the size that the tightest of them needs.
//
//     SameSize names;
//     for (const Tab& tab : tabs) names.Fit(bar.Put<Label>(tab.Where, tab.Name), 28, 36);
class SameSize {
public:
    // As Label::FitBetween.
    void Fit(Label& label, float smallest, float largest) {
        label.FitBetween(smallest, largest);
        if (first) {
            label.ShareSize(*first);
        } else {
            first = label;
        }
    }

private:
    Ref<Label> first;
};

}  // namespace Engine
