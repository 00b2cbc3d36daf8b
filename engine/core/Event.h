#pragma once

#include <algorithm>
#include <array>
#include <concepts>
#include <cstddef>
#include <cstring>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/core/Log.h"
#include "engine/core/Ref.h"

namespace Engine {

// An ordered list of handlers, called one after the other by Raise.
//
//     brush.StatusUpdated.Add(this, &SessionController::OnStatusUpdated);
//     tile.Clicked.Add(this, [this, i] { Select(i); });
//
// The same method of the same owner counts once, however often it is added. A subscription
// ends with its owner. Raising calls the list as it stands at that moment: handlers may add,
// remove, and destroy owners or the event itself.
template <typename... Args>
class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    template <std::derived_from<Tracked> Owner, typename Class, typename... Parameters>
        requires std::derived_from<Owner, Class>
    void Add(Owner* owner, void (Class::*method)(Parameters...)) {
        const MethodKey key(owner, method);
        if (Find(key) != handlers->end()) return;
        Append(owner, key, [owner, method](const Args&... args) { Call(owner, method, args...); });
    }

    template <std::derived_from<Tracked> Owner, typename Function>
        requires std::invocable<Function&, const Args&...> || std::invocable<Function&>
    void Add(Owner* owner, Function function) {
        if constexpr (std::invocable<Function&, const Args&...>) {
            Append(owner, MethodKey(owner), std::move(function));
        } else {
            Append(owner, MethodKey(owner), [function = std::move(function)](const Args&...) mutable { function(); });
        }
    }

    template <std::derived_from<Tracked> Owner, typename Class, typename... Parameters>
    void Remove(Owner* owner, void (Class::*method)(Parameters...)) {
        const auto found = Find(MethodKey(owner, method));
        if (found == handlers->end()) return;
        const auto index = found - handlers->begin();
        Own().erase(handlers->begin() + index);
    }

    // Removes every handler that was added with this owner.
    void RemoveAll(const Tracked* owner) {
        std::erase_if(Own(), [owner](const Handler& handler) { return handler.owner.Get() == owner; });
    }

    void Clear() { handlers = std::make_shared<List>(); }

    bool IsEmpty() const {
        return std::ranges::none_of(*handlers, [](const Handler& handler) { return bool(handler.owner); });
    }

    void Raise(const Args&... args) const {
        const std::shared_ptr<List> current = handlers;
        for (Handler& handler : *current) {
            if (!handler.owner) continue;
            try {
                handler.function(args...);
            } catch (...) {
                LogCaught("Event handler");
            }
        }
    }

private:
    // Tells methods apart: the type of the method and the bytes of its pointer.
    struct MethodKey {
        const void* owner = nullptr;
        const void* type = nullptr;
        std::array<std::byte, 16> method{};

        explicit MethodKey(const Tracked* owner) : owner(owner) {}
        template <typename Method>
        MethodKey(const Tracked* owner, Method pointer) : owner(owner), type(&TypeTag<Method>) {
            static_assert(sizeof(pointer) <= sizeof(method));
            std::memcpy(method.data(), &pointer, sizeof(pointer));
        }
        bool operator==(const MethodKey&) const = default;
    };
    template <typename T>
    static constexpr char TypeTag = 0;

    struct Handler {
        Ref<const Tracked> owner;
        MethodKey key;
        std::function<void(const Args&...)> function;
    };
    using List = std::vector<Handler>;

    template <typename Owner, typename Class, typename... Parameters>
    static void Call(Owner* owner, void (Class::*method)(Parameters...), const Args&... args) {
        if constexpr (sizeof...(Parameters) == 0) {
            (owner->*method)();
        } else {
            (owner->*method)(args...);
        }
    }

    typename List::iterator Find(const MethodKey& key) const {
        return std::ranges::find_if(*handlers,
                                    [&key](const Handler& handler) { return handler.owner && handler.key == key; });
    }

    template <typename Function>
    void Append(const Tracked* owner, const MethodKey& key, Function function) {
        List& list = Own();
        std::erase_if(list, [](const Handler& handler) { return !handler.owner; });
        list.push_back({Ref<const Tracked>(owner), key, std::move(function)});
    }

    // The list to change: a copy while somebody is calling through the present one.
    List& Own() {
        if (handlers.use_count() > 1) handlers = std::make_shared<List>(*handlers);
        return *handlers;
    }

    std::shared_ptr<List> handlers = std::make_shared<List>();
};

}  // namespace Engine
