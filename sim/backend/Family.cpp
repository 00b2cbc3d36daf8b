/*
 * Looks up children by their exact name and turns names from the app into the owners that
 * brushings are filed under: a child's id, or the lower-cased name.
 */
#include "sim/backend/Family.h"

#include <algorithm>

#include "engine/core/Text.h"

namespace Sim {

Child* Family::Find(std::string_view name) {
    const auto found = std::ranges::find(children, name, &Child::name);
    return found != children.end() ? &*found : nullptr;
}

std::string Family::OwnerNamed(const std::string& name) {
    const Child* child = Find(name);
    return child != nullptr ? child->id : Engine::ToLower(name);
}

bool IsOfflineName(std::string_view name) {
    return Engine::ToLower(name).starts_with(OfflinePrefix);
}

}  // namespace Sim
