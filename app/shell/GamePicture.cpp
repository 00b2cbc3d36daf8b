#include "app/shell/GamePicture.h"

#include <array>
#include <string>
#include <string_view>

#include "engine/graphics/Pictures.h"

namespace App {

namespace {

struct Look {
    std::string_view Tile;
    Color Ground;
};

constexpr std::array<Look, static_cast<std::size_t>(AppState::Count)> Looks{{
    {"", Color::Rgb(0xc7f2f6)},
    {"", Color::Rgb(0xc7f2f6)},
    {"block", Color::Rgb(0xdccff7)},
    {"mix", Color::Rgb(0xffd5dc)},
    {"runner", Color::Rgb(0xd3f3c9)},
    {"map", Color::Rgb(0xc4ede8)},
    {"music", Color::Rgb(0xd8cdf6)},
    {"coach", Color::Rgb(0xffd5dc)},
    {"football", Color::Rgb(0xd3f3c9)},
    {"frog", Color::Rgb(0xc4ede8)},
    {"race", Color::Rgb(0xffedbf)},
    {"pet", Color::Rgb(0xffe3c9)},
    {"glimmora", Color::Rgb(0xc9d0f2)},
    {"magic", Color::Rgb(0xd8cdf6)},
    {"sky", Color::Rgb(0xcbeafa)},
    {"paint", Color::Rgb(0xffe9d2)},
    {"dance", Color::Rgb(0xd8cdf6)},
}};

const Look& LookOf(AppState game) {
    return Looks[static_cast<std::size_t>(game)];
}

}  // namespace

Sprite GetGamePicture(AppState game) {
    return GetPicture("tiles/" + std::string(LookOf(game).Tile));
}

Color GetGameColor(AppState game) {
    return LookOf(game).Ground;
}

}  // namespace App
