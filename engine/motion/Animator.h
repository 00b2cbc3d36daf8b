#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Geometry.h"
#include "engine/motion/AnimationClip.h"
#include "engine/scene/Component.h"

namespace Engine {

class GameObject;

// Plays one animation at a time on the parts below its object, and fades from one to the next.
//
//     animator.AddState(idle);
//     animator.AddState(eat);
//     animator.AddTransition({.From = "Idle", .To = "Eat", .When = "Eat"});
//     animator.AddTransition({.From = "Eat", .To = "Idle", .AfterEnd = true});
//     animator.SetTrigger("Eat");
//
// It begins with the first state whenever its object is activated, unless its builder has asked
// for another.
class Animator final : public Component {
public:
    enum class Test { IsSet, IsNotSet, Equals, IsAbove, IsBelow };

    struct Transition {
        std::string From = {};  // nothing: any other state
        std::string To = {};
        std::string When = {};  // the parameter to be tested; nothing: always
        Animator::Test Test = Test::IsSet;
        float Value = 0;
        bool AfterEnd = false;  // only once the animation has been played to its end
        float FadeSeconds = 0.1f;
    };

    float Speed = 1;

    // A state has the name of its clip.
    void AddState(AnimationClip clip);
    void AddTransition(Transition transition) { transitions.push_back(std::move(transition)); }
    // Where a clip's Change goes.
    void Bind(std::string value, std::function<void(float)> set) { bound[std::move(value)] = std::move(set); }

    // Both do nothing for a state that is not there.
    void Play(std::string_view state, float normalisedTime = 0);
    void CrossFade(std::string_view state, float seconds);
    // Back to the first state, with all parameters at 0.
    void Rebind();

    void SetBool(std::string_view parameter, bool value) { Parameter(parameter).Value = value ? 1 : 0; }
    void SetInteger(std::string_view parameter, int value) { Parameter(parameter).Value = static_cast<float>(value); }
    void SetFloat(std::string_view parameter, float value) { Parameter(parameter).Value = value; }
    // Is set until a transition has made use of it.
    void SetTrigger(std::string_view parameter) { Parameter(parameter) = {1, true}; }
    bool GetBool(std::string_view parameter) const { return GetFloat(parameter) != 0; }
    int GetInteger(std::string_view parameter) const { return static_cast<int>(GetFloat(parameter)); }
    float GetFloat(std::string_view parameter) const;

    const std::string& State() const;
    // 0 at the beginning of the state, 1 when it has been played once, and on.
    float NormalisedTime() const;
    // Raised by the clips' calls of that name.
    Event<>& On(std::string_view call);

    void OnEnabled() override;
    void OnDisabled() override;

private:
    struct ParameterValue {
        float Value = 0;
        bool IsTrigger = false;
    };
    // One value of one part, over all states.
    struct Channel {
        std::string Part;
        AnimationClip::Kind Kind;
        Ref<GameObject> Target;
        Vector3 Rest;
        Vector2 Shown;
        Vector2 FadeFrom;
    };

    ParameterValue& Parameter(std::string_view name);
    const AnimationClip* Find(std::string_view state) const;
    void Enter(const AnimationClip& next, float fadeSeconds);
    bool IsRunning() const;
    void Step();
    void TakeTransitions();
    bool IsDue(const Transition& transition) const;
    void RaiseCalls(float from, float to);
    void Show();
    void Apply(const Channel& channel) const;
    Channel& ChannelFor(const AnimationClip::Track& track);

    std::vector<std::unique_ptr<AnimationClip>> states;
    std::vector<Transition> transitions;
    std::map<std::string, ParameterValue, std::less<>> parameters;
    std::map<std::string, Event<>, std::less<>> calls;
    std::map<std::string, std::function<void(float)>, std::less<>> bound;
    std::vector<Channel> channels;

    bool isReady = false;  // all parts are there
    const AnimationClip* current = nullptr;
    float time = 0;  // in this state
    float fadeTime = 0;
    float fadeLength = 0;
};

}  // namespace Engine
