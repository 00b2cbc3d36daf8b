#pragma once

#include <vector>

#include "engine/ui/Box.h"

// What the first player is told once about a page: each step by its number, and the part of the page
// that it is about.
namespace App::Dance_ToolTips {

struct Step {
    int Id;
    Engine::Box& Target;
};

void Trigger(const std::vector<Step>& steps);
// Tells a family once where to find a child that it has made.
void ShowNewChild(Engine::Box& tile);

}  // namespace App::Dance_ToolTips
