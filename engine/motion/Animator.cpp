/*
 * Plays clips on the parts of an object and moves between them by parameters. While it is enabled,
 * Step runs in the loop's motion phase: it takes at most one due transition, moves the time on,
 * lets Show write the pose, and then raises the calls that were passed. Channels outlive the
 * clips, one for each part and kind, and hold the rest, what is shown and where the fade began.
 */
#include "engine/motion/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Loop.h"
#include "engine/scene/GameObject.h"

namespace Engine {

void Animator::AddState(AnimationClip clip) {
    // current points at the clip itself, so the clips sit behind pointers and stay put when the
    // vector grows.
    states.push_back(std::make_unique<AnimationClip>(std::move(clip)));
    if (current == nullptr) current = states.front().get();
}

void Animator::OnEnabled() {
    Loop::Current().On(Phase::Motion).Add(this, &Animator::Step);
    // The first time, a state chosen beforehand with Play is kept; later times start anew from the
    // first state, with all parameters at 0.
    if (std::exchange(isReady, true)) {
        Rebind();
    } else if (current != nullptr) {
        Show();
    }
}

void Animator::OnDisabled() {
    Loop::Current().On(Phase::Motion).Remove(this, &Animator::Step);
}

void Animator::Rebind() {
    for (auto& [name, parameter] : parameters) parameter.Value = 0;
    if (!states.empty()) Play(states.front()->Name());
}

void Animator::Play(std::string_view state, float normalisedTime) {
    const AnimationClip* next = Find(state);
    if (next == nullptr) return;
    Enter(*next, 0);
    // Has to follow Enter, which sets the time to 0. Half of a 1.5 s clip is 0.75 s.
    time = normalisedTime * next->Length();
    if (isReady) Show();
}

void Animator::CrossFade(std::string_view state, float seconds) {
    if (const AnimationClip* next = Find(state)) Enter(*next, seconds);
}

// A fade starts from what is seen at this moment, even in the middle of another fade.
void Animator::Enter(const AnimationClip& next, float fadeSeconds) {
    current = &next;
    time = 0;
    fadeTime = 0;
    fadeLength = fadeSeconds;
    for (Channel& channel : channels) channel.FadeFrom = channel.Shown;
}

const AnimationClip* Animator::Find(std::string_view state) const {
    const auto found = std::ranges::find(states, state, &AnimationClip::Name);
    return found != states.end() ? found->get() : nullptr;
}

Animator::ParameterValue& Animator::Parameter(std::string_view name) {
    const auto found = parameters.find(name);
    return found != parameters.end() ? found->second : parameters[std::string(name)];
}

float Animator::GetFloat(std::string_view parameter) const {
    const auto found = parameters.find(parameter);
    return found != parameters.end() ? found->second.Value : 0;
}

const std::string& Animator::State() const {
    static const std::string None;
    return current != nullptr ? current->Name() : None;
}

// A looping clip goes on past 1, as time is not wrapped: 3 s into a 2 s clip gives 1.5. No state
// or no length counts as ended.
float Animator::NormalisedTime() const {
    return current != nullptr && current->Length() > 0 ? time / current->Length() : 1;
}

Event<>& Animator::On(std::string_view call) {
    const auto found = calls.find(call);
    return found != calls.end() ? found->second : calls[std::string(call)];
}

// What another one has called in this very step may have switched this one off.
bool Animator::IsRunning() const {
    return current != nullptr && IsEnabled() && Object().IsActive();
}

void Animator::Step() {
    if (!IsRunning()) return;
    // Comes before the time moves on, so that a new clip starts from 0 in this step and a call at
    // 0 is not missed.
    TakeTransitions();
    const float seconds = FrameSeconds() * Speed;
    const float from = time;
    time += seconds;
    fadeTime += seconds;
    Show();
    RaiseCalls(from, time);
}

void Animator::TakeTransitions() {
    const auto due = std::ranges::find_if(transitions, [this](const Transition& t) { return IsDue(t); });
    if (due == transitions.end()) return;
    const auto used = parameters.find(due->When);
    // A trigger is used up by the transition it sets off; other parameters keep their value.
    if (used != parameters.end() && used->second.IsTrigger) used->second.Value = 0;
    CrossFade(due->To, due->FadeSeconds);
}

bool Animator::IsDue(const Transition& transition) const {
    // Without From it holds in any state but its own goal, or it would start the goal again in
    // step after step.
    if (transition.From.empty() ? State() == transition.To : State() != transition.From) return false;
    if (transition.AfterEnd && NormalisedTime() < 1) return false;
    if (transition.When.empty()) return true;
    const float value = GetFloat(transition.When);
    switch (transition.Test) {
        case Test::IsSet:
            return value != 0;
        case Test::IsNotSet:
            return value == 0;
        case Test::Equals:
            return value == transition.Value;
        case Test::IsAbove:
            return value > transition.Value;
        case Test::IsBelow:
            return value < transition.Value;
    }
    return false;
}

void Animator::RaiseCalls(float from, float to) {
    const AnimationClip& played = *current;
    const float length = played.Length();
    for (const AnimationClip::Event& event : played.events) {
        // The first time at or after the last step at which the call is due.
        float due = event.Time;
        // With a length of 2, a call at 0.5 and a step from 4.25 to 4.75, ceil(1.875) gives 2
        // rounds, so the call is due at 4.5. The end of a step belongs to the next one, so that a
        // call on the border isn't raised twice.
        if (played.Loops() && length > 0 && due < from) due += std::ceil((from - due) / length) * length;
        if (due < from || due >= to) continue;
        On(event.Name).Raise();
        // A listener may have changed the state or switched this off, and the remaining calls
        // belong to the old clip.
        if (current != &played || !IsRunning()) return;
    }
}

void Animator::Show() {
    const float length = current->Length();
    const float place = current->Loops() && length > 0 ? std::fmod(time, length) : std::min(time, length);
    const float share = fadeLength > 0 ? std::min(1.0f, fadeTime / fadeLength) : 1;
    // Done before the loop below, as adding a channel may move the vector's contents.
    for (const AnimationClip::Track& track : current->tracks) ChannelFor(track);
    // Goes over the channels, not the tracks, so that parts which an earlier clip moved and this
    // one doesn't go back to their rest.
    for (Channel& channel : channels) {
        const auto track = std::ranges::find_if(current->tracks, [&](const AnimationClip::Track& candidate) {
            return candidate.Kind == channel.Kind && candidate.Part == channel.Part;
        });
        // Scale is a factor, so its rest is 1 and not 0.
        const Vector2 rest = channel.Kind == AnimationClip::Kind::Scale ? Vector2(1, 1) : Vector2();
        const Vector2 wanted = track != current->tracks.end() ? track->At(place) : rest;
        channel.Shown = channel.FadeFrom + (wanted - channel.FadeFrom) * share;
        Apply(channel);
    }
}

void Animator::Apply(const Channel& channel) const {
    if (channel.Kind == AnimationClip::Kind::Number) {
        const auto set = bound.find(channel.Part);
        if (set != bound.end()) set->second(channel.Shown.X);
        return;
    }
    if (!channel.Target) return;
    Transform& transform = channel.Target->Transform;
    // Set from the rest afresh, so that nothing adds up from frame to frame.
    if (channel.Kind == AnimationClip::Kind::Place) transform.Position = channel.Rest + channel.Shown;
    if (channel.Kind == AnimationClip::Kind::Angle) transform.SetAngle(channel.Rest.X + channel.Shown.X);
    if (channel.Kind == AnimationClip::Kind::Scale) transform.Scale = channel.Rest * Vector3(channel.Shown, 1);
}

// A part's rest is how it stands when it is first animated.
Animator::Channel& Animator::ChannelFor(const AnimationClip::Track& track) {
    const auto known = std::ranges::find_if(
        channels, [&](const Channel& channel) { return channel.Kind == track.Kind && channel.Part == track.Part; });
    if (known != channels.end()) return *known;

    Channel channel{.Part = track.Part, .Kind = track.Kind, .Target = {}, .Rest = {}, .Shown = {}, .FadeFrom = {}};
    // Otherwise a fade would begin at 0 and the part would grow from nothing.
    if (track.Kind == AnimationClip::Kind::Scale) channel.Shown = channel.FadeFrom = {1, 1};
    if (track.Kind != AnimationClip::Kind::Number) {
        channel.Target = track.Part.empty() ? &Object() : Object().Find(track.Part);
    }
    if (channel.Target) {
        const Transform& transform = channel.Target->Transform;
        // The angle lies in X, where Apply reads it.
        channel.Rest = track.Kind == AnimationClip::Kind::Place   ? transform.Position
                       : track.Kind == AnimationClip::Kind::Scale ? transform.Scale
                                                                  : Vector3(transform.GetAngle(), 0);
    }
    channels.push_back(std::move(channel));
    return channels.back();
}

}  // namespace Engine
