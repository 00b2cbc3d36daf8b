#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Box.h"

namespace Engine {

// A component of an object that has a Box.
class Widget : public Component {
public:
    Box& GetBox() const {
        if (box == nullptr) box = Object().Get<Box>();
        if (box == nullptr) box = &Object().Add<Box>();
        return *box;
    }

    // A child, as Box::Put.
    template <std::derived_from<Component> T, typename... Args>
    T& Put(const Place& at, Args&&... args) const {
        return GetBox().template Put<T>(at, std::forward<Args>(args)...);
    }

private:
    mutable Box* box = nullptr;
};

}  // namespace Engine
