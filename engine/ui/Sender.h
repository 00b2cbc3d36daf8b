#pragma once

#include <utility>

#include "engine/ui/Look.h"

namespace Engine {

// Marks the button that sends off a form: Enter in the last field of its page presses it.
class Sender final : public Component {};

inline Button& PutSender(Ground ground, const Place& at, Wording text) {
    Button& button = PutButton(ground, at, std::move(text));
    button.Object().Add<Sender>();
    return button;
}

}  // namespace Engine
