#pragma once

#include <functional>
#include <string>

#include "engine/ui/Look.h"
#include "games/frame/GameChild.h"

namespace App {

using Engine::Ground;

// What a game's children look like, on all pages that the games share. What is left out has the
// look of the app's own children.
//
//     const GameLook SkyLook{
//         .Ground = "sky/login",
//         .PutFace = [](Ground box, const GameChild& child) {
//             const auto& pilot = static_cast<const Sky_BrusherProfile&>(child);
//             box.Put<Image>(Fill(), GetPicture(fmt::format("sky/face-{}", pilot.CharacterNum)));
//         },
//         .Score = [](const GameChild& child) { … return "320 m"; },
//     };
struct GameLook {
    // The picture behind the list of children; the game's own splash picture without it.
    std::string Ground = {};
    // Fills a square with the child's picture.
    std::function<void(Engine::Ground box, const GameChild& child)> PutFace = {};
    // What the child has reached, below its name.
    std::function<std::string(const GameChild& child)> Score = {};
    // What a new child can choose besides its name and age. Call changed after each choice: the
    // face is drawn anew.
    std::function<void(Engine::Ground box, GameChild& child, std::function<void()> changed)> PutChoices = {};
    // Points at a child that somebody has just made, before anybody plays.
    std::function<void(Engine::Box& tile)> ShowNewChild = {};
    // Whether one or two play is asked first.
    bool IsForTwo = false;
    // Whether "MIA" here is "Mia" in the app.
    bool IgnoresCase = false;
};

}  // namespace App
