#pragma once

namespace App {

class AppScenes;

// Painting a picture by brushing.
void AddPaint(AppScenes& app);

}  // namespace App
