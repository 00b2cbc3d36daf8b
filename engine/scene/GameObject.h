#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/scene/Component.h"
#include "engine/scene/Transform.h"

namespace Engine {

class Scene;

// Something in the scene: a name, a place, components that make it do things, and children.
//
// Objects belong to their parent, or to the scene. Destroying takes effect at once for every
// Ref and hook; the memory lives to the end of the frame.
class GameObject final : public Tracked {
public:
    ~GameObject();
    GameObject(const GameObject&) = delete;
    GameObject& operator=(const GameObject&) = delete;

    std::string Name;
    std::string Tag;
    int Layer = 0;
    Engine::Transform Transform;

    template <std::derived_from<Component> T, typename... Args>
    T& Add(Args&&... args) {
        auto component = std::make_unique<T>(std::forward<Args>(args)...);
        T& added = *component;
        added.template NoteHooks<T>();
        Adopt(std::move(component));
        return added;
    }

    // The first component of that type, or nothing.
    template <typename T>
    T* Get() const {
        for (const auto& component : components) {
            if (component->isEnded) continue;
            if (T* found = dynamic_cast<T*>(component.get())) return found;
        }
        return nullptr;
    }
    // The same on this object or the nearest parent that has one.
    template <typename T>
    T* GetAbove() const {
        for (const GameObject* object = this; object != nullptr; object = object->parent) {
            if (T* found = object->Get<T>()) return found;
        }
        return nullptr;
    }
    // All of that type on this object and everything below it, in tree order.
    template <typename T>
    std::vector<T*> GetBelow() const {
        std::vector<T*> found;
        CollectBelow(found);
        return found;
    }

    // Calls visit for those of that type on this object that are active and enabled.
    template <typename T, typename Visit>
    void ForEachOwn(const Visit& visit) const {
        for (const auto& component : components) {
            if (T* match = component->isOn ? dynamic_cast<T*>(component.get()) : nullptr) visit(*match);
        }
    }
    // The same, here and below, in tree order.
    template <typename T, typename Visit>
    void ForEachActive(const Visit& visit) const {
        if (!active) return;
        ForEachOwn<T>(visit);
        for (const auto& child : children) child->ForEachActive<T>(visit);
    }

    GameObject& AddChild(std::string name = {});
    GameObject* Parent() const { return parent; }
    // nullptr makes it a root of the scene. What comes under a destroyed parent goes with it.
    void SetParent(GameObject* parent);
    std::size_t ChildCount() const { return children.size(); }
    GameObject& Child(std::size_t index) const { return *children[index]; }
    GameObject* Find(std::string_view name) const;  // anywhere below
    // Among its siblings; later ones are drawn over earlier ones.
    void MoveToFront();
    void MoveToBack();

    // An object is active when it and all above it are.
    void SetActive(bool active);
    bool IsActive() const { return activeInScene; }
    // Also while it is being built: what a builder starts goes on when the build is done.
    bool IsActiveOrNew() const { return activeInScene || isBeingBuilt; }
    bool IsActiveItself() const { return active; }

    void Destroy();
    // Makes it a root that lives on when another scene is loaded.
    void KeepAcrossScenes();

    Matrix ToWorld() const;
    Vector3 WorldPosition() const;
    void SetWorldPosition(Vector3 position);

    Scene& GetScene() const { return scene; }

private:
    friend class Component;
    friend class Scene;

    GameObject(Scene& scene, GameObject* parent, std::string name);

    template <typename T>
    void CollectBelow(std::vector<T*>& found) const {
        for (const auto& component : components) {
            if (T* match = component->isEnded ? nullptr : dynamic_cast<T*>(component.get())) found.push_back(match);
        }
        for (const auto& child : children) child->CollectBelow(found);
    }

    void Adopt(std::unique_ptr<Component> component);
    std::vector<std::unique_ptr<GameObject>>& Siblings() const;
    std::unique_ptr<GameObject> Detach();
    void MoveTo(std::size_t index);
    // Passes a change of activity down and calls the hooks that follow from it.
    void UpdateActivity();
    void NoteActivity(std::vector<Ref<Component>>& changed);
    void End();

    Scene& scene;
    GameObject* parent;
    bool active = true;
    bool activeInScene = false;
    bool kept = false;
    bool isBeingBuilt = false;
    bool isEnded;
    std::vector<std::unique_ptr<GameObject>> children;
    std::vector<std::unique_ptr<Component>> components;
};

}  // namespace Engine
