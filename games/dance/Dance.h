#pragma once

namespace App {

class AppScenes;

// One child or two dance with their toothbrushes on seventeen stages.
void AddDance(AppScenes& app);

}  // namespace App
