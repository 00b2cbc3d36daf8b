#pragma once

#include <array>

#include "app/shell/Namespace.h"
#include "engine/ui/Widget.h"

namespace Engine {
class Image;
}

namespace App {

// A jaw, seen from the mouth. The more of a side was brushed, the greener it shines.
class ToothJawUITemplate final : public Widget {
public:
    enum class JawSide { LEFTOUTER, LEFTSURFACE, LEFTINNER, RIGHTOUTER, RIGHTSURFACE, RIGHTINNER };

    // The lower jaw is the upper one upside down.
    explicit ToothJawUITemplate(bool isLower) : isLower(isLower) {}

    void SetSideValue(JawSide side, float share);

    void OnCreated() override;

private:
    const bool isLower;
    std::array<Image*, 6> toothImages{};
};

}  // namespace App
