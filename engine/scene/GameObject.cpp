/*
 * Keeps the tree of objects and works out which of them are active. A living object is owned by
 * the list that Siblings returns, so a move takes it out with Detach and inserts it elsewhere. A
 * change of activity first settles the flags of the branch in NoteActivity and only then calls
 * hooks. Destroying ends the whole branch at once and hands its memory to the scene's ended list.
 */
#include "engine/scene/GameObject.h"

#include <algorithm>

#include "engine/scene/Scene.h"

namespace Engine {

GameObject::GameObject(Scene& scene, GameObject* parent, std::string name)
    : Name(std::move(name)), scene(scene), parent(parent), isEnded(parent != nullptr && parent->isEnded) {
    if (isEnded) Expire();
}

GameObject::~GameObject() = default;

GameObject& GameObject::AddChild(std::string name) {
    return scene.NewObject(this, std::move(name));
}

void GameObject::SetParent(GameObject* newParent) {
    if (isEnded) return;
    if (newParent != nullptr && newParent->isEnded) return Destroy();
    // An object can't go below itself: the walk up from the new parent would meet it, and the call
    // then changes nothing.
    for (const GameObject* above = newParent; above != nullptr; above = above->parent) {
        if (above == this) return;
    }
    // Must come before parent changes, because Detach searches the list of the old parent.
    std::unique_ptr<GameObject> self = Detach();
    if (self == nullptr) return;
    parent = newParent;
    Siblings().push_back(std::move(self));
    UpdateActivity();
}

GameObject* GameObject::Find(std::string_view name) const {
    for (const auto& child : children) {
        if (child->Name == name) return child.get();
        if (GameObject* found = child->Find(name)) return found;
    }
    return nullptr;
}

void GameObject::MoveToFront() {
    MoveTo(Siblings().size() - 1);
}

void GameObject::MoveToBack() {
    MoveTo(0);
}

void GameObject::MoveTo(std::size_t index) {
    // The index counts places without the object itself. With three siblings MoveToFront passes 2;
    // after Detach two are left, and begin() + 2 is their end.
    if (std::unique_ptr<GameObject> self = Detach()) Siblings().insert(Siblings().begin() + index, std::move(self));
}

void GameObject::SetActive(bool shouldBeActive) {
    active = shouldBeActive;
    UpdateActivity();
}

void GameObject::KeepAcrossScenes() {
    // The scene checks kept on roots only; below a parent the object would go with that parent.
    if (parent != nullptr) SetParent(nullptr);
    kept = true;
}

void GameObject::Destroy() {
    if (isEnded) return;
    End();
    if (std::unique_ptr<GameObject> self = Detach()) scene.ended.push_back(std::move(self));
}

Matrix GameObject::ToWorld() const {
    const Matrix local = Transform.ToMatrix();
    return parent != nullptr ? parent->ToWorld() * local : local;
}

Vector3 GameObject::WorldPosition() const {
    return parent != nullptr ? parent->ToWorld() * Transform.Position : Transform.Position;
}

void GameObject::SetWorldPosition(Vector3 position) {
    // Under a parent at (10, 0, 0) without rotation or scale, the world position (12, 0, 0)
    // becomes the local (2, 0, 0).
    Transform.Position = parent != nullptr ? parent->ToWorld().AffineInverse() * position : position;
}

void GameObject::Adopt(std::unique_ptr<Component> component) {
    Component& added = *component;
    added.object = this;
    components.push_back(std::move(component));
    // Inside a build the hooks wait; FinishBuild finds the component through its object.
    if (scene.isBuilding) {
        scene.built.push_back(*this);
    } else {
        added.Create();
        added.Update();
    }
}

std::vector<std::unique_ptr<GameObject>>& GameObject::Siblings() const {
    return parent != nullptr ? parent->children : scene.roots;
}

// Nothing when the parent has let go of it already, because it is being destroyed itself.
std::unique_ptr<GameObject> GameObject::Detach() {
    auto& siblings = Siblings();
    const auto found = std::ranges::find(siblings, this, &std::unique_ptr<GameObject>::get);
    if (found == siblings.end()) return nullptr;
    std::unique_ptr<GameObject> self = std::move(*found);
    siblings.erase(found);
    return self;
}

void GameObject::UpdateActivity() {
    std::vector<Ref<Component>> changed;
    NoteActivity(changed);
    Component::UpdateAll(changed);
}

void GameObject::NoteActivity(std::vector<Ref<Component>>& changed) {
    const bool isNowActive = active && !isBeingBuilt && !isEnded && (parent == nullptr || parent->activeInScene);
    // What lies below depends on this flag, so without a change here the walk can stop.
    if (isNowActive == activeInScene) return;
    activeInScene = isNowActive;
    for (const auto& component : components) changed.push_back(*component);
    for (const auto& child : children) child->NoteActivity(changed);
}

void GameObject::End() {
    if (std::exchange(isEnded, true)) return;
    activeInScene = false;
    // Goes by index and asks for the size each time, because a hook may add components while the
    // loop runs; those are ended too.
    for (std::size_t i = 0; i < components.size(); ++i) components[i]->End();
    // Taken out first, so hooks that destroy or move a child can't change the list being walked.
    std::vector<std::unique_ptr<GameObject>> ending = std::exchange(children, {});
    for (const auto& child : ending) child->End();
    Expire();
    std::ranges::move(ending, std::back_inserter(scene.ended));
}

}  // namespace Engine
