#pragma once

#include "engine/core/Log.h"
#include "engine/core/Ref.h"
#include "engine/scene/GameObject.h"

namespace Engine {

// A component of which there is one in the whole run: it outlives scene loads, and a later copy
// removes itself.
//
//     class SoundManager final : public SingleInstance<SoundManager> { … };
//     SoundManager::Instance()->Play(…);
template <typename T>
class SingleInstance : public Component {
public:
    static T* Instance() { return static_cast<T*>(instance.Get()); }

    void OnCreated() final {
        if (instance) {
            Log(LogLevel::Warning, "Duplicate " + Object().Name);
            Object().Destroy();
            return;
        }
        instance = this;
        Object().KeepAcrossScenes();
        OnFirstCreated();
    }

protected:
    virtual void OnFirstCreated() {}

private:
    static inline Ref<SingleInstance> instance;
};

}  // namespace Engine
