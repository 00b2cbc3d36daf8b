#pragma once

#include <cstddef>
#include <type_traits>
#include <utility>

namespace Engine {

template <typename T>
class Ref;

// Something that others may point at without owning it.
//
// A Ref to it tests as empty from the moment it is destroyed, or earlier: an object that
// is destroyed now but freed at the end of the frame calls Expire at once.
class Tracked {
public:
    Tracked() = default;
    Tracked(const Tracked&) {}
    Tracked& operator=(const Tracked&) { return *this; }

    bool IsExpired() const { return life != nullptr && !life->alive; }

protected:
    ~Tracked() {
        Expire();
        if (life != nullptr) life->Release();
    }

    void Expire() { Life().alive = false; }

private:
    template <typename T>
    friend class Ref;

    struct LifeRecord {
        std::size_t holders = 1;
        bool alive = true;

        void Release() {
            if (--holders == 0) delete this;
        }
    };

    LifeRecord& Life() const {
        if (life == nullptr) life = new LifeRecord;
        return *life;
    }

    mutable LifeRecord* life = nullptr;
};

// A pointer that knows when its target has gone.
template <typename T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) {
        if (object == nullptr) return;
        target = object;
        life = &static_cast<const Tracked*>(object)->Life();
        ++life->holders;
    }
    Ref(T& object) : Ref(&object) {}
    Ref(const Ref& other) : target(other.target), life(other.life) {
        if (life != nullptr) ++life->holders;
    }
    template <typename Other>
        requires std::is_convertible_v<Other*, T*>
    Ref(const Ref<Other>& other) : Ref(other.Get()) {}
    Ref(Ref&& other) noexcept
        : target(std::exchange(other.target, nullptr)), life(std::exchange(other.life, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(target, other.target);
        std::swap(life, other.life);
        return *this;
    }
    ~Ref() {
        if (life != nullptr) life->Release();
    }

    T* Get() const { return life != nullptr && life->alive ? target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }

    friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }

private:
    T* target = nullptr;
    Tracked::LifeRecord* life = nullptr;
};

}  // namespace Engine
