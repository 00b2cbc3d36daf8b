#pragma once

#include "engine/scene/Component.h"

namespace Engine {

// For what may reach beyond the screen, with all below it: a beam, or enemies that come from there. Any other sprite
// that the screen cuts off counts as a fault.
class MayLeaveScreen final : public Component {};

}  // namespace Engine
