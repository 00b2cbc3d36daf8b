#pragma once

namespace App {

class AppScenes;

void AddMagic(AppScenes& app);

}  // namespace App
