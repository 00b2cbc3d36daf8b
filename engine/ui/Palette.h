#pragma once

#include "engine/graphics/Color.h"

namespace Engine::Palette {

// The colours of the interface. Text is Ink on everything but Ink itself, where it is Paper.
inline constexpr Color Ink = Color::Rgb(0x042751);
inline constexpr Color Paper = Color::Rgb(0xffffff);
inline constexpr Color Mist = Color::Rgb(0xeef4f7);   // quiet areas
inline constexpr Color Stone = Color::Rgb(0xa8b6c4);  // what is off or cannot be used
inline constexpr Color Sky = Color::Rgb(0xc7f2f6);    // the ground of a page
inline constexpr Color Leaf = Color::Rgb(0x4fd08f);   // go on, yes, on
inline constexpr Color Sun = Color::Rgb(0xffc845);    // rewards
inline constexpr Color Berry = Color::Rgb(0xff8fa0);  // stop, delete, too much
inline constexpr Color Plum = Color::Rgb(0xd5bdf0);   // everything else that can be touched

// The same colour in the shade: lower edges, pressed keys.
constexpr Color Shaded(Color color) {
    return Mix(color, Ink.WithAlpha(color.A), 0.3f);
}

}  // namespace Engine::Palette
