#pragma once

#include "engine/core/Event.h"
#include "engine/scene/Component.h"

namespace Engine {

// Hears the phone's back key while nothing that hears it lies above its object, on the same canvas
// or on another.
//
//     popup.Object().Add<BackKey>().Pressed.Add(this, &Popup::Close);
class BackKey final : public Component {
public:
    Event<> Pressed;
};

}  // namespace Engine
