#pragma once

#include <concepts>
#include <functional>
#include <type_traits>
#include <utility>

#include "engine/scene/GameObject.h"

namespace Engine {

// Where an answer goes that comes later: a method of a component.
//
//     backend.GetFeaturedGame(Receiver(this, &GamesPage::FeaturedGameLogic));
//
// The answer arrives only while the component's object exists and is active; otherwise it is
// dropped.
template <typename Answer>
class Receiver {
public:
    Receiver() = default;

    template <std::derived_from<Component> Owner, typename Class, typename Parameter>
    Receiver(Owner* owner, void (Class::*method)(Parameter))
        : component(owner), deliver([owner, method](const Answer& answer) { (owner->*method)(answer); }) {}

    // False when somebody had asked, but is no longer there.
    bool operator()(const Answer& answer) const {
        const bool isThere = component && component->Object().IsActive();
        if (isThere) deliver(answer);
        return isThere || !deliver;
    }

private:
    Ref<Component> component;
    std::function<void(const Answer&)> deliver;
};

template <typename Owner, typename Class, typename Parameter>
Receiver(Owner*, void (Class::*)(Parameter)) -> Receiver<std::remove_cvref_t<Parameter>>;

}  // namespace Engine
