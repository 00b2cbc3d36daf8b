#pragma once

#include <algorithm>
#include <cstddef>

#include "engine/core/RingBuffer.h"

namespace Molarix::Mobile::SDK::Core {

// What most of the last readings say; among equals the one that came first.
template <typename Reading>
Reading MostFrequent(const Engine::RingBuffer<Reading>& recent) {
    std::ptrdiff_t mostVotes = 0;
    Reading winner{};
    for (const Reading candidate : recent) {
        const std::ptrdiff_t votes = std::ranges::count(recent, candidate);
        if (votes <= mostVotes) continue;
        mostVotes = votes;
        winner = candidate;
    }
    return winner;
}

}  // namespace Molarix::Mobile::SDK::Core
