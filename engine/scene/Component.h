#pragma once

#include <array>
#include <concepts>
#include <cstdint>
#include <vector>

#include "engine/core/Ref.h"
#include "engine/core/Task.h"

namespace Engine {

class GameObject;
class Scene;

// The hooks that run again and again; the scene calls only those that a component overrides.
enum class StepHook { Fixed, Frame, Late, Count };

// One ability of a game object. Override the hooks you need; all are optional.
//
//     class Spin final : public Component {
//         void OnFrame() override { Object().Transform.Rotate(90 * FrameSeconds()); }
//     };
class Component : public Tracked {
public:
    virtual ~Component() = default;
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;

    // Once, inside the call that adds the component to an active object, or at the object's
    // first activation.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnDisabled() {}
    virtual void OnStart() {}      // once, before its first step
    virtual void OnFixedStep() {}  // every 0.02 s of game time, before physics
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}
    virtual void OnDestroyed() {}  // once, if OnCreated ran
    virtual void OnFocus(bool /*hasFocus*/) {}
    virtual void OnPause(bool /*isPaused*/) {}
    virtual void OnQuit() {}  // the app ends; or only a game that was left open for long, and the app goes on

    GameObject& Object() const { return *object; }
    Scene& GetScene() const;

    // A component that alone is disabled gets no steps; its routines, contacts and answers go on.
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enable);

    // Ends this component, not its object.
    void Destroy();

protected:
    Component() = default;

    // Runs a task that ends with the component, or as soon as its object is inactive.
    void StartRoutine(Task<> routine);
    void StopRoutines() { routines.Clear(); }

    // Seconds of game time that this frame stands for.
    static float FrameSeconds();
    static float FixedSeconds();

private:
    friend class GameObject;
    friend class Scene;

    static constexpr std::uint32_t NoSlot = static_cast<std::uint32_t>(-1);

    using Hook = void (Component::*)();

    // A hook that the type inherits is still a member of Component; one that is private cannot be
    // named here, and so is its own.
    template <typename T>
    void NoteHooks() {
        constexpr bool inheritsFixed = requires { requires std::same_as<decltype(&T::OnFixedStep), Hook>; };
        constexpr bool inheritsFrame = requires { requires std::same_as<decltype(&T::OnFrame), Hook>; };
        constexpr bool inheritsLate = requires { requires std::same_as<decltype(&T::OnLateFrame), Hook>; };
        hasHook = {!inheritsFixed, !inheritsFrame, !inheritsLate};
    }

    // Calls the hooks that follow from a change of activity, for all one kind after the other.
    static void UpdateAll(const std::vector<Ref<Component>>& changed);
    void Create();     // at the first activation of the object
    void Interrupt();  // as soon as the object is inactive
    void Update();     // calls OnEnabled or OnDisabled if that has changed
    void End();
    void Call(Hook hook);
    bool ShouldBeOn() const;

    GameObject* object = nullptr;
    bool enabled = true;
    bool isCreated = false;
    bool isOn = false;           // between OnEnabled and OnDisabled
    bool isInterrupted = false;  // was inactive meanwhile, and has not heard of it yet
    bool isStarted = false;
    bool isEnded = false;
    std::array<bool, static_cast<std::size_t>(StepHook::Count)> hasHook{};
    std::array<std::uint32_t, static_cast<std::size_t>(StepHook::Count)> slots{NoSlot, NoSlot, NoSlot};
    TaskScope routines;
};

}  // namespace Engine
