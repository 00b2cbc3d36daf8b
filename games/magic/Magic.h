#pragma once

namespace App {

class AppScenes;

// A wizard defends the teeth. On each side one enemy follows the other, until it is clean.
void AddMagic(AppScenes& app);

}  // namespace App
