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

void AppScenes::Start() {
    Loop::Current().Post([self = Ref(this)] {
        if (self) self->Build();
    });
}

void AppScenes::Build() {
    ++starts;
    scene.Clear();
    for (const Scene::Builder& build : lasting) scene.Build(nullptr, build);
    scene.Load(std::string(StartName), [](GameObject& root) { root.Add<RegionLoader>(); });
}

}  // namespace App
