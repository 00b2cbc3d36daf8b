#pragma once

namespace Molarix::Mobile::SDK::Core {

// Counts the uses of something that only one job may have at a time. Whoever finds it in use
// does not wait but comes back later.
//
// A job that sends several requests adds a use for each, so that the resource is free again
// only when the last answer is back.
class ResourceSemaphore {
public:
    bool IsInUse() const { return uses != 0; }

    // Takes it if nobody has it.
    bool Acquire() {
        if (IsInUse()) return false;
        ++uses;
        return true;
    }
    void Maintain() { ++uses; }
    void Release() {
        if (IsInUse()) --uses;
    }

private:
    int uses = 0;
};

}  // namespace Molarix::Mobile::SDK::Core
