/*
 * Owns the root objects and drives their components from the phases of the loop. Components that
 * are switched on enter toStart and a list for each step hook they override, which RunStarts and
 * RunSteps then walk. During a build new objects are only collected, and the outermost Building
 * activates them together in FinishBuild. Loads, freeing memory and closing gaps in the step lists
 * wait for EndFrame, so hooks may destroy anything while a list is being walked.
 */
#include "engine/scene/Scene.h"

#include <algorithm>
#include <iterator>

namespace Engine {

Scene::Building::Building(Scene& scene) : scene(scene), isOutermost(!std::exchange(scene.isBuilding, true)) {}

Scene::Building::~Building() {
    if (isOutermost) scene.FinishBuild();
}

Scene::Scene() {
    Loop& loop = Loop::Current();
    loop.On(Phase::Start).Add(this, &Scene::RunStarts);
    loop.On(Phase::FixedStep).Add(this, &Scene::RunFixedSteps);
    loop.On(Phase::Frame).Add(this, &Scene::RunFrames);
    loop.On(Phase::Late).Add(this, &Scene::RunLateFrames);
    loop.On(Phase::Removal).Add(this, &Scene::EndFrame);
}

Scene::~Scene() {
    Clear();
}

// Also what hooks create meanwhile. A root whose own hook asks for this is still there.
void Scene::Clear() {
    while (true) {
        // Searches afresh each time, as Destroy runs hooks that may change the roots. Roots
        // already ending are skipped: Destroy returns at once for them, and the loop would never
        // finish.
        const auto last = std::find_if(roots.rbegin(), roots.rend(), [](const auto& root) { return !root->isEnded; });
        if (last == roots.rend()) return;
        (*last)->Destroy();
    }
}

void Scene::Load(std::string name, Builder builder) {
    // A second request before the end of the frame replaces the first.
    requestedName = std::move(name);
    requested = std::move(builder);
}

GameObject* Scene::Find(std::string_view name) const {
    for (const auto& root : roots) {
        if (root->Name == name) return root.get();
        if (GameObject* found = root->Find(name)) return found;
    }
    return nullptr;
}

void Scene::Focus(bool hasFocus) {
    ForEachActive([hasFocus](Component& component) { component.OnFocus(hasFocus); });
}

void Scene::Pause(bool isPaused) {
    ForEachActive([isPaused](Component& component) { component.OnPause(isPaused); });
}

void Scene::Quit() {
    ForEachActive([](Component& component) { component.OnQuit(); });
}

void Scene::ForEachActive(const std::function<void(Component&)>& visit) const {
    std::vector<Component*> found;
    for (const auto& root : roots) std::ranges::copy(root->GetBelow<Component>(), std::back_inserter(found));
    // Turned into Refs before the first visit, because a visit may destroy components that are
    // still to come.
    const std::vector<Ref<Component>> components(found.begin(), found.end());
    for (const Ref<Component>& component : components) {
        if (component && component->isOn) visit(*component);
    }
}

GameObject& Scene::NewObject(GameObject* parent, std::string name) {
    auto& siblings = parent != nullptr ? parent->children : roots;
    siblings.push_back(std::unique_ptr<GameObject>(new GameObject(*this, parent, std::move(name))));
    GameObject& object = *siblings.back();
    if (isBuilding) {
        object.isBeingBuilt = true;
        built.push_back(object);
    } else {
        object.UpdateActivity();
    }
    return object;
}

void Scene::FinishBuild() {
    // Cleared before any hook runs, so what the hooks create becomes active directly.
    isBuilding = false;
    const std::vector<Ref<GameObject>> finished = std::exchange(built, {});
    // All marks go first, so that a parent's NoteActivity takes its new children along in the same
    // walk.
    for (const Ref<GameObject>& object : finished) {
        if (object) object->isBeingBuilt = false;
    }
    std::vector<Ref<Component>> fresh;
    for (const Ref<GameObject>& object : finished) {
        if (!object) continue;
        object->NoteActivity(fresh);
        // Catches components added to an object that was active before, where NoteActivity sees no
        // change. A component may be listed twice, which does no harm: Create checks isCreated,
        // and Update acts only on a difference.
        for (const auto& component : object->components) {
            if (!component->isCreated) fresh.push_back(*component);
        }
    }
    Component::UpdateAll(fresh);
}

void Scene::AddSteps(Component& component) {
    // Switching off and on before the start enters it twice; RunStarts lets only the first count.
    if (!component.isStarted) toStart.push_back(component);
    for (std::size_t hook = 0; hook < steps.size(); ++hook) {
        // Slots are kept while a component is off, so switching it on again must not add a second
        // entry.
        if (!component.hasHook[hook] || component.slots[hook] != Component::NoSlot) continue;
        component.slots[hook] = static_cast<std::uint32_t>(steps[hook].size());
        steps[hook].push_back(&component);
    }
}

void Scene::RemoveSteps(Component& component) {
    for (std::size_t hook = 0; hook < steps.size(); ++hook) {
        const std::uint32_t slot = std::exchange(component.slots[hook], Component::NoSlot);
        // Leaves a gap instead of erasing, which would shift the slots of others and upset a
        // RunSteps under way.
        if (slot != Component::NoSlot) steps[hook][slot] = nullptr;
    }
}

// Start hooks may create objects whose start hooks create more: all before the first step.
void Scene::RunStarts() {
    while (!toStart.empty()) {
        const std::vector<Ref<Component>> starting = std::exchange(toStart, {});
        for (const Ref<Component>& component : starting) {
            // One that is off keeps isStarted false, and AddSteps queues it again when it is next
            // switched on.
            if (!component || !component->isOn || std::exchange(component->isStarted, true)) continue;
            component->Call(&Component::OnStart);
        }
    }
}

void Scene::RunSteps(StepHook hook, void (Component::*method)()) {
    const std::vector<Component*>& list = steps[static_cast<std::size_t>(hook)];
    // The count is fixed at the start, so components added by a hook wait for the next pass. Going
    // by index holds even if the list grows and moves.
    for (std::size_t i = 0, count = list.size(); i < count; ++i) {
        Component* component = list[i];
        if (component != nullptr && component->isOn && component->isStarted) component->Call(method);
    }
}

void Scene::EndFrame() {
    // Comes first, so that what the load destroys is freed in this same frame.
    if (requested) LoadRequested();
    if (ended.empty() && toTidy.empty()) return;
    for (const Ref<GameObject>& object : std::exchange(toTidy, {})) {
        if (object) std::erase_if(object->components, [](const auto& component) { return component->isEnded; });
    }
    std::exchange(ended, {}).clear();
    for (std::size_t hook = 0; hook < steps.size(); ++hook) {
        std::erase(steps[hook], nullptr);
        // Closing gaps moves entries: from A, gap, C the list becomes A, C, and the slot of C goes
        // from 2 to 1.
        for (std::uint32_t slot = 0; slot < steps[hook].size(); ++slot) steps[hook][slot]->slots[hook] = slot;
    }
}

void Scene::LoadRequested() {
    // Taken out before anything runs, so a Load called by a hook or the builder stays as a request
    // for the next frame's end.
    const Builder builder = std::exchange(requested, nullptr);
    loadedName = std::exchange(requestedName, {});
    std::vector<Ref<GameObject>> leaving;
    for (const auto& root : roots) {
        if (!root->kept) leaving.push_back(*root);
    }
    // Destroy takes roots out of the list and runs hooks that may destroy other roots, hence the
    // separate list of Refs.
    for (const Ref<GameObject>& root : leaving) {
        if (root) root->Destroy();
    }
    Build(nullptr, [&](GameObject& root) {
        root.Name = loadedName;
        builder(root);
    });
    SceneLoaded.Raise(loadedName);
}

}  // namespace Engine
