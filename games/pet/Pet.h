#pragma once

namespace App {

class AppScenes;

// A pet that lives on what the children of the app brush.
void AddPet(AppScenes& app);

}  // namespace App
