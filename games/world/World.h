#pragma once

namespace App {

class AppScenes;

void AddWorld(AppScenes& app);

}  // namespace App
