#pragma once

#include <functional>

#include "app/shell/Namespace.h"
#include "engine/scene/SingleInstance.h"
#include "engine/ui/Look.h"

namespace App {

// How a game that is an edition of its own comes to the pages for parents, which lie above all
// games:
//
//     ParentsEntry::Instance()->PutParentMenu(canvas);
class ParentsEntry final : public SingleInstance<ParentsEntry> {
public:
    std::function<void(Ground page)> PutParentMenu;
};

}  // namespace App
