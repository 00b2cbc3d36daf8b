#pragma once

namespace App {

class AppScenes;

// Dancing with the brush: the sides that are brushed are steps.
void AddDance(AppScenes& app);

}  // namespace App
