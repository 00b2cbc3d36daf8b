#pragma once

namespace App {

class AppScenes;

// The race: the first game that has to be downloaded.
void AddRacing(AppScenes& app);

}  // namespace App
