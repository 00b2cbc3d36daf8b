#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Time.h"
#include "engine/graphics/Screen.h"

namespace Engine {

class GameObject;

// Does what a person does, by what is to be seen on the screen: for tests and demonstrations.
//
//     visitor.Tap("E-mail");
//     visitor.Type("anna@example.com");
//     visitor.Tap("Log in");
//     visitor.WaitFor("Hello, Anna!");
//
// Things go by their text, or by the name of their object. What cannot be done throws, and says
// what is to be seen instead.
class Visitor {
public:
    bool Sees(std::string_view what) const { return Find(what) != nullptr; }
    // All texts on the screen that nothing covers, in drawing order.
    std::vector<std::string> Texts() const;

    void Wait(Duration time) const;
    void WaitFor(std::string_view what, Duration limit = 10s) const;

    void Tap(std::string_view what) const { Hold(what, {}); }
    void Hold(std::string_view what, Duration time) const;
    void Drag(std::string_view what, Vector2 wayInPixels, Duration time = 300ms) const;

    void TapAt(Vector2 pixel) const { HoldAt(pixel, {}); }
    void HoldAt(Vector2 pixel, Duration time) const;
    void DragFrom(Vector2 pixel, Vector2 wayInPixels, Duration time = 300ms) const;

    void Type(const std::string& text) const;
    void Press(KeyCode key, bool hasShift = false) const;

private:
    GameObject* Find(std::string_view what) const;
    // The middle of it, after making sure that a finger can reach it.
    Vector2 PointOf(std::string_view what) const;
};

// What is wrong with the look of the present page, whatever it shows: tiny texts, texts that leave their box
// or the screen, or run into each other, and buttons that overlap. Empty when all is well.
std::vector<std::string> FindFaults();
// Texts that can't be read as a picture lies over them, or as they look like their ground. It draws the page twice.
std::vector<std::string> FindHiddenTexts();

}  // namespace Engine
