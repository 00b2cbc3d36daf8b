#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Loop.h"
#include "engine/scene/GameObject.h"

namespace Engine {

// Everything that lives on the screen and behind it, stepped by the main loop.
//
// Scenes and templates are functions that build objects:
//
//     void BuildPopup(GameObject& root, std::string_view title) { … }
//
//     scene.Build(&page, BuildPopup, "Well done!");
//     scene.Load("Menu", BuildMenu);
//
// Hooks begin when the outermost build is done, so that every field is set and every sibling
// exists.
class Scene final : public Tracked {
public:
    using Builder = std::function<void(GameObject& root)>;

    Scene();
    ~Scene();

    // Makes an object under the parent (nullptr: a root) and lets the function furnish it.
    // Gives back what the function returns, or the object if that is nothing.
    template <typename Function, typename... Args>
    decltype(auto) Build(GameObject* parent, Function&& function, Args&&... args) {
        const Building building(*this);
        GameObject& root = NewObject(parent, {});
        if constexpr (std::is_void_v<std::invoke_result_t<Function, GameObject&, Args...>>) {
            std::invoke(std::forward<Function>(function), root, std::forward<Args>(args)...);
            return root;
        } else {
            return std::invoke(std::forward<Function>(function), root, std::forward<Args>(args)...);
        }
    }

    // Replaces everything that is not kept, at the end of this frame. Of several requests in
    // one frame the last one counts.
    void Load(std::string name, Builder builder);
    const std::string& LoadedName() const { return loadedName; }
    Event<std::string> SceneLoaded;  // after OnEnabled and before OnStart of everything in it

    // Destroys everything in it, also what is kept.
    void Clear();

    template <typename Visit>
    void ForEachRoot(Visit visit) const {
        for (std::size_t i = 0; i < roots.size(); ++i) visit(*roots[i]);
    }
    GameObject* Find(std::string_view name) const;

    // Changes of the whole app, passed on to every active component.
    void Focus(bool hasFocus);
    void Pause(bool isPaused);
    void Quit();

private:
    friend class Component;
    friend class GameObject;

    // While one exists, new components wait with their hooks for the outermost one to end.
    class Building {
    public:
        explicit Building(Scene& scene);
        ~Building();

    private:
        Scene& scene;
        const bool isOutermost;
    };

    GameObject& NewObject(GameObject* parent, std::string name);
    void FinishBuild();

    void AddSteps(Component& component);
    void RemoveSteps(Component& component);
    void RunStarts();
    void RunSteps(StepHook hook, void (Component::*method)());
    void RunFixedSteps() { RunSteps(StepHook::Fixed, &Component::OnFixedStep); }
    void RunFrames() { RunSteps(StepHook::Frame, &Component::OnFrame); }
    void RunLateFrames() { RunSteps(StepHook::Late, &Component::OnLateFrame); }
    void EndFrame();
    void LoadRequested();
    void ForEachActive(const std::function<void(Component&)>& visit) const;

    std::vector<std::unique_ptr<GameObject>> roots;
    std::array<std::vector<Component*>, static_cast<std::size_t>(StepHook::Count)> steps;
    std::vector<Ref<Component>> toStart;
    bool isBuilding = false;
    std::vector<Ref<GameObject>> built;  // new objects, and old ones with new components
    std::string loadedName;
    std::string requestedName;
    Builder requested;
    // Destroyed in this frame, freed at its end; and objects that have lost a component.
    std::vector<std::unique_ptr<GameObject>> ended;
    std::vector<Ref<GameObject>> toTidy;
};

}  // namespace Engine
