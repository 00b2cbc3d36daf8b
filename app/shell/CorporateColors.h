/*
 * Names fixed colours as compile-time constants, a general set and three palettes in namespaces of
 * their own. The palettes share names but not always values, so a colour should be used with its
 * namespace: lightGreen exists in all three and differs in each.
 */
#pragma once

#include "app/shell/Namespace.h"
#include "engine/graphics/Color.h"

// The makers' own colours, where a thing has one of its own: brushes, charts, the states of a day.
// The interface itself takes its colours from Engine::Palette.
namespace App::CorporateColors {

// Six hex digits, two each for red, green and blue: 0xef3e42 below is 239, 62 and 66. Being
// inline, each constant is one object however many sources include it.
inline constexpr Color brivonBlue = Color::Rgb(0x003e7e);
inline constexpr Color brivonRed = Color::Rgb(0xef3e42);
inline constexpr Color vantrelGreen = Color::Rgb(0x00853f);
inline constexpr Color mainBlue = Color::Rgb(0x061f5c);
inline constexpr Color molarixGreen = Color::Rgb(0x00b259);
inline constexpr Color molarixLightBlue = Color::Rgb(0x00bce4);
inline constexpr Color molarixPink = Color::Rgb(0xee2b74);
inline constexpr Color molarixLightGrey = Color::Rgb(0xadafb2);
inline constexpr Color molarixOrange = Color::Rgb(0xf08b1d);
// The same value as vantrelGreen, but not tied to it: changing one leaves the other as it is.
inline constexpr Color molarixDarkGreen = Color::Rgb(0x00853f);
inline constexpr Color molarixPurple = Color::Rgb(0x9370b1);
inline constexpr Color loadingRing = Color::Rgb(0xfcb61c);

namespace ZendaRebrandColours {
inline constexpr Color blue = Color::Rgb(0x005dab);
inline constexpr Color lightBlue = Color::Rgb(0x00a5de);
inline constexpr Color lightGreen = Color::Rgb(0x5ac0a4);
inline constexpr Color paleGreen = Color::Rgb(0xe2fff1);
inline constexpr Color green = Color::Rgb(0x2bb573);
inline constexpr Color orange = Color::Rgb(0xffb81c);
inline constexpr Color darkGreen = Color::Rgb(0x06754a);
// Lighter than the lightGrey of OrtivoColours, 0x7f7f7f, and much darker than that of
// RebrandColours, 0xf6f6f6.
inline constexpr Color lightGrey = Color::Rgb(0xa2a3a6);
inline constexpr Color pink = Color::Rgb(0xf8758a);
inline constexpr Color lightPink = Color::Rgb(0xffeaed);
inline constexpr Color grey = Color::Rgb(0x64656a);
inline constexpr Color darkGrey = Color::Rgb(0x231f20);
inline constexpr Color violet = Color::Rgb(0xcabedc);
inline constexpr Color zenda10 = Color::Rgb(0xf2eef6);
inline constexpr Color fuchsia = Color::Rgb(0xa50050);
}  // namespace ZendaRebrandColours

namespace OrtivoColours {
inline constexpr Color lightGreen = Color::Rgb(0xf0f4ec);
inline constexpr Color mildGreen = Color::Rgb(0xcbdfb9);
inline constexpr Color darkGreen = Color::Rgb(0x08744c);
inline constexpr Color orange = Color::Rgb(0xf6c143);
inline constexpr Color lightGrey = Color::Rgb(0x7f7f7f);
}  // namespace OrtivoColours

namespace RebrandColours {
inline constexpr Color darkBlue = Color::Rgb(0x042751);
inline constexpr Color lightGreen = Color::Rgb(0xaaf6cd);
inline constexpr Color lightBlue = Color::Rgb(0xc7f2f6);
// Equal to the pink of ZendaRebrandColours, while lightPink differs between the two.
inline constexpr Color pink = Color::Rgb(0xf8758a);
inline constexpr Color purple = Color::Rgb(0xd5bdd8);
inline constexpr Color lightPink = Color::Rgb(0xfda4b1);
inline constexpr Color lightGrey = Color::Rgb(0xf6f6f6);
// Close to paleGreen, 0xe2fff1, but not the same.
inline constexpr Color pastelGreen = Color::Rgb(0xe5fcf0);
inline constexpr Color pastelBlue = Color::Rgb(0xeefbfc);
inline constexpr Color pastelPink = Color::Rgb(0xfee3e7);
}  // namespace RebrandColours

}  // namespace App::CorporateColors
