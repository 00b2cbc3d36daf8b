/*
 * Turns changes of activity into hook calls. Switching a component on or off goes through Update,
 * which compares isOn with ShouldBeOn and calls OnDisabled or OnEnabled for the difference;
 * UpdateAll does so for a whole group, and End closes the life for good. Flags change before the
 * hook that belongs to them, so a hook may call back into its own component.
 */
#include "engine/scene/Component.h"

#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/scene/Scene.h"

namespace Engine {

Scene& Component::GetScene() const {
    return object->GetScene();
}

void Component::SetEnabled(bool enable) {
    enabled = enable;
    Update();
}

void Component::Destroy() {
    if (isEnded) return;
    End();
    // The memory stays until the scene's EndFrame, since this may run inside one of the
    // component's own hooks.
    GetScene().toTidy.push_back(*object);
}

void Component::StartRoutine(Task<> routine) {
    if (object->IsActiveOrNew() && !isEnded) routines.Start(std::move(routine));
}

float Component::FrameSeconds() {
    return Seconds(Loop::Current().FrameTime());
}

float Component::FixedSeconds() {
    return Seconds(Loop::FixedStep);
}

void Component::UpdateAll(const std::vector<Ref<Component>>& changed) {
    // Routines stop and breaks are marked before any hook runs. If one OnDisabled sets the object
    // active again, the others are still on but interrupted, so their Update calls OnDisabled and
    // then OnEnabled.
    for (const Ref<Component>& component : changed) {
        if (component && !component->object->IsActive()) component->Interrupt();
    }
    for (const Ref<Component>& component : changed) {
        if (component) component->Create();
    }
    for (const Ref<Component>& component : changed) {
        if (component) component->Update();
    }
}

void Component::Create() {
    if (isCreated || isEnded || !object->IsActive()) return;
    isCreated = true;
    Call(&Component::OnCreated);
}

void Component::Interrupt() {
    routines.Clear();
    isInterrupted = isOn;
}

bool Component::ShouldBeOn() const {
    return isCreated && enabled && !isEnded && object->IsActive();
}

void Component::Update() {
    if (isOn && (isInterrupted || !ShouldBeOn())) {
        isOn = isInterrupted = false;
        Call(&Component::OnDisabled);
    }
    if (!isOn && ShouldBeOn()) {
        isOn = true;
        // Comes before the hook: if OnEnabled destroys the component, End must find its slots to
        // clear them.
        GetScene().AddSteps(*this);
        Call(&Component::OnEnabled);
    }
}

void Component::End() {
    if (std::exchange(isEnded, true)) return;
    routines.Clear();
    if (std::exchange(isOn, false)) Call(&Component::OnDisabled);
    if (isCreated) Call(&Component::OnDestroyed);
    GetScene().RemoveSteps(*this);
    Expire();
}

// What a hook builds is complete when the call returns, also when the hook itself runs inside of
// a build.
void Component::Call(void (Component::*hook)()) {
    Scene& scene = GetScene();
    std::vector<Ref<GameObject>> waiting;
    // The outer build's list is set aside, so a build inside the hook counts as outermost and
    // finishes only its own objects.
    const bool isBuilding = std::exchange(scene.isBuilding, false);
    if (isBuilding) waiting.swap(scene.built);
    try {
        (this->*hook)();
    } catch (...) {
        LogCaught(object->Name);
    }
    if (isBuilding) waiting.swap(scene.built);
    scene.isBuilding = isBuilding;
}

}  // namespace Engine
