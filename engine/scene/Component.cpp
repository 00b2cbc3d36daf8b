#include "engine/scene/Component.h"

#include <utility>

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
    GetScene().toTidy.push_back(*object);
}

void Component::StartRoutine(Task<> routine) {
    if (object->IsActive() && !isEnded) routines.Start(std::move(routine));
}

float Component::FrameSeconds() {
    return Seconds(Loop::Current().FrameTime());
}

float Component::FixedSeconds() {
    return Seconds(Loop::FixedStep);
}

void Component::Create() {
    if (isCreated || isEnded || !object->IsActive()) return;
    isCreated = true;
    Call(&Component::OnCreated);
}

void Component::Update() {
    const bool shouldBeOn = isCreated && enabled && !isEnded && object->IsActive();
    if (shouldBeOn == isOn) return;
    isOn = shouldBeOn;
    if (isOn) GetScene().AddSteps(*this);
    Call(isOn ? &Component::OnEnabled : &Component::OnDisabled);
}

void Component::End() {
    if (std::exchange(isEnded, true)) return;
    routines.Clear();
    if (std::exchange(isOn, false)) Call(&Component::OnDisabled);
    if (isCreated) Call(&Component::OnDestroyed);
    GetScene().RemoveSteps(*this);
    Expire();
}

void Component::Call(void (Component::*hook)()) {
    try {
        (this->*hook)();
    } catch (...) {
        LogCaught(object->Name);
    }
}

}  // namespace Engine
