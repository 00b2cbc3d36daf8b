#pragma once

namespace App {

class AppScenes;

// The paint game: pictures that are painted by brushing.
void AddPaint(AppScenes& app);

}  // namespace App
