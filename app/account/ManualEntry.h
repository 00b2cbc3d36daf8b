#pragma once

#include <functional>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"

namespace App {

// How who has just signed up comes to the manual of the brush, which belongs to the menu.
class ManualEntry final : public SingleInstance<ManualEntry> {
public:
    // The function is called once somebody has read it, or at once if that was before.
    std::function<void(Ground page, std::function<void()> read)> PutManual;
};

}  // namespace App
