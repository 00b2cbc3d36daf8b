#pragma once

namespace App {

class AppScenes;

// A magician whom brushing defends.
void AddMagic(AppScenes& app);

}  // namespace App
