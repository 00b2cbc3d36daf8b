#pragma once

#include "app/shell/Namespace.h"
#include "engine/ui/Look.h"

namespace App {

struct ValuePill {
    Image& Ground;
    Label& Value;
};

// A value beside the sign of what it counts, on a plate with round ends.
ValuePill PutValuePill(Ground ground, const Place& at, Sprite sign, Color color = Palette::Paper.WithAlpha(0.85f));
// One that has grown wants to be seen.
void LetJump(const Label& value, float strength = 0.3f);

}  // namespace App
