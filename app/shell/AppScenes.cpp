#include "app/shell/AppScenes.h"

#include "app/shell/RegionLoader.h"

namespace App {

namespace {

AppScenes* current = nullptr;

}  // namespace

AppScenes::AppScenes(Scene& scene) : scene(scene) {
    current = this;
}

AppScenes::~AppScenes() {
    current = nullptr;
}

AppScenes& AppScenes::Current() {
    return *current;
}

void AppScenes::Start(std::function<void()> onceCleared) {
    Loop::Current().Post([self = Ref(this), onceCleared = std::move(onceCleared)] {
        if (self) self->Build(onceCleared);
    });
}

void AppScenes::Build(const std::function<void()>& onceCleared) {
    ++starts;
    scene.Clear();
    if (onceCleared) onceCleared();
    for (const Scene::Builder& build : lasting) scene.Build(nullptr, build);
    scene.Load(std::string(StartName), [](GameObject& root) { root.Add<RegionLoader>(); });
}

}  // namespace App
